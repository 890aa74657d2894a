/*
 * Builds a hidden profile pop-up and plays its entrance as a chain of sequences and tweens.
 * onStart slides both halves in; when the left half's tween finishes, its listener shows the
 * picture and starts the slides of the statistics. A sliding part goes through the same steps: it
 * is prepared, waits for the end of a frame, and then travels from an offset to the place where it
 * stood. The builder therefore has to leave the parts at their final places.
 */
#include "shell/legacy/UserProfile.h"

#include "shell/legacy/ColorData.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

// Signs for an offset: a part that is 300 wide starts at 300 * -1, so 300 to the left of its
// place, or at 300 to the right.
constexpr float kFromLeft = -1, kFromRight = 1;

// Has to come before slideIn, which expects the tween to be there. The tween is disabled first, so
// that switching the part on doesn't set it going with old ends.
void prepare(Object& part) {
  part.getOrAdd<TweenPosition>().setEnabled(false);
  part.setActive(true);
}

// Comes from that far to the right, to where it stands now.
void slideIn(Object& part, float way) {
  // The goal is read from where the part stands at this moment. Called in the middle of a slide,
  // it would take the point reached so far as the new resting place.
  TweenPosition& slide = *part.get<TweenPosition>();
  slide.to = part.localPosition();
  slide.from = slide.to + vec3(way, 0, 0);
  slide.restart();
}

float widthOf(const Object& part) { return part.rect()->size().x; }

}  // namespace

void UserProfile::onEnable() {
  ChatButton->setActive(false);
  BlockButton->setActive(false);
}

void UserProfile::onStart() {
  start(slideBackground(LeftBG, kFromLeft, ColorData::USER_PROFILE_LEFT_BG.a));
  start(slideBackground(RightBG, kFromRight, ColorData::USER_PROFILE_RIGHT_BG.a));
}

// The part is switched on first and measured only after two frame ends, because its width decides
// how far outside it starts.
Sequence UserProfile::slideBackground(Ref<Object> half, float side, float alpha) {
  prepare(*half);
  co_await frameEnd();
  co_await frameEnd();
  // Only the left half's run does this, though it colours both halves, the titles and the buttons.
  // It has to precede the next line, so that the alpha is set on top of the new colour.
  if (side == kFromLeft) setColours();
  half->get<Picture>()->setAlpha(alpha);
  slideIn(*half, side * widthOf(*half));
}

void UserProfile::OnLeftBGTweenFinished() {
  ProfilePic->setActive(true);
  // The table's numbers stand on the right half and come from the right; the overall ones stand on
  // the left half and come from the left.
  start(slideStats(TableStats, HandsWon, ChipsWon, kFromRight));
  start(slideStats(GlobalStatsStatic, TotalHandsWons, MaxChips, kFromLeft));
  start(rest());
}

Sequence UserProfile::rest() {
  co_await seconds(0.4f);
  co_await seconds(0.3f);
}

Sequence UserProfile::slideStats(Ref<Object> title, Ref<Object> first, Ref<Object> second, float side) {
  constexpr float kFar = 800;
  for (const auto& part : {title, first, second}) prepare(*part);
  co_await frameEnd();
  slideIn(*title, side * widthOf(*title));
  // The title starts its own width away, but the numbers start a fixed 800 away, whatever their
  // width.
  for (const auto& number : {first, second}) slideIn(*number, side * kFar);
}

void UserProfile::setColours() {
  ColorUtils::resetDefaultSpriteColor(*LeftBG, ColorData::USER_PROFILE_LEFT_BG);
  ColorUtils::resetDefaultSpriteColor(*RightBG, ColorData::USER_PROFILE_RIGHT_BG);
  for (const auto& title : {GlobalStatsStatic, TableStats})
    ColorUtils::resetDefaultSpriteColor(*title, ColorData::CIRCULAR_BUTTON);
  for (const auto& round : {CloseButton, GiftsButtons, ChatButton})
    ColorUtils::resetDefaultButtonColor(*round, ColorData::CIRCULAR_BUTTON);
  for (const auto& words : {tableStatsText, gloabalStatsText})
    ColorUtils::resetTextColor(*words, ColorData::USER_PROFILE_TEXT_COLOR1);
}

