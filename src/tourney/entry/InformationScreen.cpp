/*
 * Fills the information screen from the chosen event whenever it is shown, and draws the start
 * button by what entryOf says the next play costs. The pay panel is given the same event, because
 * entering runs through its PayClicked even when the panel stays hidden. Only a play that costs
 * tokens opens the panel first.
 */
#include "tourney/entry/InformationScreen.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"
#include "tourney/TourneyParts.h"

namespace carrom {

void InformationItemUI::SetData(const Prize& prize) {
  range->text = std::to_string(prize.startRank);
  if (prize.endRank != prize.startRank) range->text += " - " + std::to_string(prize.endRank);
  amount->text = "Rs. " + std::to_string(prize.cashPrize);
}

void InformationScreen::onCreate() {
  on(core().OnStartTourneySuccess, *this, &InformationScreen::OnStartTourneySuccess);
  on(core().OnStartTourneyError, *this, &InformationScreen::OnStartTourneyError);
}

void InformationScreen::onEnable() {
  // Without a newly chosen event the screen keeps the one it showed before.
  if (const auto chosen = navigator().InfoDataReceived) data = chosen;
  tokenPanel->data = data;
  const bool potFast = isPotFast(data->modeType);
  title->text = modeName(data->modeType);
  line->text = "Event " + serialOf(data->TourneyId);
  if (!potFast) line->text += "  ·  " + std::to_string(data->timeAllocated) + " seconds a play";
  totalAmount->text = "Rs. " + data->TotalPrize;
  potAttackRule->setActive(potFast);
  timeAttackRule->setActive(!potFast);
  drawLayout(*layoutView, *data);
  fillRows(*scrollrect, data->PrizeDetail,
           [this](Object& row, const Prize& prize) { rowTemplate(row).SetData(prize); });
  showEntry();
}

void InformationScreen::showEntry() {
  const Entry entry = entryOf(*data);
  const bool video = entry == Entry::kVideo, tokens = entry == Entry::kTokens;
  const std::string text = tokens                  ? "     " + std::to_string(data->TokenCost)
                           : video                 ? "WATCH & PLAY " + chancesOf(*data)
                           : entry == Entry::kFree ? "PLAY NOW " + chancesOf(*data)
                                                   : "CHANCE COMPLETED " + chancesOf(*data);
  // The four flags belong to children 0 to 3 in order. Tokens give on, off, off, on; a video gives
  // on, on, off, off; a free play or none left shows child 2 alone.
  for (int i = 0; const bool shown : {video || tokens, video, !video && !tokens, tokens})
    startBtn->child(i++)->setActive(shown);
  startBtn->child(video || tokens ? 0 : 2)->get<Text>()->text = text;
  // showEntry only ever dulls the face; onDisable makes it bright again for the next event.
  if (entry == Entry::kNoneLeft) setFace(*startBtn, kDullFace);
}

void InformationScreen::onDisable() {
  scrollrect->clear();
  setFace(*startBtn, kBrightFace);
  tokenPanel->close();
}

void InformationScreen::onPlayClick() {
  entryOf(*data) == Entry::kTokens ? tokenPanel->object().setActive(true) : okClicked();
}

void InformationScreen::onLeaderboardClick() { askEventLeaderBoard(data->TourneyId); }
void InformationScreen::onBackPressed() { navigator().onEventScreenBackPressed(); }

}  // namespace carrom
