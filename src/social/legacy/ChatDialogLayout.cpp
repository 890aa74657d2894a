/*
 * Builds the window of the chat dialog from two halves, the conversation and the phrases, and ties
 * their controls to one ChatDialog. buildChatDialog first registers the templates for bubbles and
 * phrases, then makes the window and adds the ChatDialog before either half, because both halves
 * store their widgets in it and bind their taps to it. A fade of the left half starts last, and
 * its end calls onBGTweenFinished.
 */
#include "shell/navigation/Tap.h"
#include "social/legacy/ChatDialog.h"
#include "social/legacy/Phrases.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

// The dialog is drawn smaller than it counts.
constexpr float kScale = 0.75f, kChatWidth = 530, kPhrasesWidth = 270, kLine = 58, kEdge = 12;
constexpr Type kWords{19};

// Its height follows from its text, which therefore never shrinks.
void addWords(Object& parent, float right) {
  Text& text = paragraph(parent, "Label", filling(14, 0, right, 0), "", kWords, kLeft);
  text.smallest = 0;
  text.marked = false;
}

void buildBubble(Object& bubble, bool mine) {
  bubble.add<Picture>(mine ? kTealBelow : rgb(0x33495a), 16.f);
  addWords(bubble, 14);
  // The picture hangs outside the bubble: 56 wide and moved out by 70, it leaves a gap of 14, so
  // whoever places a bubble must keep 70 free on that side.
  avatar(bubble, "Picture", at(mine ? kTopRight : kTopLeft, vec2(56), {mine ? 70 : -70, 0}));
}

void buildPhrase(Object& control) {
  control.add<Picture>(kWell, 16.f);
  acrossTop(50, 0, 10)(*control.rect());
  control.rect()->pivot = kCentre;
  // The delete button covers 4 to 48 units from the right edge, so words that stop 54 before it
  // keep a gap of 6.
  addWords(control, 54);
  auto& handler = control.add<PDMHandler>();
  tap(control.add<Button>(), handler, &PDMHandler::onPDMPressed);
  Button& remove = roundButton(control, "Delete", at(kRight, vec2(44), {-4, 0}), "delete");
  tap(remove, handler, &PDMHandler::onDeletePressed);
  handler.deleteButton = remove.object();
}

Picture& half(Object& parent, const char* name, float left, float width) {
  // The height is read from the parent once, here, so the window must have its place before a half
  // is built.
  Picture& made =
      shape(parent, name, at(kLeft, {width, parent.rect()->size().y}, {left, 0}), faded(kPanel, 1));
  made.solid = true;
  return made;
}

TextInput& addInput(Object& parent, const char* name, const Place& place, const char* hint) {
  TextInput& made = textInput(parent, name, place, hint);
  made.label->size = made.emptyLabel->size = kWords.size;
  return made;
}

void addPhrases(Object& window, ChatDialog& chat) {
  chat.RightBG = half(window, "RightBG", kChatWidth, kPhrasesWidth);
  Object& side = chat.RightBG->object();
  side.add<TweenPosition>();
  // The list ends 82 above the bottom: 58 for the input line, and an edge of 12 below and above
  // it.
  ScrollView& view = list(side, "Phrases", filling(0, kLine + 2 * kEdge, 0, kEdge));
  chat.PDMHolder = group(view.content, "PDMHolder", acrossTop(0, 25));

  Object& line = group(side, "Adding", acrossBottom(kLine, kEdge, 10));
  chat.addPdmButton = addInput(line, "NewPhrase", filling(0, 0, kLine + 6, 0), "A phrase of yours");
  chat.newPdmText = chat.addPdmButton->label;
  chat.newPdmText->object().rect()->anchoredPosition.y -= 100;  // the dialog lifts it when it starts
  tap(roundButton(line, "AddPhrase", at(kRight, vec2(kLine)), "plus"), chat, &ChatDialog::onAddPDMClicked);
  side.setActive(false);
}

