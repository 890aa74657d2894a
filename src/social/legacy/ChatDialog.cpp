/*
 * Shows a table or private conversation as bubbles, sends what is typed and keeps a list of ready
 * phrases beside it. An initChatView sets the flags for the kind of chat and hands address, name
 * and lines to showView, which replaces the bubbles. addChat places a line under previousChatText,
 * so lines have to come in their order. Those put aside by addToList are drawn a second after the
 * dialog is enabled. The coroutines for opening, closing and the phrase panel heed each other
 * through isOpening and the usable flag of QuickChatButton.
 */
#include "social/legacy/ChatDialog.h"

#include <algorithm>
#include <cmath>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "match/CarromGame.h"
#include "records/AppData.h"
#include "social/chat/Lines.h"
#include "social/legacy/Phrases.h"
#include "ui/CachePath.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

constexpr float kBubbleWidth = 360, kBubbleAside = 85, kPhraseGap = 16;

Text& labelOf(const Object& object) { return *object.child("Label")->get<Text>(); }
ScrollView& viewOf(const Ref<Object>& holder) { return *holder->getAbove<ScrollView>(); }
float heightOf(const Object& object) { return object.rect()->size().y; }
// The edges of the rect count from the object's own position, so adding that gives them in the
// parent's coordinates, where bubbles and phrases are stacked.
float topOf(const Object& object) { return object.localPosition().y + object.rect()->max().y; }
float bottomOf(const Object& object) { return object.localPosition().y + object.rect()->min().y; }

// Without a running game nothing is drawn either.
bool drawsChat() { return CarromGame::getInstance() && !CarromGame::getInstance()->isOpponentChatBlocked; }
std::string ownAddress() { return core().CurrentUser->FriendJid->Str(); }

std::string inCapitals(std::string text) {
  // Only the letters a to z are changed, so the bytes of other UTF-8 characters stay whole.
  for (char& letter : text)
    if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
  return text;
}

}  // namespace

void ChatDialog::Initialize() {
  NonAddedChatList.clear();
  loadAllPDMs();
  newPdmText->object().rect()->anchoredPosition.y += 100;
  isStartCalled = true;
  handleInitialState();
  start(startInitChatView());
}

Sequence ChatDialog::startInitChatView() {
  co_await seconds(1);
  // Set before the view is filled, because showView calls handleInitialState, which unlocks the
  // field by this flag.
  isPlayerSitting = true;
  initChatView(core().CurrentUser->FriendJid());
}

void ChatDialog::onEnable() {
  if (!isStartCalled) return;
  viewOf(chatHolder).toStart();
  if (!isPlayerSitting) start(startInitChatView());  // it was hidden within its first second
  start(addNewMessage());
}

// Hiding can cut a coroutine short before it restores these two. closePressed waits for both, so
// left as they were they would keep the dialog from closing.
void ChatDialog::onDisable() {
  isOpening = false;
  QuickChatButton->usable = true;
}

void ChatDialog::onFrame() {
  // The label names what a tap will do, the opposite of the present state.
  if (const CarromGame* game = CarromGame::getInstance())
    labelOf(ChatBlockButton->object()).text = game->isOpponentChatBlocked ? "UnBlock" : "Block";
}

// --- Views

void ChatDialog::initChatView(const carrom::Jid& data) {
  IsPrivateChat = IsChatWithGuest = false;
  const CarromGame* game = CarromGame::getInstance();
  showView(data, "EVERYONE ON TABLE", game ? game->tableChatVector : std::vector<GameMessageStruct>());
}

void ChatDialog::initChatView(const Friend& player) {
  IsPrivateChat = true;
  IsChatWithGuest = false;
  const std::string address = player.FriendJid->BareJid().Str();
  core().updateChatInDataBase(address);
  showView(player.FriendJid, player.FriendName, core().getAllChatMessages(address));
}

void ChatDialog::initChatView(const Handle<CarromPlayer>& player) {
  IsPrivateChat = IsChatWithGuest = true;
  opponentPlayer = player;
  showView(player->contact->FriendJid, player->contact->FriendName, player->privateChatVector);
}

