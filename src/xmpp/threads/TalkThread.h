#pragma once

#include <atomic>
#include <cstdint>
#include <deque>
#include <exception>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <typeinfo>
#include <vector>

#include "base/MessageData.h"
#include "xmpp/sockets/PhysicalSocketServer.h"

namespace carrom {

struct Message;

// Receives the messages that are posted for it, on the thread they are posted to. Messages for a handler that
// has ended are dropped; it must end on that thread, or after `Clear` and `Stop`.
class MessageHandler {
 public:
  MessageHandler() = default;
  MessageHandler(const MessageHandler&) = delete;
  MessageHandler& operator=(const MessageHandler&) = delete;
  virtual ~MessageHandler() = default;
  virtual void OnMessage(Message& message) = 0;

 private:
  friend class TalkThread;
  const std::shared_ptr<char> life_ = std::make_shared<char>();
};

struct Message {
  MessageHandler* phandler;
  int messageID;
  std::unique_ptr<MessageData> pdata;
  std::weak_ptr<char> life;

  // The payload as the type that it was posted with; another type throws.
  template <class T>
  T& as() {
    if (!pdata) throw std::bad_cast();
    return dynamic_cast<T&>(*pdata);
  }
};

// A thread that waits for messages and hands each to its handler, one after the other: synchronous sends
// first, then what was posted, in that order; delayed messages join the end of the queue when they are due.
// Other threads may call everything but `Current`.
class TalkThread {
 public:
  static constexpr int MQID_ANY = -1;
  static constexpr int MQID_DISPOSE = -2;  // posted with this id, a payload is only released on the thread
  static constexpr const char* CRASH_LOG_FILE_NAME = "JabberCrash.txt";

  explicit TalkThread(std::string name = {}) : name_(std::move(name)) {}
  virtual ~TalkThread();  // a derived class stops the thread in its own
  TalkThread(const TalkThread&) = delete;
  TalkThread& operator=(const TalkThread&) = delete;

  void Start();
  void Stop();  // returns when the thread has ended; what is still queued isn't handled
  void Join();  // returns when the thread has ended, without asking it to

  void Post(MessageHandler& handler, int id, std::unique_ptr<MessageData> data = {});
  void PostDelayed(std::uint32_t milliseconds, MessageHandler& handler, int id,
                   std::unique_ptr<MessageData> data = {});
  void Clear(const MessageHandler* handler = nullptr, int id = MQID_ANY);  // none: of all handlers

  // Returns when the handler has run on this thread, or never will because the thread is stopping.
  void Send(MessageHandler& handler, int id, std::unique_ptr<MessageData> data = {});

  // Returns when nothing that is due by now is left in the queues, or the thread has ended. A thread that
  // sleeps doesn't see by itself that the clock was moved by hand.
  void waitUntilIdle();

  static TalkThread* Current();  // none on a thread that is no `TalkThread`
  PhysicalSocketServer& socketserver() { return server_; }

  // A failure that leaves a message handler is written to the crash log in that directory, and the thread
  // goes on. One that can't wait any more, however often it tries, ends, and calls `fatal` as its last deed.
  static void SetFailureHandling(const std::filesystem::path& directory, std::function<void()> fatal);

 protected:
  // The thread's loop: handles messages until the thread is stopped, or for that many milliseconds.
  virtual void ProcessMessages(std::int64_t cms);

 private:
  struct PendingSend {
    Message message;
    bool ready = false;
  };

  void run();
  void ReceiveSends();
  void reportQueue(const std::exception& failure);
  std::optional<Message> Get(std::int64_t end);  // none at that time, or when the thread is stopping
  void wake();                                   // with the queues locked
  void releaseIdlers();                          // likewise

  // With the lock of all sends held.
  bool serveOneSend(std::unique_lock<std::mutex>& lock);
  void releaseSends(const MessageHandler* handler, int id);

  const std::string name_;
  PhysicalSocketServer server_;
  std::thread thread_;
  std::atomic<bool> stop_ = false;
  int failedWaits_ = 0;  // in a row

  std::mutex mutex_;  // guards the queues
  std::deque<Message> messages_;
  std::multimap<std::int64_t, Message> delayed_;  // by the time when they are due
  bool sleeps_ = false;
  bool over_ = false;                       // the thread has ended
  std::vector<std::promise<void>> idlers_;  // of who waits until it is idle
  int untilLook_ = 0;                       // messages to take before the sockets are looked after again

  std::deque<PendingSend*> sends_;  // guarded by the lock of all sends
  bool ended_ = false;              // likewise
};

}  // namespace carrom
