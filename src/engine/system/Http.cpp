/*
 * Carries HTTP requests on one background thread with curl's multi interface. A call shares its
 * transfer with that thread: it is queued under a mutex, started by the loop, filled by curl's
 * callbacks and then marked done, after which the reply may be read elsewhere. While the loop
 * runs, other threads touch curl only to wake it; cancelling sets a flag that the loop acts on.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

#include "engine/system/Storage.h"

namespace engine {
namespace {

constexpr std::string_view kFile = "file://";
constexpr long kMostRedirects = 5;

HttpReply::Failure kindOf(CURLcode code) {
  using enum HttpReply::Failure;
  switch (code) {
    case CURLE_OK:
      return kNone;
    case CURLE_URL_MALFORMAT:
    case CURLE_UNSUPPORTED_PROTOCOL:
      return kAddress;
    case CURLE_COULDNT_RESOLVE_PROXY:
    case CURLE_COULDNT_RESOLVE_HOST:
    case CURLE_COULDNT_CONNECT:
      return kUnreachable;
    case CURLE_OPERATION_TIMEDOUT:
      return kTimeout;
    case CURLE_WRITE_ERROR:
      return kTooLarge;  // `receive` took no more
    default:
      return kBroken;
  }
}

}  // namespace

struct HttpCall::Transfer {
  Transfer(std::optional<std::string> itsBody, std::string itsUrl, HttpOptions itsOptions)
      : body(std::move(itsBody)), url(std::move(itsUrl)), options(std::move(itsOptions)) {}

  const std::optional<std::string> body;
  const std::string url;
  const HttpOptions options;
  std::atomic<bool> cancelled = false;
  std::atomic<float> progress = 0;
  std::atomic<std::size_t> received = 0, expected = 0;
  std::atomic<bool> done = false;
  // Recursive, so that a completion can cancel or detach its own call while the lock is held.
  std::recursive_mutex telling;  // held while the completion runs; guards `listened`
  bool listened = true;
  HttpReply reply;  // the network thread's until it is done
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers{nullptr, &curl_slist_free_all};

  void finish(HttpReply::Failure failure, std::string error = {}) {
    reply.failure = failure;
    reply.error = std::move(error);
    if (failure != HttpReply::Failure::kNone) reply.bytes.clear();
    // Set after the reply is filled, since other threads read the reply without a lock once they
    // see this.
    done = true;
    const std::lock_guard lock(telling);
    if (listened && options.completed) options.completed(reply);
  }
  // Waits for a completion that is running on the network thread; after this returns to another
  // thread, none runs or begins.
  void stopListening() {
    const std::lock_guard lock(telling);
    listened = false;
  }

  static std::size_t receive(const char* bytes, std::size_t, std::size_t count, void* self) {
    auto& transfer = *static_cast<Transfer*>(self);
    std::string& all = transfer.reply.bytes;
    // What is held never exceeds `largest`, so the subtraction can't wrap. With 100 allowed and 90
    // held, 10 more bytes go in and 11 are refused; curl takes the 0 as a write error and ends the
    // transfer.
    if (count > transfer.options.largest - all.size()) return 0;
    all.append(bytes, count);
    transfer.received = all.size();
    return count;
  }
  static int proceed(void* self, curl_off_t all, curl_off_t now, curl_off_t, curl_off_t) {
    // The length is 0 while curl doesn't know it, which would make the division below meaningless.
    // Any return but 0 would abort the transfer.
    if (all <= 0) return 0;
    auto& transfer = *static_cast<Transfer*>(self);
    transfer.expected = static_cast<std::size_t>(all);
    transfer.progress = static_cast<float>(now) / static_cast<float>(all);
    return 0;
  }
};

// The thread that carries all transfers.
class HttpCall::Network {
 public:
  static Network& get() {
    static Network network;
    return network;
  }
  Network() : thread_([this](const std::stop_token& end) { run(end); }) {}
  // The wakeup cuts the poll short, and the thread must be joined before the handle it uses is
  // cleaned up.
  ~Network() {
    thread_.request_stop();
    curl_multi_wakeup(multi_);
    thread_.join();
    curl_multi_cleanup(multi_);
    curl_global_cleanup();
  }

  void carry(std::shared_ptr<Transfer> transfer) {
    {
      const std::lock_guard lock(mutex_);
      arrived_.push_back(std::move(transfer));
    }
    wake();
  }
  void wake() { curl_multi_wakeup(multi_); }

 private:
  struct Running {
    std::shared_ptr<Transfer> transfer;
    CURL* easy;
  };

  static CURLM* begin() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
  }

  void run(const std::stop_token& end) {
    while (!end.stop_requested()) {
      std::vector<std::shared_ptr<Transfer>> arrived;
      {
        const std::lock_guard lock(mutex_);
        arrived.swap(arrived_);
      }
      // Started outside the lock: a local file finishes at once and runs its completion, and one
      // that makes another call locks `mutex_` again.
      for (auto& transfer : arrived) start(std::move(transfer));
      int count = 0;
      curl_multi_perform(multi_, &count);
      while (const CURLMsg* message = curl_multi_info_read(multi_, &count))
        if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
      // Finished transfers leave the list here, and cancelled ones are ended first. One that was
      // done before its cancellation was noticed keeps its reply.
      std::erase_if(running_, [this](const Running& running) {
        if (running.transfer->cancelled && !running.transfer->done) {
          drop(running.easy);
          running.transfer->finish(HttpReply::Failure::kCancelled, "cancelled");
        }
        return running.transfer->done.load();
      });
      // Sleeps until there is traffic, a wakeup or a second has passed. A wakeup sent before the
      // poll begins isn't lost: curl lets the next poll return at once.
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    for (const Running& running : running_) drop(running.easy);
  }

  void start(std::shared_ptr<Transfer> transfer) {
    const HttpOptions& options = transfer->options;
    if (options.localFiles && transfer->url.starts_with(kFile)) {
      auto bytes = readFile(transfer->url.substr(kFile.size()));
      if (!bytes) return transfer->finish(HttpReply::Failure::kUnreachable, "there is no such file");
      if (bytes->size() > options.largest) return transfer->finish(HttpReply::Failure::kTooLarge);
      // A file has no status of its own; 200 makes `ok()` hold as for an answer from a server.
      transfer->reply.status = 200;
      transfer->received = bytes->size();
      transfer->reply.bytes = std::move(*bytes);
      return transfer->finish(HttpReply::Failure::kNone);
    }
    CURL* easy = curl_easy_init();
    // The value passes through C varargs, so its type must be exactly what the option expects:
    // hence the `1L` and the casts to long.
    const auto set = [easy](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, transfer->url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, kMostRedirects);
    set(CURLOPT_ACCEPT_ENCODING, "");  // all that can be unpacked
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(options.patience));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(options.patience));
    set(CURLOPT_WRITEFUNCTION, &Transfer::receive);
    set(CURLOPT_WRITEDATA, transfer.get());
    set(CURLOPT_XFERINFOFUNCTION, &Transfer::proceed);
    set(CURLOPT_XFERINFODATA, transfer.get());
    set(CURLOPT_NOPROGRESS, 0L);
    // Curl doesn't copy the posted bytes or the header list, so both live in the transfer, which
    // `running_` holds until the handle is dropped.
    if (transfer->body) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->body->size()));
      set(CURLOPT_POSTFIELDS, transfer->body->c_str());
      transfer->headers.reset(curl_slist_append(nullptr, ("Content-Type: " + options.type).c_str()));
      set(CURLOPT_HTTPHEADER, transfer->headers.get());
    }
    curl_multi_add_handle(multi_, easy);
    running_.push_back({std::move(transfer), easy});
  }

  void finish(CURL* easy, CURLcode result) {
    const auto running =
        std::find_if(running_.begin(), running_.end(), [easy](const Running& r) { return r.easy == easy; });
    // The status must be read before `drop` frees the handle. The entry stays in `running_`, and
    // the sweep in `run` removes it once it is done.
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    running->transfer->reply.status = static_cast<int>(status);
    drop(easy);
    running->transfer->finish(kindOf(result), result == CURLE_OK ? "" : curl_easy_strerror(result));
  }

  void drop(CURL* easy) {
    curl_multi_remove_handle(multi_, easy);
    curl_easy_cleanup(easy);
  }

  // Members are initialised in this order: curl comes first, and the thread last, because its loop
  // uses all the others from the start.
  CURLM* const multi_ = begin();
  std::mutex mutex_;
  std::vector<std::shared_ptr<Transfer>> arrived_;
  std::vector<Running> running_;
  std::jthread thread_;
};

HttpCall::HttpCall(std::optional<std::string> body, std::string url, HttpOptions options)
    : HttpCall(std::make_shared<Transfer>(std::move(body), std::move(url), std::move(options))) {}
// The condition copies the pointer before the member takes it, as the base is initialised first.
// It thus shares the transfer and can be asked even after `detach`.
HttpCall::HttpCall(std::shared_ptr<Transfer> transfer)
    : Wait([transfer] { return transfer->done.load(); }), transfer_(std::move(transfer)) {
  Network::get().carry(transfer_);
}

bool HttpCall::done() const { return transfer_->done; }
float HttpCall::progress() const { return done() ? 1 : transfer_->progress.load(); }
std::size_t HttpCall::received() const { return transfer_->received; }
std::size_t HttpCall::expected() const { return transfer_->expected; }

const HttpReply& HttpCall::reply() const {
  if (!done()) throw std::logic_error("the answer has not come yet");
  return transfer_->reply;
}

void HttpCall::cancel() {
  if (!transfer_) return;
  // Comes first, so that the cancellation itself isn't reported to the completion. A sequence that
  // awaits the call still gets a reply, marked kCancelled.
  transfer_->stopListening();
  if (!transfer_->done && !transfer_->cancelled.exchange(true)) Network::get().wake();
}

void HttpCall::detach() {
  // The network thread has its own share of the transfer, so letting go here doesn't end it. With
  // the pointer empty, the destructor's `cancel` does nothing.
  if (transfer_) std::exchange(transfer_, nullptr)->stopListening();
}

HttpCall get(std::string url, HttpOptions options) {
  return HttpCall({}, std::move(url), std::move(options));
}
HttpCall post(std::string url, std::string body, HttpOptions options) {
  return HttpCall(std::move(body), std::move(url), std::move(options));
}

}  // namespace engine