// The caller has to set IsPrivateChat beforehand, as it picks the loader at the end. The old
// bubbles go first, since the loaders only add.
void ChatDialog::showView(const carrom::Jid& with, const std::string& name,
                          std::vector<GameMessageStruct> messages) {
  handleInitialState();
  Jid = with;
  messages_ = std::move(messages);
  start(fixPlayerName(name));
  removeBubbles();
  IsPrivateChat ? loadAllPrivateChat() : loadAllTableChat();
}

void ChatDialog::handleInitialState() {
  inputField->emptyLabel->text = isPlayerSitting ? "Type your message here ..." : "Sit on the table to chat";
  inputField->usable = sendButton->usable = isPlayerSitting;
}

Sequence ChatDialog::fixPlayerName(std::string playerName) {
  labelOf(LeftHeader->object()).text = "CHAT WITH " + inCapitals(playerName);
  // The header gets the panel's width before the title is measured at the end of the frame;
  // fitHeader then cuts it to the text, so 183.6 becomes 223.
  LeftHeader->object().rect()->sizeDelta.x = LeftBG->object().rect()->size().x;
  co_await frameEnd();
  fitHeader();
}

void ChatDialog::fitHeader() {
  LeftHeader->object().rect()->sizeDelta.x = std::floor(labelOf(LeftHeader->object()).printedSize().x) + 40;
}

void ChatDialog::loadAllTableChat() {
  viewOf(chatHolder).toStart();
  for (const GameMessageStruct& line : messages_) addChat(line.m_message, line.m_sender);
}

// --- Bubbles

void ChatDialog::addChat(const std::string& msg, const std::string& jid) {
  if (!drawsChat()) return;
  const bool mine = jid == ownAddress();
  Object& bubble = instantiate(mine ? "ChatText" : "ChatTextOther", chatHolder);
  labelOf(bubble).text = msg;
  const auto face = ImageCache::textureOf(GetAvatarImage(jid));
  if (face) bubble.child("Picture")->get<Picture>()->texture = face;
  placeBubble(bubble, mine);
  previousChatText = bubble;
  viewOf(chatHolder).content->rect()->sizeDelta.y = 10 - bottomOf(bubble);
  // Each line starts the wait anew, so a burst of them moves the view once, a second after the
  // last.
  stopSequences("reposition");
  start(RepositionAllChats(), "reposition");
}

// Own bubbles stand on the right, others on the left, 5 apart on the same side and 10 where the
// side changes. With a previous bottom of -200, an own line after another's begins at -210, and a
// text 60 high makes it 70 high; 56 is the least. The width is set before the text is measured.
void ChatDialog::placeBubble(Object& bubble, bool mine) {
  const vec2 corner = mine ? kTopRight : kTopLeft;
  Rect& rect = *bubble.rect();
  rect.place(corner, {kBubbleWidth, 0}, {mine ? -kBubbleAside : kBubbleAside, 0});
  const float text = labelOf(bubble).printedSize().y;
  float top = tempChat->localPosition().y, height = std::max(mine ? 56.f : 73.f, text + 15);
  if (previousChatText) {
    // The side of the previous bubble is read from its name, so the names given to instantiate in
    // addChat matter here.
    const bool sameSide = (previousChatText->name.find("Other") == std::string::npos) == mine;
    top = bottomOf(*previousChatText) - (sameSide ? 5 : 10);
    height = std::max(mine ? 56.f : sameSide ? 78.f : 73.f, text + 10);
  }
  rect.sizeDelta.y = height;
  rect.anchoredPosition.y = top;
}

PictureBytes ChatDialog::GetAvatarImage(const std::string& jid) {
  const auto file = cachePath(carrom::Jid(jid).Node(), ".png", AppData::AVATAR_DIRECTORY());
  const auto bytes = file ? readFile(*file) : std::nullopt;
  // No path, an unreadable file and an empty one all lead to the default picture.
  return bytes && !bytes->empty() ? make<const std::string>(*bytes) : Friend::DEFAULT_IMAGE_MALE();
}

Sequence ChatDialog::RepositionAllChats() {
  co_await seconds(1);
  viewOf(chatHolder).toStart();
}

void ChatDialog::addToList(const GameMessageStruct& messageStruct) {
  // Lines that arrive while the chat is blocked are dropped, not kept for later.
  if (drawsChat()) NonAddedChatList.push_back(messageStruct);
}

