#include "records/TimeHelper.h"

#include "base/Text.h"

namespace carrom {

TimeHelper& TimeHelper::getInstance() {
  static TimeHelper helper;
  return helper;
}

void TimeHelper::InitTimers() {
  Timerdata.assign(static_cast<std::size_t>(TimerType::OnePlayerCampaignGameLength) + 1, {});
}

void TimeHelper::startTimer(TimerType type) {
  if (!Timerdata.empty()) Timerdata.at(static_cast<std::size_t>(type)) = {0, true};
}

std::string TimeHelper::stopTimer(TimerType type) {
  if (Timerdata.empty()) return "0";
  auto& timer = Timerdata.at(static_cast<std::size_t>(type));
  timer.isEnable = false;
  return writeDecimal(timer.dt);
}

void TimeHelper::Update(float frameTime) {
  for (auto& timer : Timerdata)
    if (timer.isEnable) timer.dt += frameTime;
}

}  // namespace carrom
