#include "server/web/HttpSide.h"

#include <httplib.h>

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
constexpr std::size_t kLargestBody = 8 << 10;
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

// A body may be a small form: one that is packed or has no length may grow to any size.
int refusalOf(const httplib::Request& request) {
  if (request.has_header("Transfer-Encoding")) return 411;
  if (request.has_header("Content-Encoding")) return 415;
  return request.get_header_value<std::uint64_t>("Content-Length") > kLargestBody ? 413 : 0;
}

HttpReply notFound() { return {.body = "There is no such page.", .status = 404}; }

}  // namespace

struct HttpSide::Listener {
  httplib::Server server;
  int port = 0;
  std::future<void> listening;

  Listener(std::uint16_t wanted, const httplib::Server::Handler& handler) {
    int socket = -1;
    server.set_socket_options([&socket](int made) {  // in place of those that share the port
      const int yes = 1;
      setsockopt(socket = made, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    port = wanted != 0 && server.bind_to_port(kHost, wanted) ? wanted : server.bind_to_any_port(kHost);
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
