/*
 * Writes one player's details into the labels of a card: from the account when the card is for the
 * player of this device, from the seat at the table when it is for the opponent. The results of
 * past matches come from the seat in both cases.
 */
#include "scene/legacy/profileScript.h"

#include "app/MainApp.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "match/CarromGame.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"

namespace carrom {

void profileScript::Initialize() {
  MainApp& core = *MainApp::m_mainApp;
  const CarromGame* game = CarromGame::getInstance();
  const auto seated = !game ? nullptr : isGamePlaying ? game->opponent() : game->myPlayer();
  const auto write = [](const Ref<Object>& label, const std::string& text) {
    label->get<Text>()->text = text.empty() ? "–" : text;
  };
  const auto show = [&](const Friend& player, const std::string& level, std::int64_t chips) {
    write(profileName, player.FriendName);
    write(profileLevel, level);
    write(profileChips, NumberFormatter::FormatLongNumber(chips));
    write(profileXP, NumberFormatter::FormatNumber(player.Xp));
    profilePic->get<Picture>()->texture = isGamePlaying ? opponentFace() : myFace();
  };
  // With no user, or with no opponent seated, the name, level, chips and picture stay as they
  // were; only the results below are written.
  if (!isGamePlaying && core.CurrentUser) {
    show(*core.CurrentUser, std::to_string(core.CurrentUser->Level()), core.CurrentUser->Money);
  } else if (isGamePlaying && seated) {
    show(*seated->contact, seated->getPlayerLevel(), seated->totalChips);
    if (!core.opponentPicTex2D) core.SetOppImage();
  }
  write(gamesWon, seated ? seated->gamewon : "");
  write(gamesLost, seated ? seated->gameloss : "");
  write(winStreak, seated ? seated->winstreak : "");
  write(queensCovered, seated ? seated->queenpot : "");
}

}  // namespace carrom
