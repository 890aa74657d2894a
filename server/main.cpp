/*
 * Starts the game service in a data folder, tells where it listens, and waits for a signal to
 * stop. The command line becomes Options, which serve carries out in a fixed order: signals are
 * blocked first, then the folder is locked, then the service opens and its port is written to a
 * file. Through that file a second start on the same folder finds the running service and merely
 * announces it. With --tied the end of the parent arrives as SIGUSR1, after which the service
 * lives on while it is in use.
 */
#include <sys/prctl.h>
#include <sys/resource.h>

#include <csignal>
#include <iostream>
#include <thread>

#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/FileLock.h"
#include "engine/system/Storage.h"
#include "server/GameService.h"
#include "server/StandardAnswers.h"

using namespace carrom;
using namespace carrom::server;
using namespace std::chrono_literals;

namespace {

constexpr const char* kHelp =
    R"(carrom_server [PORT] [OPTION...] runs a game service on this machine until it is told to stop.
  PORT            service_port of settings.conf unless it is named; 0 takes a free one
  --data DIR      keeps the accounts there; else each port has a folder in the user's own
  --any-port      takes a free port where that one is taken
  --tied          stops once the program that has started it has ended, and nobody plays any more
  --no-opponents  lets a person alone wait
  --promote       promotes its made-up games, whatever settings.conf says
  --speed N       hurries its opponents and the start of a match, for games that run N times as fast
  --clock TIME    starts its clock at so many seconds since 1970, for the events and the wheel of that time
)";

struct Options {
  std::uint16_t port = 0;
  std::filesystem::path data;
  bool anyPort = false, tied = false, opponents = true;
  int speed = 1;
  std::optional<std::int64_t> clock;
};

// The port stays text until the end, so that the setting and the command line pass the same check.
// A later word replaces an earlier one.
Options readOptions(std::vector<std::string> words) {
  Options options;
  std::string port = setting("service_port");
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    // An option that lacks its value matches none of the branches that want one, and ends at the
    // "--" branch, which throws the help text.
    const bool hasValue = i + 1 < words.size();
    if (word == "--any-port")
      options.anyPort = true;
    else if (word == "--tied")
      options.tied = true;
    else if (word == "--no-opponents")
      options.opponents = false;
    else if (word == "--promote")
      setSetting("promote_games", "true");
    else if (word == "--data" && hasValue)
      options.data = words[++i];
    else if (word == "--speed" && hasValue)
      options.speed = toInt(words[++i]);
    else if (word == "--clock" && hasValue && std::in_range<std::uint32_t>(toLong(words[i + 1], -1)))
      options.clock = toLong(words[++i]);
    else if (word.starts_with("--"))
      throw std::invalid_argument(kHelp);
    else
      port = word;
  }
  // Port 70000 or a speed of 0 is refused here. The speed has to be at least 1 because serve
  // divides its times by it.
  if (!std::in_range<std::uint16_t>(toInt(port, -1)) || options.speed < 1) throw std::invalid_argument(kHelp);
  options.port = static_cast<std::uint16_t>(toInt(port));
  // The folder is named after the port that was asked for, even where --any-port later takes
  // another: port 7000 gives service-7000.
  if (options.data.empty())
    options.data = engine::dataDirectory() / ("service-" + std::to_string(options.port));
  return options;
}

std::unique_ptr<GameService> listenAsAsked(const Options& options, const GameService::Prepare& prepare) {
  try {
    return std::make_unique<GameService>(options.port, prepare);
  } catch (const std::system_error& failure) {
    const std::string why = "port " + std::to_string(options.port) + ": " + failure.code().message();
    // Without --any-port the failure goes on to main, which prints it and returns 1.
    if (!options.anyPort) throw std::runtime_error(why);
    std::cerr << "The game service can't have " << why << ". It takes another.\n";
    return std::make_unique<GameService>(0, prepare);
  }
}

// The port of `content_address`; a service on a free port takes a free one for its pages too.
std::uint16_t httpPortFor(const Options& options) {
  // From "host:8080/files" the first split leaves "8080/files", and the second "8080".
  const int port = toInt(split(split(setting("content_address"), ':').back(), '/').front());
  return options.port != 0 && std::in_range<std::uint16_t>(port) ? static_cast<std::uint16_t>(port) : 0;
}

