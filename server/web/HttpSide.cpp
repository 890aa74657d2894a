#include "server/web/HttpSide.h"

#include <httplib.h>
#include <poll.h>

#include <filesystem>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "server/GameService.h"

namespace carrom::server {
namespace {

constexpr const char* kHost = "127.0.0.1";
constexpr std::size_t kThreads = 48;  // many, since a slow reader or writer holds one
constexpr std::int64_t kLargestBody = 8 << 10;
constexpr std::size_t kLargestRequest = 32 << 10;  // with its head, which may have cookies of other services
constexpr std::pair<std::string_view, const char*> kTypes[] = {
    {".html", "text/html; charset=utf-8"},
    {".txt", "text/plain; charset=utf-8"},
    {".json", "application/json"},
    {".xml", "application/xml"},
    {".zip", "application/zip"},
    {".png", "image/png"},
    {".jpg", "image/jpeg"},
};

const char* typeOf(const std::string& name) {
  for (const auto& [end, type] : kTypes)
    if (name.ends_with(end)) return type;
  return "application/octet-stream";
}

// A body may be a small form: one that is packed or has no length may grow to any size. So may a reply of
// many ranges.
int refusalOf(const httplib::Request& request) {
  const bool hasLength = request.has_header("Content-Length");
  if (request.has_header("Transfer-Encoding") || (request.method == "POST" && !hasLength)) return 411;
  if (request.has_header("Content-Encoding")) return 415;
  if (request.ranges.size() > 1) return 416;
  const auto length = hasLength ? readInteger(request.get_header_value("Content-Length")) : 0;
  return length && *length >= 0 && *length <= kLargestBody ? 0 : 413;
}

// One request and its reply. The end of what may be received looks like the end of the connection. The socket
// has the time limits of the library.
class Exchange : public httplib::Stream {
 public:
  explicit Exchange(int socket) : socket_(socket) {}

  ssize_t read(char* bytes, std::size_t size) override {
    const auto count = TEMP_FAILURE_RETRY(recv(socket_, bytes, std::min(size, left_), 0));
    if (count > 0) left_ -= static_cast<std::size_t>(count);
    return count;
  }
  ssize_t write(const char* bytes, std::size_t size) override {
    return TEMP_FAILURE_RETRY(send(socket_, bytes, size, MSG_NOSIGNAL));
  }
  bool is_readable() const override { return true; }
  bool is_writable() const override { return true; }
  int socket() const override { return socket_; }
  void get_remote_ip_and_port(std::string&, int&) const override {}
  void get_local_ip_and_port(std::string&, int&) const override {}

 private:
  const int socket_;
  std::size_t left_ = kLargestRequest;
};

// The library alone would read a line or a head without an end.
class Server : public httplib::Server {
  bool process_and_close_socket(int socket) override {
    pollfd begun{socket, POLLIN, 0};
    const bool answered =
        poll(&begun, 1, static_cast<int>(keep_alive_timeout_sec_) * 1000) > 0 && answer(*this, socket);
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return answered;
  }

  // Newer versions of the library ask for the addresses too.
  static bool answer(auto& server, int socket) {
    Exchange exchange(socket);
    bool closed = false;
    if constexpr (requires { server.process_request(exchange, true, closed, nullptr); })
      return server.process_request(exchange, true, closed, nullptr);
    else
      return server.process_request(exchange, "", 0, "", 0, true, closed, nullptr);
  }
};

HttpReply notFound() { return {.body = "There is no such page.", .status = 404}; }

}  // namespace

struct HttpSide::Listener {
  Server server;
  int port = 0;
  std::future<void> listening;

  Listener(std::uint16_t wanted, const httplib::Server::Handler& handler) {
    int socket = -1;
    server.set_socket_options([&socket](int made) {  // in place of those that share the port
      const int yes = 1;
      setsockopt(socket = made, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    if (wanted != 0 && server.bind_to_port(kHost, wanted)) {
      port = wanted;
    } else {
      server.stop();  // or a newer version of the library refuses to try again
      port = server.bind_to_any_port(kHost);
    }
    if (port < 0) throw std::runtime_error("there is no port for its pages");
    server.set_socket_options(nullptr);
    listen(socket, SOMAXCONN);  // the library's queue of five is too short for a screen full of pictures
    server.new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
    server.set_keep_alive_max_count(1).set_keep_alive_timeout(2).set_payload_max_length(kLargestBody);
    server.Post(".*", handler).set_pre_routing_handler([handler](const auto& request, auto& response) {
      using Routed = httplib::Server::HandlerResponse;
      if (const int refusal = refusalOf(request))
        response.status = refusal;
      else if (request.method == "POST")
        return Routed::Unhandled;  // its body is still to be read
      else
        handler(request, response);
      return Routed::Handled;
    });
    listening = std::async(std::launch::async, [this] { server.listen_after_bind(); });
    while (!server.is_running() &&  // only then can it be stopped
           listening.wait_for(std::chrono::microseconds(100)) == std::future_status::timeout) {
    }
  }
  ~Listener() {
    server.stop();
    while (listening.wait_for(std::chrono::seconds(1)) == std::future_status::timeout) cut();
  }

  // Ends the connections of those who are slow to write or to read. The library keeps no list of them.
  void cut() const {
    for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd")) {
      const int socket = toInt(entry.path().filename().string());
      sockaddr_in own{};
      socklen_t size = sizeof own;
      if (getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size) == 0 && own.sin_family == AF_INET &&
          ntohs(own.sin_port) == port)
        shutdown(socket, SHUT_RDWR);
    }
  }
};

HttpSide::HttpSide(GameService& service, std::uint16_t port) {
  listener_ =
      std::make_unique<Listener>(port, [this, &service](const auto& asked, httplib::Response& response) {
        const HttpRequest request{
            asked.method, asked.path, asked.body, {asked.params.begin(), asked.params.end()}};
        const HttpReply reply = service.run([&]() -> HttpReply {
          try {
            const auto handler = handlers_.find(request.path);
            return handler == handlers_.end() ? notFound() : Handler(handler->second)(request);
          } catch (const std::exception& failure) {
            log("Game service: " + request.path + ": " + failure.what());
            return {.body = "This page can't be shown now.", .status = 500};
          }
        });
        if (reply.status != 200) response.status = reply.status;  // else the library chooses, for ranges too
        response.set_content(reply.body, reply.type);
      });
  address_ = "http://" + std::string(kHost) + ":" + std::to_string(listener_->port);
  service.stopping.add([this] { listener_.reset(); });  // while requests can still be answered
}

HttpSide::~HttpSide() = default;

void HttpSide::serveBytes(const std::string& path, std::string bytes) {
  serve(path, [reply = HttpReply{std::move(bytes), typeOf(path)}](const HttpRequest&) { return reply; });
}

void HttpSide::serveAsset(const std::string& path, const std::string& asset) {
  serve(path, [asset](const HttpRequest&) {
    auto bytes = engine::readFile(programDirectory() / "assets" / asset);
    return bytes ? HttpReply{std::move(*bytes), typeOf(asset)} : notFound();
  });
}

}  // namespace carrom::server
