/*
 * Supplies what several lobby screens share: finding the user and the seated players, filling the
 * user's widgets, an event that is sent once, and the wording of the rules. The functions read the
 * running app, shell and game at each call and keep nothing themselves, so a screen has to call
 * updateUserInfo again when the user changes.
 */
#include "shell/lobby/LobbyParts.h"

#include "app/MainApp.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "shell/MainApplication.h"

namespace carrom {

// --- The player

Handle<CurrentUser> shownUser() {
  return MainApplication::mApp ? MainApplication::mApp->m_currentUser : nullptr;
}

Handle<CarromPlayer> seatedPlayer(bool isUser) {
  // A player matches when "is the current user" equals isUser. With false and several opponents,
  // the first in the order of activePlayers is returned. A running game needs MainApp to be there,
  // for it isn't checked.
  if (const CarromGame* game = CarromGame::getInstance())
    for (const auto& [seat, player] : game->activePlayers)
      if (MainApp::m_mainApp->isCurrentUser(player->contact->FriendJid()) == isUser) return player;
  return nullptr;
}

void UserWidgets::updateUserInfo() {
  const auto user = shownUser();
  if (PlayerPic) PlayerPic->texture = myFace();
  if (PlayerName) PlayerName->text = user && !user->FriendName().empty() ? user->FriendName() : "..";
  // Without a user only the picture and the name are renewed; the level, chips and diamonds keep
  // what they showed.
  if (!user) return;
  if (PlayerLevel) PlayerLevel->text = "Lv. " + std::to_string(user->Level());
  // The value is taken as a percentage: 40 fills 0.4 of the bar.
  if (PlayerProgress) PlayerProgress->setFill(static_cast<float>(user->xpNextLevel()) / 100);
  if (PlayerChips) showChips(*PlayerChips, user->Money);
  if (PlayerDiamonds) PlayerDiamonds->text = NumberFormatter::FormatLongNumber(user->gems());
}

void tellOnce(const std::string& preference, const std::string& event) {
  if (AppSettings::GetValueOrDefault<int>(preference, 0) != 0) return;
  Platform::get().analytics->event(event);
  AppSettings::AddOrUpdateValue<int>(preference, 1);
}

Button& playerCard(Object& parent, const Place& place, UserWidgets& player, bool withLevel) {
  Object& card = panel(parent, "Player", place, Picture::kRoundEnds);
  card.get<Entrance>()->duration = 0;
  // Sizes follow the card's height: on one of 52 the picture is 42 wide and the texts begin at 56.
  const float height = card.rect()->size().y, left = height + 4;
  player.PlayerPic = avatar(card, "Picture", at(kLeft, vec2(height - 10), {5, 0}));
  player.PlayerName =
      label(card, "Name", filling(left, withLevel ? height * 0.44f : 4, 18, 4), "..", kNameType, kLeft);
  player.PlayerName->marked = false;
  if (!withLevel) return card.add<Button>();
  player.PlayerLevel = label(card, "Level", at(kBottomLeft, {44, 18}, {left, 7}), "", kSmallType, kLeft);
  // The bar is 7 high whatever the card's height, from 12.5 to 19.5 above the bottom. Its middle,
  // 16, is also that of the level's text, which is 18 high and starts at 7.
  player.PlayerProgress = progress(card, "Progress", filling(left + 46, 12.5f, 20, height - 19.5f));
  return card.add<Button>();
}

// byColour is asked first, here and in goalOf, so a target has no effect on the wording of such
// rules.
std::string titleOf(const RuleSet& rules) {
  if (rules.byColour) return "Black and white";
  return rules.target > 0 ? "Free style" : "Pot the queen";
}

std::string goalOf(const RuleSet& rules) {
  if (rules.byColour) return "Be the first to pocket all nine pieces of your colour";
  if (rules.target == 0) return "Pocket the queen and cover her with another piece";
  return "Every piece scores. The first with " + std::to_string(rules.target) + " points wins";
}

}  // namespace carrom
