/*
 * Makes the record of a line that the user has sent, and sends a text to the current opponent, or
 * reports false and sends nothing when there is none.
 */
#include "social/chat/Lines.h"

#include "app/MainApp.h"
#include "match/CarromPlayer.h"

namespace carrom {

GameMessageStruct ownLine(const std::string& text) {
  GameMessageStruct line;
  line.m_sender = core().CurrentUser->FriendJid->Str();
  line.m_playerName = core().CurrentUser->FriendName();
  line.m_type = GameMessageType::SENT_MSG;
  line.m_message = text;
  return line;
}

bool sendToOpponent(const std::string& text) {
  const auto opponent = core().opponentPlayer;
  if (opponent) core().SendMessage(opponent->contact->FriendJid, text);
  return static_cast<bool>(opponent);
}

}  // namespace carrom
