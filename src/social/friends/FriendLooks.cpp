/*
 * Builds the parts that the lists of players share; the players' data is filled in elsewhere
 * through the references returned. playerLook makes the face and the texts, and expandingLook puts
 * them into a row that can open, with the tweens that ExpandingRow plays. The objects' names
 * matter, since FriendRow finds its widgets by them.
 */
#include "social/friends/FriendLooks.h"

#include "shell/lobby/LobbyParts.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

constexpr float kFace = 54, kOpening = 0.2f;

TweenCanavasAlpha& fading(Object& object, float closed, float open) {
  // The group starts at the tween's `from`, so a row looks closed before any tween has played.
  object.add<Group>(closed);
  auto& tween = object.add<TweenCanavasAlpha>();
  tween.from = closed;
  tween.to = open;
  tween.duration = kOpening;
  return tween;
}

}  // namespace

PlayerLook playerLook(Object& row, bool plays, float behind) {
  constexpr float kText = kFace + 5 * kGrid;
  // The row needs its height before this. In a row 78 high that plays, the name gets insets of 38
  // below and 14 above, which leaves 26 for it and room for the lower line; otherwise it is
  // centred.
  const float middle = row.rect()->size().y / 2, up = plays ? 12 : 0;
  PlayerLook look;
  look.face = avatar(group(row, "Face", at(kLeft, vec2(kFace), {2.5f * kGrid, 0})), "Image", filling());
  look.name = label(row, "Name", filling(kText, middle + up - 13, behind, middle - up - 13), "",
                    {18, Weight::kStrong}, kLeft);
  look.name->marked = false;
  // Without a lower line `level` and `chips` stay unset, so users of the look have to test them.
  if (!plays) return look;
  Object& level = shape(row, "Level", at(kLeft, {52, 20}, {kText, -13}), kWell, Picture::kRoundEnds).object();
  icon(level, "Star", at(kLeft, vec2(13), {6, 0}), "star", kGold);
  look.level = label(level, "Text", filling(20, 0, 6, 0), "", {13, Weight::kHeavy, kGold});
  icon(row, "Chip", at(kLeft, vec2(17), {kText + 60, -13}), "chip");
  look.chips =
      label(row, "Chips", at(kLeft, {64, 20}, {kText + 82, -13}), "", {13, Weight::kStrong, kPale}, kLeft);
  return look;
}

Button& rulesButton(Object& parent, int index, int count) {
  // The index follows the order of `ruleSets`, so the methods given to rulesButtons have to stand
  // in that order too; one outside it throws.
  const std::string title = titleOf(ruleSets.at(static_cast<std::size_t>(index)));
  Button& made = button(parent, "Challenge " + title, share(index, count, 1.5f * kGrid), title);
  made.object().child("Label")->rect()->stretch(7, 0, 7, 0);
  return made;
}

PlayerLook expandingLook(ExpandingRow& row, Object& head) {
  constexpr int kClosed = ExpandingRow::kPitch - 8;
  Object& object = row.object();
  acrossTop(kClosed)(*object.rect());
  rowGround(object);
  object.add<Button>().depth = 0;
  auto& height = object.add<TweenRectHeight>();
  height.from = kClosed;
  // Closed, a row is 78 high in a pitch of 86; open, it is 164 in two pitches, 172. The gap to the
  // next row is 8 in both cases.
  height.to = kClosed + ExpandingRow::kPitch;
  height.duration = kOpening;

  // The head keeps the closed height while the row grows, so the face and texts don't move. It is
  // shaped before playerLook, which reads that height.
  acrossTop(kClosed)(*head.rect());
  const PlayerLook look = playerLook(head, true, 150);
  row.FriendPic = look.face;
  auto& scale = look.face->object().add<TweenScale>();
  scale.to = vec3(1.12f);
  scale.duration = kOpening;
  // The fade is on the text's parent, so the star and the ground change with the number.
  row.levelCanvasGrpTween = fading(*look.level->object().parent(), 0.85f, 1);

  Picture& pill =
      shape(head, "InviteIcon", at(kRight, {120, 36}, {-3 * kGrid, 0}), kWell, Picture::kRoundEnds);
  pill.edgeColour = faded(kTeal, 0.8f);
  label(pill.object(), "Label", filling(), "CHALLENGE", {13, Weight::kHeavy, kTeal});
  // This one runs from 1 to 0, against the other two, so that playing all three forwards hides the
  // pill as the buttons appear.
  row.inviteIconCanvasGroupTween = fading(pill.object(), 1, 0);

  // It keeps to the row's lower edge, and so comes out with it.
  row.gameModeSelection = group(object, "GameModes", acrossBottom(48, 3 * kGrid, 3 * kGrid));
  label(row.gameModeSelection, "Caption", acrossTop(18, -25), "CHOOSE THE RULES", kCaptionType);
  row.buttonCanvasGroupTween = fading(*row.gameModeSelection, 0, 1);
  // The cube holds the buttons back until the row has made room: halfway through the time they are
  // at 0.125.
  row.buttonCanvasGroupTween->curve = [](float factor) { return factor * factor * factor; };
  on(row.buttonCanvasGroupTween->finished, row, &ExpandingRow::onTweenAlphaFinished);
  row.gameModeSelection->setActive(false);
  return look;
}

TabLook tabButton(Object& parent, const std::string& name, const Place& place, const std::string& text) {
  Object& tab = group(parent, name, place);
  const auto look = [&](const char* which, Colour ground, Colour ink) -> Object& {
    Object& made = shape(tab, which, filling(), ground, Picture::kRoundEnds).object();
    label(made, "Label", filling(8, 0, 8, 0), text, {13, Weight::kHeavy, ink});
    return made;
  };
  // Braces evaluate from left to right, so "Selected" is made before "Unselected". Neither is
  // hidden here; which one shows is up to the caller.
  return {tab.add<Button>(), look("Selected", kTealBelow, kCream), look("Unselected", kWell, kPale)};
}

TextInput& searchField(Object& parent, const Place& place) {
  TextInput& field = textInput(parent, "Search", place, "Search by name");
  field.limit = 40;
  field.object().get<Picture>()->corner = Picture::kRoundEnds;
  // Each child there is so far moves right to 42, clear of the icon, which ends at 33. The icon is
  // added afterwards, or it would be stretched as well.
  for (Object* text : field.object().children()) text->rect()->stretch(42, 0, 16, 0);
  icon(field.object(), "Icon", at(kLeft, vec2(18), {15, 0}), "search", kGold);
  return field;
}

}  // namespace carrom
