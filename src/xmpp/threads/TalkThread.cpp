/*
 * Runs a thread's message loop. `Post` and `PostDelayed` fill queues under the thread's own lock;
 * `Get` serves the waiting sends, moves due messages over, and returns the next one or sleeps in
 * the socket server until something is due or wakes it. `Send` instead leaves a pointer to the
 * caller's stack and waits until the target has run the handler or given the send up. Handlers run
 * with neither lock held, so they may post and send themselves. Where both locks are needed, at
 * the thread's end, they are taken together.
 */
#include "xmpp/threads/TalkThread.h"

#include <algorithm>
#include <condition_variable>

#include "base/Clock.h"
#include "base/CrashLog.h"
#include "base/Log.h"
#include "base/Text.h"

namespace carrom {
namespace {

constexpr std::int64_t kNever = INT64_MAX;

thread_local TalkThread* current = nullptr;

// Sends are rare and may cross, so all threads share the lock and the signal.
std::mutex sendMutex;
// Tells of new sends as well as finished ones. Since threads wait here for different things, it
// must wake all of them, and each checks its own condition again.
std::condition_variable sendChanged;

std::filesystem::path crashLog;
std::function<void()> onFatal;
// Guards the two above, and keeps reports of several threads from mixing in the file.
std::mutex crashMutex;

void report(const std::exception& failure) {
  log(std::string("Failure in a message handler: ") + failure.what());
  const std::lock_guard lock(crashMutex);
  if (!crashLog.empty()) appendCrash(crashLog, failure);
}

// The callback runs with the lock held, so it must not call `SetFailureHandling`.
void tellOfDeath() {
  const std::lock_guard lock(crashMutex);
  if (onFatal) onFatal();
}

// Whatever is thrown reaches `failed` as a `std::exception`, so that one kind of report does for
// all.
template <class Call, class Report>
void attempt(Call&& call, Report&& failed) {
  try {
    call();
  } catch (const std::exception& failure) {
    failed(failure);
  } catch (...) {
    failed(std::runtime_error("unknown failure"));
  }
}

// The handler's pointer may dangle, so its life is checked before it is used.
void Dispatch(Message& message) {
  if (!message.life.expired()) message.phandler->OnMessage(message);
}

bool matches(const Message& message, const MessageHandler* handler, int id) {
  return (!handler || message.phandler == handler) && (id == TalkThread::MQID_ANY || message.messageID == id);
}

}  // namespace

void TalkThread::SetFailureHandling(const std::filesystem::path& directory, std::function<void()> fatal) {
  const std::lock_guard lock(crashMutex);
  // An empty directory stays an empty path, which turns the file off; joined with the name it
  // would mean the working directory.
  crashLog = directory.empty() ? directory : directory / CRASH_LOG_FILE_NAME;
  onFatal = std::move(fatal);
}

TalkThread* TalkThread::Current() {
  if (!current) logDetail("How can we return a null current thread");
  return current;
}

// The thread has to end before its queues are emptied. `Clear` also frees senders that wait for a
// thread that was never started.
TalkThread::~TalkThread() {
  Stop();
  Clear();
}

void TalkThread::Start() {
  thread_ = std::thread([this] { run(); });
}

void TalkThread::Stop() {
  // Set before the wake-up in `Join`, or the thread could wake, find nothing changed and sleep on.
  stop_ = true;
  Join();
}

void TalkThread::Join() {
  server_.WakeUp();
  if (thread_.joinable()) thread_.join();
}

void TalkThread::run() {
  current = this;
  // Linux takes at most 15 characters and the closing zero; a longer name would be refused.
  pthread_setname_np(pthread_self(), name_.substr(0, 15).c_str());
  ProcessMessages(PhysicalSocketServer::kForever);
  if (!stop_) tellOfDeath();
  // With both locks held, nobody can slip in between the flags and the release: a later `Send` or
  // `waitUntilIdle` sees its flag and returns, an earlier one is released here.
  const std::scoped_lock locks(sendMutex, mutex_);
  ended_ = over_ = true;
  releaseSends(nullptr, MQID_ANY);
  releaseIdlers();
}

void TalkThread::ProcessMessages(std::int64_t cms) {
  constexpr int kMostFailedWaits = 100;
  const std::int64_t end = cms == PhysicalSocketServer::kForever ? kNever : steadyMilliseconds() + cms;
  while (!stop_ && failedWaits_ < kMostFailedWaits && steadyMilliseconds() < end) {
    std::optional<Message> message;
    attempt([&] { message = Get(end); }, [this](const std::exception& failure) { reportQueue(failure); });
    // A message to dispose of is skipped, and its payload is freed when `message` goes out of
    // scope, on this thread.
    if (message && message->messageID != MQID_DISPOSE) attempt([&] { Dispatch(*message); }, report);
  }
}

void TalkThread::reportQueue(const std::exception& failure) {
  ++failedWaits_;
  log(std::string("Failure in a thread's wait: ") + failure.what());
  std::unique_lock queues(mutex_);
  const std::string state =
      fill("value of msgq_ is {0} value of dmsgq_ is {1} value of manual_reset_event_ is {2} pmsg is {3}",
           {std::to_string(messages_.size()) + " waiting", std::to_string(delayed_.size()) + " delayed",
            sleeps_ ? "reset" : "set", "none"});
  // Writing the file can take long, and posting must not wait for it.
  queues.unlock();
  const std::lock_guard lock(crashMutex);
  if (!crashLog.empty()) appendQueueCrash(crashLog, failure, state);
}

void TalkThread::ReceiveSends() {
  std::unique_lock lock(sendMutex);
  while (serveOneSend(lock)) continue;
}

// Must not be called on the thread itself, which would then wait for its own loop. The wake-up
// makes a sleeping thread pass through `Get` once more, where idlers are released.
void TalkThread::waitUntilIdle() {
  std::unique_lock lock(mutex_);
  if (over_) return;
  const std::future<void> idle = idlers_.emplace_back().get_future();
  server_.WakeUp();
  lock.unlock();
  idle.wait();
}

void TalkThread::releaseIdlers() {
  for (auto& idler : std::exchange(idlers_, {})) idler.set_value();
}

std::optional<Message> TalkThread::Get(std::int64_t end) {
  constexpr int kMessagesBetweenLooks = 32;
  while (!stop_) {
    ReceiveSends();
    std::int64_t wait = 0;
    {
      const std::lock_guard lock(mutex_);
      const std::int64_t now = steadyMilliseconds();
      if (now >= end) break;
      // Entries are sorted by time, so the first one not yet due ends the loop. At 1100, an entry
      // for 1000 moves over and one for 1200 stays.
      for (auto due = delayed_.begin(); due != delayed_.end() && due->first <= now; due = delayed_.erase(due))
        messages_.push_back(std::move(due->second));
      // After 32 messages the count is 0, and the next pass goes on to a wait of 0, which looks
      // after the sockets even while the queue is full.
      if (!messages_.empty() && untilLook_-- > 0) {
        Message next = std::move(messages_.front());
        messages_.pop_front();
        return next;
      }
      // Set under the lock, so a message posted from here on calls `WakeUp`, even before the wait
      // below has begun.
      sleeps_ = messages_.empty();
      if (sleeps_) releaseIdlers();
      const std::int64_t until = delayed_.empty() ? end : std::min(end, delayed_.begin()->first);
      // At 1000, with a message due at 1250 and no end, the wait is 250. With messages left it
      // stays 0.
      if (sleeps_) wait = until == kNever ? PhysicalSocketServer::kForever : until - now;
      untilLook_ = kMessagesBetweenLooks;
    }
    server_.Wait(wait);
    // Reached when the wait didn't throw, so the count covers failures in a row.
    failedWaits_ = 0;
  }
  return {};
}

void TalkThread::Post(MessageHandler& handler, int id, std::unique_ptr<MessageData> data) {
  const std::lock_guard lock(mutex_);
  messages_.push_back({&handler, id, std::move(data), handler.life_});
  wake();
}

void TalkThread::PostDelayed(std::uint32_t milliseconds, MessageHandler& handler, int id,
                             std::unique_ptr<MessageData> data) {
  const std::lock_guard lock(mutex_);
  delayed_.emplace(steadyMilliseconds() + milliseconds,
                   Message{&handler, id, std::move(data), handler.life_});
  // Needed even for a distant time, as the sleeping thread has to work out its wait anew.
  wake();
}

// Clearing the flag lets a burst of posts wake the thread once.
void TalkThread::wake() {
  if (std::exchange(sleeps_, false)) server_.WakeUp();
}

// Doesn't wait for a handler that is already running, as its message has left the queue. Payloads
// are destroyed under the lock, so their destructors must not post to this thread.
void TalkThread::Clear(const MessageHandler* handler, int id) {
  {
    const std::lock_guard lock(sendMutex);
    releaseSends(handler, id);
  }
  const std::lock_guard lock(mutex_);
  std::erase_if(messages_, [&](const Message& message) { return matches(message, handler, id); });
  std::erase_if(delayed_, [&](const auto& entry) { return matches(entry.second, handler, id); });
}

void TalkThread::Send(MessageHandler& handler, int id, std::unique_ptr<MessageData> data) {
  PendingSend send{{&handler, id, std::move(data), handler.life_}};
  // Waiting for itself would never end. Here a failure of the handler reaches the caller; on
  // another thread it is reported there.
  if (current == this) return Dispatch(send.message);
  std::unique_lock lock(sendMutex);
  if (stop_ || ended_) return;
  sends_.push_back(&send);
  server_.WakeUp();
  // The target may itself be waiting in a `Send`, where it sleeps on this signal and not in its
  // server.
  sendChanged.notify_all();
  while (!send.ready)  // what others send to this thread meanwhile is served, so that crossing sends both end
    if (!current || !current->serveOneSend(lock)) sendChanged.wait(lock);
}

bool TalkThread::serveOneSend(std::unique_lock<std::mutex>& lock) {
  if (sends_.empty()) return false;
  PendingSend& send = *sends_.front();
  sends_.pop_front();
  lock.unlock();
  attempt([&] { Dispatch(send.message); }, report);
  // `send` lies on the sender's stack, which may be gone once the lock is released after `ready`
  // is set. Nothing may touch it later.
  lock.lock();
  send.ready = true;
  sendChanged.notify_all();
  return true;
}

void TalkThread::releaseSends(const MessageHandler* handler, int id) {
  std::erase_if(sends_, [&](PendingSend* send) {
    if (!matches(send->message, handler, id)) return false;
    send->ready = true;
    return true;
  });
  sendChanged.notify_all();
}

}  // namespace carrom
