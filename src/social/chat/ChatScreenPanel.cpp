/*
 * Lists what was said in a match beside the phrases that can be sent. Opening the panel empties
 * the draft, builds the phrase rows and adds the messages that came since the last time; closing
 * it destroys the phrases, while the bubbles stay until clearMessages. A tapped phrase goes from
 * PdmScript through OnPdmClicked to OnSendButtonClciked, which hands it to the HUD and the
 * opponent and closes the chat. The HUD owns the records and the count that gives the next bubble
 * its slot; `listed_` is how far into those records the panel has read.
 */
#include "social/chat/ChatScreenPanel.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "match/CarromGame.h"
#include "records/AppSettings.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "social/chat/Lines.h"

namespace carrom {
namespace {

// A row's pivot stands at kFirst less the pitches before it: the third message is at -60 - 2 * 90
// = -240.
constexpr float kFirst = -60, kPhrasePitch = 65, kMessagePitch = 90;
constexpr std::size_t kLongestLine = 128;  // characters

MultiPLayerIngameUIGovernor& hud() { return *MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor; }

}  // namespace

void PdmScript::mark(bool pressed) {
  selectedImage->get<Picture>()->setEnabled(pressed);
  object().child("Label")->get<Text>()->colour = pressed ? rgb(0) : kWhite;
}

// The label is the only place where the row keeps its phrase, so what it shows is exactly what is
// sent.
void PdmScript::TellParent() {
  object().getAbove<ChatScreenPanel>()->OnPdmClicked(object().child("Label")->get<Text>()->text);
}

void ChatScreenPanel::onEnable() {
  if (!MainApp::m_mainApp) return;
  hud().ResetChatButtonTextGameObj(false);
  OnChatBlockSuccess();
  InPutField->text = Message_ = "";
  SendButton->setActive(false);
  InstantiateListElements();
  if (NeedToUpdateChat()) listNewMessages();
}

void ChatScreenPanel::onDisable() {
  DestroyEle();
  InPutField->text = Message_ = "";
  // hud() dereferences the pointer unchecked, so it is tested here in case the HUD is gone before
  // the panel.
  if (MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor) hud().SetChatButton();
}

void ChatScreenPanel::InstantiateListElements() {
  toTop();
  float above = 0;
  for (const auto& phrase : core().PdmList) {
    addRow(kFirst - above,
           [&](Object& row) { row.child("Label")->get<Text>()->text = phrase->PdmMessage(); });
    above += kPhrasePitch;
  }
  setHeight(above);
}

bool ChatScreenPanel::NeedToUpdateChat() const { return hud().GetChatList().size() > listed_; }

// `listed_` also moves past table messages, which get no bubble; otherwise NeedToUpdateChat would
// stay true. Of three new records with a table message in the middle, two become bubbles and
// `listed_` grows by 3.
void ChatScreenPanel::listNewMessages() {
  for (const auto& all = hud().GetChatList(); listed_ < all.size(); ++listed_)
    if (const GameMessageStruct& line = all[listed_]; line.m_type != GameMessageType::TABLE_INFO_MSG)
      FillChatMessages(line.m_message, line.m_type == GameMessageType::SENT_MSG);
}

void ChatScreenPanel::FillChatMessages(const std::string& message, bool IsMine) {
  const int count = hud().ReturnChatMessageCount();
  const float above = kMessagePitch * static_cast<float>(count);
  Object::build(std::to_string(count), PanelForDisplayMessages, [&](Object& row) {
    MessageGameObj(row);
    row.rect()->anchoredPosition = {0, kFirst - above};
    Object& bubble = *row.child(IsMine ? "Mine" : "Theirs");
    bubble.child("Text")->get<Text>()->text = shorten(message, kLongestLine, "...");
    // The text is set before this, because the bubble measures it when it is enabled. The other
    // bubble of the row stays hidden.
    bubble.setActive(true);
  });
  hud().SetChatMessageCount(count + 1);
  whenEmpty->setActive(false);

  // The newest one is seen, without the empty slot below it.
  PanelForDisplayMessages->rect()->sizeDelta.y = above + 2 * kMessagePitch;
  ScrollRecForDisplayMeessages->setFactor({0, 0});
  // The content is drawn smaller, so a slot takes 90 times its scale in the view: 50.4 at a scale
  // of 0.56.
  ScrollRecForDisplayMeessages->scroll({0, -kMessagePitch * PanelForDisplayMessages->localScale().y});
}

void ChatScreenPanel::clearMessages() {
  for (Object* row : PanelForDisplayMessages->children()) row->destroy();
  PanelForDisplayMessages->rect()->sizeDelta.y = PanelForDisplayMessages->rect()->anchoredPosition.y = 0;
  whenEmpty->setActive(true);
  listed_ = 0;
}

void ChatScreenPanel::OnPdmClicked(const std::string& Message) {
  // With the chat switched off a tap does nothing, and the panel stays open.
  if (!AppSettings::Instance().isChatON) return;
  Message_ = Message;
  OnSendButtonClciked();
}

void ChatScreenPanel::OnSendButtonClciked() {
  if (CarromGame::getInstance() && !Message_.empty()) {
    hud().createChatMessage(Message_);
    // Only a text that had an opponent to go to is kept as the user's line. The chat is closed
    // below in either case, even when there was nothing to send.
    if (sendToOpponent(Message_)) hud().keepChat(ownLine(Message_));
  }
  Message_.clear();
  hud().OnCrossChatClicked();
}

// The user's own player sets `mine` and the others set `theirs`; both together give BOTH. Without
// a match the earlier answer stands.
void ChatScreenPanel::OnChatBlockSuccess() {
  const CarromGame* game = CarromGame::getInstance();
  if (!game) return;
  bool mine = false, theirs = false;
  for (const auto& [seat, player] : game->activePlayers)
    (core().isCurrentUser(player->contact->FriendJid()) ? mine : theirs) |= player->isChatBlock;
  using enum ChatBlockBy;
  ChatBlockedBy_ = mine && theirs ? BOTH : mine ? ME : theirs ? OPPONENT : NONE;
}

Sequence ChatScreenPanel::test(Ref<Object> item) {
  co_await frameEnd();
  const int count = hud().ReturnChatMessageCount();
  Rect &row = *item->rect(), &all = *PanelForDisplayMessages->rect();
  const float both = row.size().y + all.size().y;
  item->setLocalScale(1);
  row.anchoredPosition = {0, both + 30 * static_cast<float>(count)};
  row.sizeDelta.x = 0;
  item->setActive(true);
  hud().SetChatMessageCount(count + 1);
  all.sizeDelta.y = both;
}

}  // namespace carrom
