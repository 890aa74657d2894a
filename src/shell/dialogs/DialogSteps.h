#pragma once

#include <string>

#include "records/ServiceRecords.h"
#include "shell/dialogs/DialogView.h"

// What dialogs and bars ask of the rest of the game, and do to it.
namespace carrom {

class InvitationReceived;
struct Friend;

Ref<InvitationReceived> notifier();  // none until the shell has taken it
void playDialogSound();
void hideAll(const std::vector<Ref<Object>>& screens);  // those that still exist

// --- Invitations

Handle<GameInvitationData> oldestInvitation();                    // or none
Handle<Friend> senderOf(const GameInvitationData& invitation);    // a friend, somebody nearby, or none
Handle<engine::Texture> pictureOf(const Handle<Friend>& player);  // none without one of their own
Handle<engine::Texture> inviterFace(const GameInvitationData& invitation);  // without a picture one of nobody
// Where the sender is known, but has none. Outside a match they are the opponent to come.
void askForPicture(const GameInvitationData& invitation);
Challenger challengerOf(const GameInvitationData& invitation);
bool hasChipsToPlay();

// Tells the service, and takes the invitation off the core's list. With a yes the next match has its rules;
// one that runs keeps its own until the new table has come, which the service may still refuse.
void replyTo(const Handle<GameInvitationData>& invitation, bool accept);

// --- Rules

// Those of the level or the tourney, else those of all matches, opened at the one that is being played.
void showRulesOfScreen(DialogView& view, DialogContent content);

// --- What a dialog has hidden or stopped

void showSettingsAgain();
void hideLevelResult();
void continueLevelAfterRules();

// --- Leaving

void LogAnalyticsEventOnPauseMenu(const std::string& nextStep);
void reportEndOfSession();
bool leaveControlledTable();  // gives up the seat; false without a table and its controller
void endPlaying();

void openLink(const std::string& url, AdminMsgData::EurlType type);  // only a web page, or one of a store

}  // namespace carrom
