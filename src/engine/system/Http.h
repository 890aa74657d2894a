#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Sequence.h"

namespace engine {

struct HttpReply {
  enum class Failure {
    kNone,         // an answer came, whatever its status
    kAddress,      // no address that may be fetched
    kUnreachable,  // no such host, or it takes no connection
    kBroken,       // the connection ended too early, or can't be trusted
    kTimeout,
    kTooLarge,
    kCancelled,
  };
  Failure failure = Failure::kNone;
  int status = 0;
  std::string bytes;
  std::string error;  // what went wrong, for the log

  bool ok() const { return failure == Failure::kNone && status >= 200 && status < 300; }
};

struct HttpOptions {
  HttpOptions() {}  // GCC 12 copies a plain aggregate byte by byte when it is made inside a `co_await`

  std::size_t largest = 32 << 20;                          // bytes of an answer, unpacked
  int patience = 20;                                       // seconds without a byte
  std::string type = "application/x-www-form-urlencoded";  // of what is posted
  bool localFiles = false;  // "file://" addresses too: for the cache of pictures alone

  // For who doesn't wait in a sequence. It is called once, on the network's thread, and must be quick; never
  // after the call was cancelled, detached or has ended.
  std::function<void(const HttpReply&)> completed;
};

// A request that is on its way on the network's own thread. It is cancelled when nobody holds it any more.
// In a sequence:
//   const HttpReply reply = co_await get(url);
class HttpCall : public Wait {
 public:
  HttpCall(HttpCall&&) = default;
  HttpCall& operator=(HttpCall&&) = delete;
  ~HttpCall() { cancel(); }

  bool done() const;
  const HttpReply& reply() const;  // throws std::logic_error before it is done
  float progress() const;          // 0 to 1; stays 0 where the length isn't known
  std::size_t received() const;    // bytes of the answer so far, unpacked
  std::size_t expected() const;    // bytes of the whole answer as it is sent; 0 while that isn't known
  void cancel();
  void detach();  // lets it run to its end with nobody listening; nothing can be asked of it afterwards

  HttpReply await_resume() const { return reply(); }

 private:
  friend HttpCall get(std::string url, HttpOptions options);
  friend HttpCall post(std::string url, std::string body, HttpOptions options);
  struct Transfer;
  class Network;
  HttpCall(std::optional<std::string> body, std::string url, HttpOptions options);
  explicit HttpCall(std::shared_ptr<Transfer> transfer);
  std::shared_ptr<Transfer> transfer_;
};

// Only http and https, also where an answer leads elsewhere.
HttpCall get(std::string url, HttpOptions options = {});
HttpCall post(std::string url, std::string body, HttpOptions options = {});

}  // namespace engine