// The first line of the output, which tools/service.sh reads.
void announce(const std::string& pages, const char* listens, const std::string& port) {
  // std::endl also flushes: the program runs on, and a reader at the other end of a pipe would
  // otherwise wait for this line.
  std::cout << "The game service has its pages at " << pages << " and " << listens << " on 127.0.0.1:" << port
            << std::endl;
}

void serve(const Options& options) {
  // These signals are blocked rather than handled, so that one which comes early stays pending
  // until sigwait takes it at the end.
  sigset_t stop;
  sigemptyset(&stop);
  for (const int signal : {SIGINT, SIGTERM, SIGUSR1}) sigaddset(&stop, signal);
  // A closed terminal too, unless that is ignored, as with nohup.
  struct sigaction hangUp {};
  sigaction(SIGHUP, nullptr, &hangUp);
  if (hangUp.sa_handler != SIG_IGN) sigaddset(&stop, SIGHUP);
  pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the service's thread
  std::signal(SIGXFSZ, SIG_IGN);               // a file that can't grow is a full disk like any other
  if (rlimit files{}; getrlimit(RLIMIT_NOFILE, &files) == 0) {  // one for each player
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
  }
  if (options.tied) prctl(PR_SET_PDEATHSIG, SIGUSR1);

  const auto portFile = options.data / "port", pagesFile = options.data / "pages";
  std::filesystem::create_directories(options.data);
  // The lock is tried every 100 ms. While another program holds it, a port file means that the
  // service there is ready, and this start ends after announcing it. Without the file the wait
  // goes on for a little over 10 s.
  for (auto waited = 0ms; !engine::lockForThisProgram(options.data); waited += 100ms) {
    if (const auto port = engine::readFile(portFile)) {
      announce(engine::readFile(pagesFile).value_or(setting("content_address")), "already listens", *port);
      return;
    }
    if (waited > 10s) throw std::runtime_error("another one holds " + options.data.string());
    std::this_thread::sleep_for(100ms);  // it is starting, or stopping
  }
  // A file left by a service that was killed would send another start to a dead port.
  std::filesystem::remove(portFile);

  TableTimes times;
  times.introduction /= options.speed;
  times.alone /= options.speed;
  times.others /= options.speed;
  times.away /= options.speed;
  Premises premises{.folder = options.data, .httpPort = httpPortFor(options)};
  if (options.opponents)
    premises.game = {(programDirectory() / "carrom").string(), "--speed", std::to_string(options.speed)};
  std::string pages;
  const auto service = listenAsAsked(options, [&](GameService& opened) {
    if (options.clock) opened.clock.set(*options.clock * 1000);
    pages = addStandardAnswers(opened, times, premises).http.urlOf("");
  });
  try {
    engine::replaceFile(pagesFile, pages);
    // The port file is written last, because a waiting start takes its presence as the sign that
    // the pages file can be read too.
    engine::replaceFile(portFile, std::to_string(service->port()));
  } catch (const std::system_error& failure) {
    std::cerr << "No other start will find this game service: " << failure.what() << '\n';
    std::filesystem::remove(pagesFile);
  }
  announce(pages, "listens", std::to_string(service->port()));
  // The signal is blocked, so it doesn't end the program here but is taken by sigwait below.
  if (options.tied && !std::cout) raise(SIGUSR1);  // nobody reads it: that program has ended already

  int signal = 0;
  sigwait(&stop, &signal);
  const timespec moment{0, 200'000'000};
  // sigtimedwait fails after 200 ms without a signal; then SIGUSR1 is kept, and the service is
  // asked again whether it is in use. A signal of the set that does arrive becomes SIGTERM and
  // ends the loop.
  while (signal == SIGUSR1 && service->run([&] { return service->inUse(); }))  // another game plays on
    signal = sigtimedwait(&stop, nullptr, &moment) < 0 ? SIGUSR1 : SIGTERM;
  // Removed while the service still exists, so that a start from now on waits for the folder
  // instead of announcing a service that is about to end.
  std::filesystem::remove(portFile);
}

}  // namespace

// std::invalid_argument has to be caught first, as it is a std::exception too. It stands for a
// wrong command line and gives 2, other failures give 1.
int main(int count, char** words) try {
  serve(readOptions({words + 1, words + count}));
} catch (const std::invalid_argument& help) {
  std::cerr << help.what();
  return 2;
} catch (const std::exception& failure) {
  std::cerr << "The game service can't run: " << failure.what() << '\n';
  return 1;
}
