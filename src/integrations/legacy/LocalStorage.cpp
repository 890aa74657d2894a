/*
 * Runs two queues for the notifier: steps that other threads want done on the main thread, and
 * writes to the preferences. A frame first takes the waiting steps, then performs one write, so a
 * write queued by a step can go out in the same frame.
 */
#include "integrations/legacy/LocalStorage.h"

#include <thread>
#include <utility>
#include <vector>

namespace carrom::ZelvoInstallNotifier {
namespace {

using Steps = std::vector<std::function<void()>>;

// Apart from the instance, which other threads can neither find nor make.
const std::thread::id kMainThread = std::this_thread::get_id();
std::mutex stepsLock;
Steps waitingSteps;

Steps takeSteps() {
  // The lock covers only the exchange; the steps then run without it, and other threads can add
  // new ones meanwhile.
  const std::lock_guard lock(stepsLock);
  return std::exchange(waitingSteps, {});
}

}  // namespace

void LocalStorage::onMainThread(std::function<void()> step) {
  if (std::this_thread::get_id() == kMainThread) return step();
  const std::lock_guard lock(stepsLock);
  waitingSteps.push_back(std::move(step));
}

void LocalStorage::onCreate() {
  object().name = GAME_OBJECT_NAME;
  object().surviveSceneLoads();
}

void LocalStorage::onFrame() {
  for (const auto& step : takeSteps()) engine::Engine::guard(*this, "a step", step);
  writeNext();
}

void LocalStorage::onDestroy() {
  // Steps still waiting are dropped unrun, but queued writes are all stored.
  takeSteps();
  writeAll();
}

void LocalStorage::RunOnMainThread(Event_Type type, Any value) {
  const std::lock_guard lock(queueLock_);
  eventQueue_.push_back({type, std::move(value)});
}

bool LocalStorage::writeNext() {
  // The order must follow Event_Type, whose value is the index: SERVER_NOTIFIED is 1 and picks the
  // second key.
  static constexpr const char* kKeys[] = {INSTALL_REFFERS_KEY, SERVER_NOTIFIED_KEY, USER_NOTIFIED_KEY};
  std::unique_lock lock(queueLock_);
  if (eventQueue_.empty()) return false;
  const ProcessEvent event = std::move(eventQueue_.front());
  eventQueue_.pop_front();
  // Released before the store is touched, so callers can queue meanwhile.
  lock.unlock();
  if (const auto type = static_cast<std::size_t>(event.Type); type < std::size(kKeys))
    AddOrUpdateValue(kKeys[type], event.Value);
  return true;
}

void LocalStorage::writeAll() {
  while (writeNext()) {
  }
}

bool LocalStorage::AddOrUpdateValue(const std::string& Key, const Any& value) {
  engine::Preferences& store = engine::preferences();
  if (const auto* number = std::get_if<int>(&value)) store.setInt(Key, *number);
  if (const auto* number = std::get_if<float>(&value)) store.setFloat(Key, *number);
  if (const auto* text = std::get_if<std::string>(&value)) store.setText(Key, *text);
  if (const auto* flag = std::get_if<bool>(&value)) store.setInt(Key, *flag ? 1 : 0);
  return true;
}

}  // namespace carrom::ZelvoInstallNotifier
