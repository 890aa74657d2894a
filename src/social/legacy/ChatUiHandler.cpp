/*
 * Shows a message in the bubble of a seat, fits the bubble to the text and hides it again.
 * setChatText picks the bubble, setText switches it on and starts resizeBG, and onFrame watches
 * the time until hideMessage switches it off.
 */
#include "social/legacy/ChatUiHandler.h"

namespace carrom {

constexpr vec2 kLargest{200, 97};

void ChatUIBubble::setText(const std::string& message, bool isPublic, const std::string& id) {
  // Nearly transparent while the text is measured; resizeBG raises the alpha once it can set the
  // size.
  object().get<Picture>()->setAlpha(2 / 255.f);
  object().setActive(true);
  textGO->setActive(true);
  // A resize still waiting with an older message would otherwise write that text over this one.
  stopSequences();
  start(resizeBG(message));
  PlayerId = id;
  isPublicChat = isPublic;
  isMessageVisible = true;
  lastMessageTimeStamp = timeNow();
}

Sequence ChatUIBubble::resizeBG(std::string message) {
  co_await frameEnd();
  // The text is measured in the largest bubble, not in the size left by the last message. A print
  // of 90.4 by 18.2 then gives 106 by 43, and one of 190 by 80 is held to 200 by 97.
  object().rect()->sizeDelta = kLargest;
  textGO->get<Text>()->text = message;
  co_await frameEnd();
  object().get<Picture>()->setAlpha(180 / 255.f);
  object().rect()->sizeDelta =
      glm::floor(glm::min(kLargest, textGO->get<Text>()->printedSize() + vec2(16, 25)));
}

void ChatUIBubble::onFrame() {
  if (isMessageVisible && timeNow() - lastMessageTimeStamp > 5) hideMessage();
}

void ChatUIBubble::resetChatDialogue() {
  textGO->get<Text>()->text.clear();
  hideMessage();
}

void ChatUIBubble::hideMessage() {
  textGO->setActive(false);
  isMessageVisible = false;
  object().setActive(false);
}

void ChatUiHandler::resetAllChatBubbles() {
  for (const auto& bubble : chatBubbles) bubble->get<ChatUIBubble>()->resetChatDialogue();
}

void ChatUiHandler::setChatText(const std::string& message, int index, bool isPublic,
                                const std::string& PlayerId) {
  if (index < 1 || index > std::ssize(chatBubbles)) return;
  chatBubbles[static_cast<std::size_t>(index - 1)]->get<ChatUIBubble>()->setText(message, isPublic, PlayerId);
}

ChatUiHandler& buildChatBubbles(Object& parent) {
  auto& handler = group(parent, "ChatBubbles").add<ChatUiHandler>();
  // The order gives the index for setChatText: 1 is the bottom seat, 2 the top one.
  for (const vec2& seat : {kBottom, kTop}) {
    Object& object = shape(handler.object(), "Bubble", at(seat, kLargest), kNight, kPanelCorner).object();
    auto& bubble = object.add<ChatUIBubble>();
    Text& text = paragraph(object, "Label", filling(7), "", kTextType);
    text.marked = false;
    bubble.textGO = text.object();
    on(object.add<Touchable>().clicked, bubble, &ChatUIBubble::onChatDialoguePressed);
    handler.chatBubbles.emplace_back(object);
  }
  return handler;
}

}  // namespace carrom
