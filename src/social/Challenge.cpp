/*
 * Sets up a match against a chosen friend and asks the core for a private table. The friend and
 * the mode are left in the shared OutGameParent, from which the table request reads them, so
 * setUpChallenge has to come first.
 */
#include "social/Challenge.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/DialogSteps.h"
#include "ui/ImageCache.h"

namespace carrom {

void setUpChallenge(const Friend& player, std::string_view word, FriendType type) {
  OutGameParent& match = *OutGameParent::m_OutGameParent;
  match.OppName = player.FriendName();
  match.OppLevel = std::to_string(player.Level());
  match.IsChallengeFriend = true;
  match.FriendType_ = type;
  match.IsFreeStyle = word == "freestyle";
  match.gameMode = word;
  // Emptied before the friend's id goes in, so that nothing of an earlier table remains.
  match.TableData_ = {};
  match.TableData_.friendId_ = player.FriendJid->Str();
  core().opponentPicTex2D = ImageCache::textureOf(player.AvatarImage.own());
}

void challenge(const Friend& player, std::string_view word, FriendType type) {
  setUpChallenge(player, word, type);
  navigator().SwitchToBetScreen();
}

void requestPrivateTable(std::int64_t bet) {
  const OutGameParent& match = *OutGameParent::m_OutGameParent;
  TableData table;
  table.friendId_ = match.TableData_.friendId_;
  core().CreateCarromTable(table, match.IsFreeStyle, bet, match.gameMode);
  GameManager::isFreestyle = match.IsFreeStyle;
}

void createPrivateTable(std::int64_t bet, std::string& cameFor) {
  // Checked before anything changes, so a player short of chips leaves cameFor as it was and
  // requests no table.
  if (!hasChipsToPlay()) return navigator().getDialogManagerScript->showRunOutOfChips();
  cameFor = "Invite_button";
  requestPrivateTable(bet);
  navigator().setMatchMakingForPrivateTable(OutGameParent::m_OutGameParent->TableData_.friendId_);
}

}  // namespace carrom
