/*
 * Builds the widgets of the achievements page and of a single row, and ties their buttons to the
 * scripts. The page hands the row's builder to the screen as its template, so that it runs once
 * for each achievement. Two listeners do the rest: one colours a row after its state, the other
 * writes the summary or shows the notice for an empty list.
 */
#include <algorithm>

#include "app/MainApp.h"
#include "shell/navigation/Tap.h"
#include "store/achievements/AchievementScreenUI.h"

namespace carrom {
namespace {

constexpr float kState = 132;  // the width of what a row ends with

}  // namespace

void buildAchievementRow(Object& row) {
  auto& item = row.add<AchievementItemUI>();
  Picture& plate = row.add<Picture>(kPanel, kPanelCorner);
  Picture& glow = lamp(row, at(kLeft, vec2(104), {-8, 0}), faded(kSaffron, 0.7f));
  item.texture2D = picture(row, "Medal", at(kLeft, vec2(68), {10, 0}), "achievement");
  // The 156 kept free at the right are the 132 of the row's end, its 16 from the edge and 8
  // between them.
  item.achievementText =
      label(row, "Name", filling(90, 32, kState + 24, 12), "", {19, Weight::kHeavy}, kLeft);
  item.achievementText->marked = false;
  Text& line = label(row, "Line", filling(90, 14, kState + 24, 42), "", kPaleType, kLeft);

  // The three ends share one place, as no two of them are active together.
  const Place end = at(kRight, {kState, 44}, {-16, 0});
  item.NotCompleted = group(row, "NotCompleted", end);
  progress(item.NotCompleted, "Progress", acrossBottom(10, 4));
  label(item.NotCompleted, "Count", acrossTop(24, 2), "", kNumberType);

  item.Completed = group(row, "Completed", end);
  item.Completed->add<Entrance>(vec2(0), 1.6f, 0.3f);
  icon(shape(item.Completed, "Seal", at(kLeft, vec2(28), {4, 0}), kTealBelow, Picture::kRoundEnds).object(),
       "Tick", filling(5), "tick");
  label(item.Completed, "Text", filling(40, 0, 0, 0), "Completed", {16, Weight::kHeavy, kTeal}, kLeft);

  Button& claim = playButton(row, "Claim", end, "CLAIM");
  on(claim.clicked, item, &AchievementItemUI::OnRewardButtonClicked);
  keepMoving<TweenScale>(claim.object(), vec3(1), vec3(1.05f), 0.7f, Tween::Style::kPingPong, easeInOut);
  item.ClaimReward = claim.object();

  // The listener is kept by the row's own script, and the widgets it refers to belong to the same
  // row.
  item.subscriptions += item.stateShown.listen([&, wasDue = false]() mutable {
    const bool locked = item.Data_.isLocked, due = item.ClaimReward->activeSelf();
    plate.colour = due ? glm::mix(kPanel, kSaffronBelow, 0.2f) : kPanel;
    plate.edgeColour = due ? kSaffron : faded(kGold, 0.18f);
    glow.object().setActive(due);
    item.texture2D->colour = locked ? rgb(0x9aa6ae, 0.75f) : kWhite;
    line.text = due ? "Your reward is waiting" : locked ? "Not reached yet" : "The reward is yours";
    line.colour = due ? kGold : kPale;
    // exchange() gives the state of the call before and stores the present one. Only a row that
    // had the button and now has the mark celebrates; one that is completed when first shown does
    // not, as wasDue starts as false.
    if (std::exchange(wasDue, due) && item.Completed->activeSelf()) celebrate(*item.Completed);
  });
}

void buildAchievements(Object& page) {
  ground(page);
  lamp(page, at(kCentre, {1000, 620}), faded(kSaffron, 0.12f));
  Button& back = backArrow(page);
  Text& summary = heading(page, "Achievements").line;

  Object& middle = listColumn(page);
  ScrollView& view = list(middle, "List", filling());
  // This must be the first child of the content: the screen never drops child 0 and counts its
  // rows from 1.
  group(view.content, "Template").setActive(false);
  auto& screen = view.content->add<AchievementScreenUI>();
  screen.itemTemplate = buildAchievementRow;
  screen.addCounters(page, false);
  screen.HeaderDiamonds = screen.MyDiamonds->object();
  // The screen's onCreate() uses the button, so it has to be set before that runs.
  screen.BackButton = back.object();
  on(back.clicked, screen, &AchievementScreenUI::OnBackPressed);
  // Added here so that playAnew() finds this tween and restarts it, with its listener, instead of
  // adding another.
  on(view.content->add<TweenPosition>().finished, screen, &AchievementScreenUI::OnTweenFinished);

  Object& empty =
      listNotice(middle, "Empty", "star", "No achievements yet", "They are won in online matches.");

  // With three of ten unlocked the line is "3 of 10 reached". A count of zero is dealt with first,
  // so the core isn't asked when there is no MainApp and thus no row.
  screen.subscriptions += screen.listShown.listen([&] {
    const int count = screen.achievementCount;
    empty.setActive(count == 0);
    summary.text =
        count == 0
            ? ""
            : std::to_string(std::ranges::count(core().AchievementList, false, &AchievementData::isLocked)) +
                  " of " + std::to_string(count) + " reached";
  });
}

}  // namespace carrom