Sequence ChatDialog::addNewMessage() {
  co_await seconds(1);
  // The list is emptied before drawing, so no line is drawn twice.
  for (const auto& line : std::exchange(NonAddedChatList, {})) addChat(line.m_message, line.m_sender);
}

void ChatDialog::removeBubbles() {
  for (Object* child : chatHolder->children())
    if (child->name != "FirstAnchor") child->destroy();
  viewOf(chatHolder).content->rect()->sizeDelta.y = 0;
}

void ChatDialog::DestroyAllChats() {
  removeBubbles();
  NonAddedChatList.clear();
  inputField->emptyLabel->text.clear();
}

// --- Sending

void ChatDialog::sendMessage() {
  const CarromGame* game = CarromGame::getInstance();
  if (!game) return;
  // One blocked seat is enough to refuse. The text stays in the field, as it is cleared only after
  // sending.
  if (std::ranges::any_of(game->activePlayers, [](const auto& seat) { return seat.second->isChatBlock; }))
    return showDefaultDialog("Chat Block", game->chatBlockMsg);
  const std::string text(trim(inputField->value()));
  if (text.empty()) return;
  sendMessageWithString(text);
  inputField->setValue("");
}

void ChatDialog::sendMessageWithString(const std::string& messgage) {
  addChat(messgage, ownAddress());
  // The bubble is drawn in any case, but the line enters the table's history only if
  // sendToOpponent reports success.
  if (CarromGame* game = CarromGame::getInstance(); game && sendToOpponent(messgage))
    game->addMessageToTableChatVector(ownLine(messgage));
}

void ChatDialog::onBlockChatPressed() {
  // Only the request is sent here; the button's label changes when the game's own flag does.
  if (const CarromGame* game = CarromGame::getInstance())
    core().TellServerToBlockChat(game->isOpponentChatBlocked ? "false" : "true");
}

// --- Phrases

void ChatDialog::loadAllPDMs() {
  for (const std::string& phrase : ownPhrases()) createPDMorig(phrase, true);
  for (const auto& phrase : core().PdmList) createPDMorig(phrase->PdmMessage, false);
  fitPhrases();
  start(resetPdmPosition());
}

Sequence ChatDialog::resetPdmPosition() {
  co_await seconds(1);
  viewOf(PDMHolder).toStart();
}

Object& ChatDialog::addPhrase(const std::string& text) {
  Object& control = instantiate("ChatPDM", PDMHolder);
  labelOf(control).text = text;
  control.rect()->sizeDelta.y = std::max(50.f, labelOf(control).printedSize().y + 15);
  return control;
}

// The first phrase stays at the holder's origin, and the holder is lowered by half its height
// instead. With heights of 50 and 70 the holder goes to -25 and the second phrase to -25 - 16 - 35
// = -76.
void ChatDialog::createPDMorig(const std::string& message, bool deletable) {
  Object& control = addPhrase(message);
  control.get<PDMHandler>()->setDeleteButtonActive(deletable);
  if (previousPDM_GO)
    control.rect()->anchoredPosition.y = bottomOf(*previousPDM_GO) - kPhraseGap - heightOf(control) / 2;
  else
    PDMHolder->rect()->anchoredPosition.y = -heightOf(control) / 2;
  previousPDM_GO = control;
}

void ChatDialog::onAddPDMClicked() {
  const std::string text = std::exchange(newPdmText->text, "");
  addPdmButton->setValue("");
  if (!text.empty()) createNewPDM(text);
}

void ChatDialog::createNewPDM(const std::string& text) {
  addOwnPhrase(text);
  Object& control = addPhrase(text);
  // Lowering the holder makes room above the older phrases. For a height of 50 it drops by 66,
  // from -25 to -91, and the new phrase, placed at 25 + 16 + 25 = 66, lands at -25, where the
  // first one was.
  PDMHolder->setLocalPosition(PDMHolderInitalPosition - vec3(0, kPhraseGap + heightOf(control), 0));
  const Object& top = firstPDM ? *firstPDM : *PDMHolder->child(0);
  control.rect()->anchoredPosition.y = topOf(top) + kPhraseGap + heightOf(control) / 2;
  firstPDM = control;
  fitPhrases();
}