void addConversation(Object& window, ChatDialog& chat) {
  chat.LeftBG = half(window, "LeftBG", 0, kChatWidth);
  Object& side = chat.LeftBG->object();
  chat.LeftHeader = shape(side, "LeftHeader", filling(), kWell, 16);
  chat.LeftHeader->object().rect()->place(kTopLeft, {40, kLine}, {0, -kEdge});
  label(chat.LeftHeader->object(), "Label", filling(19, 0, 19, 0), "", {17, Weight::kHeavy, kGold}).marked =
      false;

  Button& close = roundButton(side, "CloseChatDialog", at(kTopRight, vec2(kLine), vec2(-kEdge)), "close");
  tap(close, chat, &ChatDialog::onCloseButtonPressed);
  chat.CloseButton = close.object();
  chat.ChatBlockButton =
      button(side, "Block", at(kTopRight, {104, kLine}, {-kLine - 2 * kEdge, -kEdge}), "Block");
  tap(*chat.ChatBlockButton, chat, &ChatDialog::onBlockChatPressed);

  chat.chatHolder = list(side, "Conversation", filling(0, kLine + 2 * kEdge, 0, kLine + 2 * kEdge)).content;
  chat.tempChat = group(chat.chatHolder, "FirstAnchor", acrossTop(0, 4));

  Object& line = group(side, "Writing", acrossBottom(kLine, kEdge, kEdge));
  // From the right come the phrase button, 0 to 58, and the send button, 64 to 122; the field
  // stops at 128, which leaves 6 between neighbours.
  chat.inputField = addInput(line, "Message", filling(0, 0, 2 * kLine + 12, 0), "");
  on(chat.inputField->submitted, chat, &ChatDialog::sendMessage);
  chat.sendButton = roundButton(line, "SendMessage", at(kRight, vec2(kLine), {-kLine - 6, 0}), "send");
  tap(*chat.sendButton, chat, &ChatDialog::sendMessage);
  chat.QuickChatButton = roundButton(line, "QuickChat", at(kRight, vec2(kLine)), "chat");
  tap(*chat.QuickChatButton, chat, &ChatDialog::OnQuickJoinPressed);

  chat.chatBlockDialogue = panel(side, "BlockNotice", at(kCentre, {320, 150}));
  label(chat.chatBlockDialogue, "Text", acrossTop(60, 8), "The chat is blocked.", kWords);
  tap(button(chat.chatBlockDialogue, "Enable", acrossBottom(kLine, 16, 80), "OK"), chat,
      &ChatDialog::onChatEnablePressed);
  chat.chatBlockDialogue->setActive(false);
}

}  // namespace

ChatDialog& buildChatDialog(Object& parent) {
  // The templates hold no reference to a dialog, so a second call just puts the same builders in
  // their place.
  auto& templates = Engine::get().templates;
  templates["ChatText"] = [](Object& bubble) { buildBubble(bubble, true); };
  templates["ChatTextOther"] = [](Object& bubble) { buildBubble(bubble, false); };
  templates["ChatPDM"] = buildPhrase;
  const auto build = [](Object& window) {
    // The height is divided by the scale that is applied next, so the window is drawn exactly as
    // high as the canvas, and its 800 units of width as 600.
    window.addRect().place(kLeft, {kChatWidth + kPhrasesWidth, Canvas::kHeight / kScale});
    window.setLocalScale(kScale);
    window.add<Group>();
    auto& chat = window.add<ChatDialog>();
    addPhrases(window, chat);
    addConversation(window, chat);
    auto& appearing = chat.LeftBG->object().add<TweenAlpha>();
    appearing.from = 0;
    // The listener is attached before play, so the end of the fade can't be missed.
    on(appearing.finished, chat, &ChatDialog::onBGTweenFinished);
    appearing.play();
    // The lambda keeps a reference to the chat, so the subscription is stored in the chat itself
    // and not where it could outlive it.
    chat.subscriptions += chat.RightBG->object().get<TweenPosition>()->finished.listen(
        [&chat] { chat.QuickChatButton->object().get<Picture>()->setAlpha(kPanel.a); });
  };
  return *Object::build("ChatDialog", parent, build).get<ChatDialog>();
}

}  // namespace carrom
