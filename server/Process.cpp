/*
 * Starts a program with fork and exec, and collects its end once. Signals stop after that, since
 * the system may give the number to another process; the destructor kills and then waits, so no
 * zombie stays.
 */
#include "server/Process.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <system_error>

namespace carrom::server {

Process::Process(const std::vector<std::string>& words, const std::filesystem::path& output) {
  // Built before the fork, as the child must not allocate.
  std::vector<char*> arguments;
  for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);
  const pid_t parent = getpid();
  id_ = fork();
  if (id_ < 0) throw std::system_error(errno, std::generic_category(), words.at(0));
  if (id_ > 0) return;

  // Other threads may have held any lock: nothing but calls of the system from here on.
  constexpr int kNotStarted = 127;
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  // A parent that died before `prctl` took effect would cause no signal.
  if (getppid() != parent) _exit(kNotStarted);
  sigset_t none;
  sigemptyset(&none);
  // A blocked signal would stay blocked across exec.
  sigprocmask(SIG_SETMASK, &none, nullptr);
  const int file = open(output.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
  dup2(file, STDOUT_FILENO);
  dup2(file, STDERR_FILENO);
  closefrom(STDERR_FILENO + 1);  // a connection that the service closes must not stay open here
  execv(arguments[0], arguments.data());
  _exit(kNotStarted);
}

Process::~Process() {
  signal(SIGKILL);
  collect(0);
}

void Process::signal(int number) {
  if (!exitCode_) kill(id_, number);
}

std::optional<int> Process::exitCode() {
  collect(WNOHANG);
  return exitCode_;
}

void Process::collect(int options) {
  int status = 0;
  if (exitCode_ || TEMP_FAILURE_RETRY(waitpid(id_, &status, options)) != id_) return;
  // Signal 9 gives 128 + 9 = 137.
  exitCode_ = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

}  // namespace carrom::server
