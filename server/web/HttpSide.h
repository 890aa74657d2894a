#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace carrom::server {

class GameService;

struct HttpRequest {
  std::string method, path, body;
  std::map<std::string, std::string> parameters;  // of the address, or of a form
};

struct HttpReply {
  std::string body;
  std::string type = "text/plain; charset=utf-8";
  int status = 200;
};

// The pages and files of the service, on the loopback interface. It serves what was registered under exactly
// that path, and nothing else. Like all of the service it is used on the service's thread, and handlers run
// there; one that throws gives status 500.
//
//   http.serveAsset("/offers/gold.png", "pictures/offers/gold.png");
//   query.text("image", http.urlOf("/offers/gold.png"));
class HttpSide {
 public:
  using Handler = std::function<HttpReply(const HttpRequest&)>;

  HttpSide(GameService& service, std::uint16_t port);  // takes a free one for 0, or where that is taken
  ~HttpSide();

  std::string urlOf(const std::string& path) const { return address_ + path; }

  // Each replaces what the path had. Bytes and assets get their type by the end of their name.
  void serve(const std::string& path, Handler handler) { handlers_[path] = std::move(handler); }
  void serveBytes(const std::string& path, std::string bytes);
  void serveAsset(const std::string& path, const std::string& asset);  // a file in assets/ of the build

 private:
  struct Listener;

  std::map<std::string, Handler> handlers_;
  std::string address_;
  std::unique_ptr<Listener> listener_;
};

}  // namespace carrom::server
