/*
 * Puts a sheet on a canvas of its own and ends it in one of two ways: close() is silent, while
 * dismiss() also tells the opener.
 */
#include "platform/DeviceSheet.h"

#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widget.h"

namespace carrom {

DeviceSheet& DeviceSheet::open(std::string name, std::function<void()> dismissed) {
  constexpr int kAboveTheGame = 1000;
  engine::Object& canvas = engine::Canvas::create(std::move(name), kAboveTheGame);
  canvas.surviveSceneLoads();
  canvas.add<engine::InputMask>();
  return canvas.add<DeviceSheet>(std::move(dismissed));
}

bool DeviceSheet::dismissTopmost() {
  const auto all = engine::findAll<DeviceSheet>();
  if (!all.empty()) all.back()->dismiss();
  return !all.empty();
}

void DeviceSheet::dismiss() {
  // Taken out first, as close() destroys its owner; a second dismiss() then tells nobody.
  const auto tell = std::exchange(dismissed_, {});
  close();
  if (tell) tell();
}

}  // namespace carrom
