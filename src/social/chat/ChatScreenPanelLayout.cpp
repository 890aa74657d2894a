/*
 * Lays out the chat panel, with the messages on the left, the phrases in a column on the right and
 * the send button at the bottom, and gives the screen references to them. It also hands over two
 * builders, buildMessage and buildPhrase, which the screen runs later for each row it adds. A
 * touch on a phrase passes from its Button to its PdmScript, which marks the row or tells the
 * panel.
 */
#include "scene/Faces.h"
#include "shell/navigation/Tap.h"
#include "social/chat/ChatScreenPanel.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

// The panel counts in steps that are larger than the rows should be, so each list is drawn smaller.
constexpr float kPhraseScale = 0.74f, kMessageScale = 0.56f;
// The face and the padding lie inside the scaled message list, so they are divided by its scale to
// come out at 34 and 12: the face is about 60.7 in the list's own units.
constexpr float kPhrases = 190, kFace = 34 / kMessageScale, kPadding = 12 / kMessageScale;

ScrollView& smallerList(Object& parent, const char* name, const Place& place, float scale) {
  ScrollView& view = list(parent, name, place);
  view.content->setLocalScale(scale);
  // The anchors reach past the view to make up for the scale. At 0.56 they run from about -0.39 to
  // 1.39, a width of 1.79 that is drawn as the full width of the view.
  view.content->rect()->anchorMin.x = 0.5f - 0.5f / scale;
  view.content->rect()->anchorMax.x = 0.5f + 0.5f / scale;
  return view;
}

void buildPhrase(Object& row) {
  // The pivot is at the lower edge, so the first row, at -60, starts 1 below the top of the list,
  // and the pitch of 65 leaves 6 between rows.
  shapeRow(row, 59, 59);
  row.rect()->sizeDelta.x = -4;  // its edge isn't cut off
  // The mark is the row's own picture, so that the label is drawn above it.
  row.add<Picture>(kSaffron, Picture::kRoundEnds).setEnabled(false);
  label(row, "Label", filling(16, 0, 16, 0), "", {15 / kPhraseScale, Weight::kStrong, kWhite}).marked = false;
  Picture& ground = shape(row, "Ground", filling(), faded(kTeal, 0.16f), Picture::kRoundEnds);
  ground.edgeColour = faded(kTeal, 0.8f);
  ground.solid = true;

  auto& phrase = row.add<PdmScript>();
  phrase.selectedImage = row;
  Button& touch = row.add<Button>();
  // A press sets the mark, and both a release and leaving the row take it away. Sending hangs on
  // the tap below instead, so a finger that slides off only clears the mark.
  on(touch.pressed, phrase, &PdmScript::OnClick);
  on(touch.released, phrase, &PdmScript::OnPointerExit);
  on(phrase.PointerExit, phrase, &PdmScript::OnPointerExit);
  phrase.subscriptions += touch.entered.listen([&phrase] { phrase.PointerEnter(); });
  phrase.subscriptions += touch.left.listen([&phrase] { phrase.PointerExit(); });
  phrase.subscriptions += touch.clicked.listen([&phrase] { phrase.Click(); });
  tap(touch, phrase, &PdmScript::OnRelease);
}

// As wide as its text.
class Bubble : public Component {
  void onEnable() override {
    const Text& text = *object().child("Text")->get<Text>();
    Rect& rect = *object().rect();
    const vec2 printed = text.printedSize();
    // The bubble only ever shrinks from the size that addBubble gave it, and stays at least as
    // high as the face: a text 20 high would need 36, but gets about 60.7.
    rect.sizeDelta =
        glm::min(rect.sizeDelta, vec2(printed.x + 2 * kPadding + 4, std::max(printed.y + 16, kFace)));
  }
};

void addBubble(Object& row, bool mine) {
  const vec2 side = mine ? kRight : kLeft;
  // `inwards` points from the bubble's side to the middle of the row. The bubble moves in by the
  // face's size and 12 more, about 72.7, and the face moves out by the same amount, back to the
  // row's edge.
  const float inwards = mine ? -1 : 1, beside = kFace + 12;
  Picture& ground = shape(row, mine ? "Mine" : "Theirs", filling(), mine ? kTealBelow : rgb(0x33495a), 22);
  Object& bubble = ground.object();
  bubble.rect()->place(side, {row.rect()->size().x - 1.5f * beside, 84}, {inwards * beside, 0});
  Text& text = paragraph(bubble, "Text", filling(kPadding, 4, kPadding, 4), "", {14 / kMessageScale}, kLeft);
  text.marked = false;
  text.lineHeight = 1.15f;
  avatar(bubble, "Face", at(side, vec2(kFace), {-inwards * beside, 0}), mine ? myFace() : opponentFace());
  // Both bubbles start hidden, and FillChatMessages shows the one that fits the sender. Bubble is
  // added after this, so that it doesn't measure an empty text.
  bubble.setActive(false);
  bubble.add<Bubble>();
}

void buildMessage(Object& row) {
  // With 57 above the pivot the first row reaches from -3 down to -87, and the pitch of 90 leaves
  // 6 to the next.
  shapeRow(row, 84, 57);
  addBubble(row, false);
  addBubble(row, true);
}

}  // namespace

ChatScreenPanel& buildChatPanel(Object& box) {
  // The screen sits on the object that is shown and hidden, so its onEnable and onDisable run each
  // time the chat opens and closes.
  auto& screen = box.parent()->add<ChatScreenPanel>();
  Object& body = group(box, "Body", filling(3 * kGrid, 3 * kGrid, 3 * kGrid, 12.5f * kGrid));

  Picture& said = well(body, "Said", filling(0, 0, kPhrases + 2.5f * kGrid, 0));
  said.corner = kPanelCorner;
  screen.ScrollRecForDisplayMeessages =
      smallerList(said.object(), "Messages", filling(10, 4, 10, 4), kMessageScale);
  screen.PanelForDisplayMessages = screen.ScrollRecForDisplayMeessages->content;
  screen.MessageGameObj = buildMessage;
  screen.whenEmpty = group(said.object(), "Empty");
  icon(screen.whenEmpty, "Icon", at(kCentre, vec2(44), {0, 30}), "chat", faded(kGold, 0.6f));
  paragraph(screen.whenEmpty, "Text", at(kCentre, {220, 44}, {0, -26}),
            "Nothing has been said yet.\nTouch a phrase to send it.");

  const Place right = [](Rect& rect) {
    rect.stretch();
    rect.anchorMin.x = 1;
    rect.setOffsets({-kPhrases, 0}, {0, 0});
  };
  screen.useList(smallerList(body, "Phrases", right, kPhraseScale));
  screen.Button = buildPhrase;

  // Only phrases are sent from here.
  screen.InPutField = label(body, "InPutField", acrossBottom(kTouch), "");
  Button& send = roundButton(body, "Send", at(kBottomRight, vec2(kTouch)), "send");
  tap(send, screen, &ChatScreenPanel::OnSendButtonClciked);
  // The screen hides this button whenever it opens, so it needs the reference.
  screen.SendButton = send.object();
  return screen;
}

}  // namespace carrom
