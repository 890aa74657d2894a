/*
 * Fills a level's button from its record and starts that level on a tap. SetData has to come
 * first, as the tap uses the level and mode it keeps. It also writes the mode type back into the
 * level's record.
 */
#include "campaign/levels/ButtonSinglePLayerMode.h"

#include "campaign/levels/Progress.h"
#include "engine/widgets/Text.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"

namespace carrom {

void ButtonSinglePLayerMode::SetData(Handle<SinglePlayerCampaignInfoData> level) {
  Data_ = std::move(level);
  ModeId_ = Data_->mode_id;
  Data_->ModeType = ModeType = GetModeType(ModeId_);
  object().name = modeName->get<Text>()->text = Data_->gameModeName;

  int& current = campaign().CurrentLevel;
  if (current == 0) current = 1;
  // With `current` at 3, level 4 is locked and loses its stars, 2 is open, and 3 gets the mark as
  // long as it has no stars.
  const bool locked = current < Data_->levelNumber;
  if (locked) Data_->starRating = 0;
  object().get<Button>()->usable = !locked;
  for (const auto& part : {LockedGameObj, GreyCoinGameObj, NameLocked}) part->setActive(locked);
  for (const auto& part : {GolderCoinGameObj, Name}) part->setActive(!locked);
  for (const auto& number : {Name, NameLocked})
    number->get<Text>()->text = std::to_string(Data_->levelNumber);
  currentMark->setActive(current == Data_->levelNumber && Data_->starRating == 0);
  for (int stars = 0; const auto& row : {NoStar, OneStar, TwoStar, ThreeStar})
    row->setActive(stars++ == Data_->starRating);
}

void ButtonSinglePLayerMode::ButtonHitted() {
  // A handle of its own, so the level can still be read after the navigation, whatever becomes of
  // the button.
  const auto level = Data_;
  object().get<Button>()->usable = false;
  showLoading();
  tapped();
  navigator().OpenGamePlayOnePLayerCampaign(ModeId_, ModeType, level);
  if (level->levelNumber == 1) Platform::get().analytics->event("Single_Player_Level_1_Clicked ");
}

}  // namespace carrom
