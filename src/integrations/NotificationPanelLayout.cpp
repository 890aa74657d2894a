/*
 * Builds the notices' screen and, for each notice, a row with a picture frame, two texts and a
 * button. The builders create the objects and hand references to the components, which fill them
 * later, so a reference must be set before `SetMyData` uses it. A row's place and the height of
 * the scrolled content follow from the number of rows, which already includes the new one.
 */
#include "integrations/NotificationPanel.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

constexpr float kRow = 100, kGap = 10, kFirstMiddle = 60;
constexpr float kNarrowing = 0.9f;
// The picture is what the insets leave of the row: 100 - 2 * 12 = 76.
constexpr float kInset = 12, kPicture = kRow - 2 * kInset, kButton = 104;

// A row is narrowed, but what stands on it keeps its shape and the width of the list.
Object& placeRow(RowList& list, Object& row) {
  const auto count = static_cast<float>(list.count());
  row.name = std::to_string(list.count());
  row.rect()->pivot = kCentre;
  // The pivot is the row's middle, so rows 1, 2 and 3 lie at -60, -170 and -280. The first then
  // has a gap of 10 above it.
  row.rect()->anchoredPosition = {0, -kFirstMiddle - (kRow + kGap) * (count - 1)};
  row.setLocalScale(vec3(kNarrowing, 1, 1));
  // Three rows give 330, which is just where the third one ends: 280 + 50.
  list.view().content->rect()->sizeDelta.y = (kRow + kGap) * count;

  Object& card = group(row, "Card");
  // Undoes the row's narrowing for all that stands on the card: 0.9 * (1 / 0.9) = 1.
  card.setLocalScale(vec3(1 / kNarrowing, 1, 1));
  return card;
}

}  // namespace

NotificationButton& buildNotificationRow(RowList& list, Object& row, bool withPicture) {
  auto& made = row.add<NotificationButton>();
  Object& card = placeRow(list, row);
  rowGround(card);

  Object& frame = shape(card, "Frame", at(kLeft, vec2(kPicture), {kInset, 0}), kWell, 8).object();
  icon(frame, "Bell", at(kCentre, vec2(6 * kGrid)), "bell", kGold);
  if (withPicture) {
    made.Icon = shape(frame, "Icon", filling(), kWhite, 8);
    made.Icon->fit = Picture::Fit::kCover;
    // Stays hidden until `show` gives it a texture, so the bell is seen while the picture is
    // missing.
    made.Icon->object().setActive(false);
  }

  Object& rest = group(card, "Rest", filling(kPicture + kInset + kMargin, 0, kMargin, 0));
  // Leaves room on the right for the button. It is the message's parent, which `SetMyData`
  // stretches when the notice has no link.
  Object& texts = group(rest, "Texts", filling(0, 0, kButton + kMargin, 0));
  made.Heading = label(texts, "Heading", acrossTop(26, kInset - 2), "", {18, Weight::kHeavy}, kLeft);
  made.Message = paragraph(texts, "Message", filling(0, 8, 0, kInset + 24), "", kPaleType, kTopLeft);
  made.Message->lineHeight = 1.3f;
  made.Heading->marked = made.Message->marked = false;

  Button& link = button(rest, "Open", at(kRight, {kButton, kTouch}), "OPEN");
  on(link.clicked, made, &NotificationButton::OnDownLoadClicked);
  made.DownloadButton = link.object();
  return made;
}

void buildNotificationPanel(Object& panel) {
  auto& screen = panel.add<NotificationPanel>();
  ground(panel);
  on(backArrow(panel).clicked, screen, &NotificationPanel::OnCrossPressed);
  heading(panel, "Messages", "News about the game");
  screen.Panel = rowList(listColumn(panel), "Notices", filling(), kRow, kGap);
  screen.Panel->whenEmpty("bell", "No messages", "News about the game comes while you are logged in.");
}

}  // namespace carrom