UserProfile& buildUserProfile(Object& parent) {
  Object& root = group(parent, "UserProfile");
  // Switched off before the component is added: onEnable uses ChatButton and BlockButton without a
  // check, and they are set only further down.
  root.setActive(false);
  auto& it = root.add<UserProfile>();
  it.transparentOverLay = shape(root, "Shade", filling(), kWell).object();
  it.transparentOverLay->get<Picture>()->solid = true;
  Object &left = shape(root, "LeftBG", share(0, 2, 0), kPanel).object(),
         &right = shape(root, "RightBG", share(1, 2, 0), kPanel).object();
  it.LeftBG = left;
  it.RightBG = right;
  // The tween is added here so that the listener can be attached; prepare later finds this one
  // instead of adding another. Only the left half reports its end, so the statistics start once
  // and not twice.
  it.subscriptions += left.add<TweenPosition>().finished.listen([&it] { it.OnLeftBGTweenFinished(); });

  const auto line = [](Object& half, const char* name, float below) -> Object& {
    Text& text = label(half, name, acrossTop(28, below, kMargin), "", kNameType);
    text.marked = false;
    return text.object();
  };
  const auto title = [](Object& half, const char* name, const char* words, Ref<Text>& text) -> Object& {
    Object& band = shape(half, name, acrossTop(32, 290, 3 * kMargin), kGold, Picture::kRoundEnds).object();
    text = label(band, "Label", filling(), words, kButtonType);
    return band;
  };
  // The place counts steps of 54 from the right edge: Close at 0 stands in the corner, and Chat at
  // 2 stands 108 further left.
  const auto round = [&](const char* name, const char* drawing, float place) -> Object& {
    Object& made =
        roundButton(right, name, at(kTopRight, vec2(kTouch), {-kMargin - 54 * place, -kMargin}), drawing)
            .object();
    made.child("Icon")->get<Picture>()->colour = ColorData::USER_PROFILE_TEXT_COLOR1;
    return made;
  };
  it.ProfilePic = group(left, "ProfilePic", at(kTop, vec2(120), {0, -60}));
  it.UserProfilePic = avatar(it.ProfilePic, "Picture", filling()).object();
  it.LevelIcon = icon(it.ProfilePic, "LevelIcon", at(kBottomRight, vec2(32)), "star", kGold).object();
  it.profilePicEnlarged = avatar(root, "Enlarged", at(kCentre, vec2(300))).object();
  it.UserName = line(left, "UserName", 190);
  it.UserChips = line(left, "UserChips", 220);
  it.UserChipsLeft = line(right, "UserChipsLeft", 220);
  it.GlobalStatsStatic = title(left, "GlobalStats", "GLOBAL STATS", it.gloabalStatsText);
  it.TotalHandsWons = line(left, "TotalHandsWon", 334);
  it.MaxChips = line(left, "MaxChips", 366);
  it.TableStats = title(right, "TableStats", "TABLE STATS", it.tableStatsText);
  it.HandsWon = line(right, "HandsWon", 334);
  it.ChipsWon = line(right, "ChipsWon", 366);
  it.goAchievement = group(right, "Achievements", acrossTop(110, 90, kMargin));
  it.achievementIcon = icon(it.goAchievement, "Icon", at(kLeft, vec2(40)), "trophy", kGold).object();
  it.scrollView = list(it.goAchievement, "List", filling(52, 0, 0, 0)).object();
  it.CloseButton = round("Close", "close", 0);
  it.GiftsButtons = round("Gifts", "gift", 1);
  it.ChatButton = round("Chat", "chat", 2);
  it.BlockButton = round("Block", "block", 3);
  it.subscriptions += it.CloseButton->get<Button>()->clicked.listen([&root] { root.setActive(false); });
  // These stay hidden until their turn. The entrance switches them on again, except for the
  // enlarged picture.
  for (const auto& later : {it.LeftBG, it.RightBG, it.ProfilePic, it.profilePicEnlarged, it.GlobalStatsStatic,
                            it.TotalHandsWons, it.MaxChips, it.TableStats, it.HandsWon, it.ChipsWon})
    later->setActive(false);
  return it;
}

}  // namespace carrom
