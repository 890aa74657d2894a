/*
 * Serves canned HTTP answers to tests from a thread of its own. The constructor binds to a port
 * the system picks, then starts the thread, which reads a request, asks the given function for the
 * answer and closes the connection. Clients are taken one at a time, so one left without an answer
 * holds up those behind it until it hangs up. The destructor ends the loop and joins the thread.
 */
#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>

// Answers one request after the other on a port of this machine.
class LoopbackServer {
 public:
  // Gives all bytes of the answer to a request, on the server's thread; none keeps the client waiting.
  using Answer = std::function<std::string(const std::string& request)>;

  static std::string reply(const std::string& status, const std::string& body, const std::string& more = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n" + more + "\r\n" + body;
  }

  explicit LoopbackServer(Answer answer) : answerTo(std::move(answer)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    EXPECT_EQ(bind(listener_, reinterpret_cast<sockaddr*>(&address), size), 0);
    EXPECT_EQ(listen(listener_, 8), 0);
    // Port 0 let the system choose, so the real port has to be read back for the addresses that
    // operator/ makes.
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { run(); });
  }
  ~LoopbackServer() {
    // This makes the blocked accept fail, which ends the loop. The socket is closed after the
    // join, so its number can't be reused under the running thread.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
  }
  std::string operator/(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port_) + "/" + path;
  }
  std::atomic<int> unanswered = 0, hangUps = 0;  // of the requests that got no answer

 private:
  void run() {
    for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) {
      std::string request;
      char bytes[4096];
      const auto whole = [&] {
        const auto head = request.find("\r\n\r\n");
        const auto length = request.find("Content-Length: ");
        // The 4 skips the blank line after the headers, the 16 skips "Content-Length: ".
        return head != std::string::npos &&
               (length == std::string::npos ||
                request.size() >= head + 4 + std::stoul(request.substr(length + 16)));
      };
      for (ssize_t count; !whole() && (count = read(client, bytes, sizeof(bytes))) > 0;)
        request.append(bytes, static_cast<std::size_t>(count));
      const std::string answer = answerTo(request);
      if (answer.empty()) {
        // Counted before the wait and again after the client has gone, so a test can tell the two
        // moments apart.
        ++unanswered;
        while (read(client, bytes, sizeof(bytes)) > 0) {
        }
        ++hangUps;
      } else {
        EXPECT_EQ(write(client, answer.data(), answer.size()), static_cast<ssize_t>(answer.size()));
      }
    }
  }

  const Answer answerTo;
  const int listener_ = socket(AF_INET, SOCK_STREAM, 0);
  int port_ = 0;
  std::thread thread_;
};
