#include <csignal>
#include <cstdlib>
#include <iostream>

#include "server/GameService.h"
#include "server/StandardAnswers.h"

// Runs a game service on this machine until it is told to stop: carrom_server [port]
int main(int count, char** words) {
  sigset_t stop;
  sigemptyset(&stop);
  sigaddset(&stop, SIGINT);
  sigaddset(&stop, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the service's thread
  try {
    const int port = count > 1 ? std::atoi(words[1]) : 5222;
    carrom::server::GameService service(static_cast<std::uint16_t>(port));
    service.run([&] { carrom::server::addStandardAnswers(service); });
    std::cout << "The game service listens on 127.0.0.1:" << service.port() << std::endl;
    int signal = 0;
    sigwait(&stop, &signal);
  } catch (const std::exception& failure) {
    std::cerr << "The game service can't run: " << failure.what() << '\n';
    return 1;
  }
}