void ChatDialog::fitPhrases() {
  // Kept as the base from which createNewPDM lowers the holder next time.
  PDMHolderInitalPosition = PDMHolder->localPosition();
  float lowest = 0;
  for (const Object* control : PDMHolder->children()) lowest = std::min(lowest, bottomOf(*control));
  // With the holder at -25 and the lowest edge at -111 this gives 136, which is 50 + 16 + 70 for
  // two phrases.
  viewOf(PDMHolder).content->rect()->sizeDelta.y = -PDMHolderInitalPosition.y - lowest;
  viewOf(PDMHolder).toStart();
}

Sequence ChatDialog::OnQuickChat() {
  QuickChatButton->usable = false;
  Object& phrases = RightBG->object();
  TweenPosition& slide = *phrases.get<TweenPosition>();
  // The object stays active once shown, so from then on the enabled background tells whether the
  // panel is out. The first call sets the slide from one width further left to its place; later
  // ones swap the ends and so run the other way.
  const bool comes = !phrases.activeSelf() || !RightBG->enabled();
  if (phrases.activeSelf()) {
    std::swap(slide.from, slide.to);
  } else {
    slide.to = phrases.localPosition();
    slide.from = slide.to - vec3(phrases.rect()->size().x, 0, 0);
    phrases.setActive(true);
    viewOf(PDMHolder).toStart();
  }
  // Enabled for the slide in either direction, so the background is still seen while the panel
  // leaves.
  RightBG->setEnabled(true);
  slide.restart();
  co_await finished(slide);
  RightBG->setEnabled(comes);
  QuickChatButton->usable = true;
  co_await nextFrame();
  PDMHolderInitalPosition = PDMHolder->localPosition();
}

// --- Opening and closing

Sequence ChatDialog::onBGTweenFinished_() {
  QuickChatButton->object().get<Picture>()->setAlpha(0);
  QuickChatButton->object().setActive(true);
  co_await frameEnd();
  inputField->object().setActive(true);
  OnQuickJoinPressed();
  fitHeader();
  co_await frameEnd();
  // Comes last, so the header is made opaque only after it has its final width.
  LeftHeader->setAlpha(1);
}

Sequence ChatDialog::animateTranparentBG() {
  isOpen = isOpening = true;
  stopSequences("leaving");
  co_await frameEnd();
  CloseButton->setActive(true);
  co_await seconds(1);
  isOpening = false;
}

Sequence ChatDialog::animateTranparentBGReverse() {
  CloseButton->setActive(false);
  co_await seconds(1);
}

Sequence ChatDialog::showInitTranslation() {
  // Invisible for one frame, in which the left panel is laid out.
  object().get<Group>()->setAlpha(0);
  LeftBG->object().setActive(true);
  co_await frameEnd();
  object().get<Group>()->setAlpha(1);
}

Sequence ChatDialog::setFirstChatPosition(Ref<Object> bubble) {
  co_await seconds(1);
  bubble->setLocalPosition(tempChat->localPosition());
}

// Waits until neither the opening nor a slide of the phrase panel is running, then moves the
// dialog left by the width of both panels.
Sequence ChatDialog::closePressed() {
  while (isOpening || !QuickChatButton->usable) co_await nextFrame();
  const float width = LeftBG->object().rect()->size().x + RightBG->object().rect()->size().x;
  tweenTo<TweenPosition>(object(), object().localPosition() - vec3(width, 0, 0), 0.3f);
  start(animateTranparentBGReverse(), "leaving");
}

Sequence ChatDialog::closePressed_() {
  removeBubbles();
  co_await seconds(1);
  object().setActive(false);
}

void ChatDialog::onCloseButtonPressed() {
  isOpen = false;
  object().setActive(false);
}

void ChatDialog::WriteXMLFile() {
  const vec2 screen = Engine::get().screen;
  std::string document = "<settings>\n";
  for (const vec2& corner : {kBottomLeft, kBottomRight, kTopLeft, kTopRight}) {
    const std::string node = fill("<corner x=\"{0}\" y=\"{1}\"/>",
                                  {writeDecimal(corner.x * screen.x), writeDecimal(corner.y * screen.y)});
    logDetail(node);
    document += "  " + node + "\n";
  }
  // The document is put together in full first, so the file is replaced in one go.
  replaceFile(dataDirectory() / "corners.xml", document + "</settings>\n");
}

}  // namespace carrom
