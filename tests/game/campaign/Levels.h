#pragma once

#include <gmock/gmock.h>

#include "board/BoardSize.h"
#include "board/handScript.h"
#include "campaign/levels/Progress.h"
#include "campaign/levels/RegionData.h"
#include "campaign/levels/XMLHelper.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "game/WholeGame.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/dialogs/DialogManagerUI.h"

// A game whose player plays levels, and can let any piece fall into any pocket.
template <class Game>
class Playing : public Game {
 protected:
  using Level = carrom::Handle<carrom::SinglePlayerCampaignInfoData>;
  using Numbers = std::vector<int>;
  struct Fall {
    int piece, pocket;
  };
  static constexpr int kTheStriker = 20;

  ~Playing() override {  // the profile is that of the next test too
    forgetCampaigns();
    std::filesystem::remove(carrom::downloadedLevelFile());
    carrom::AppSettings::Instance().SPLedgerDataToUpload = "";
    carrom::AppSettings::AddOrUpdateValue<int>("showAdAfter", 0);
  }

  static carrom::GameManager& director() { return *carrom::navigator().gameManagerScript; }
  static carrom::SinglePlayerCampaignManager& manager() { return *director().singlePlayerCampaignManagerRef; }
  static carrom::SinglePlayerMode& mode() { return *manager().singlePlayerMode; }
  static carrom::SinglePLayerUIGovernor& hud() {
    return *carrom::SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  }
  static Level level(int number) { return carrom::levelNumbered(carrom::campaign(), number); }
  static bool runs() { return manager().gameStatus == carrom::GameStatusEnum::GAME_RUNNING; }

  // Four pieces in a row, in place of the first level: two white ones, a black one and the queen.
  static Level fourPieces(int modeId) {
    const Level made = level(1);
    made->mode_id = modeId;
    made->ModeType = carrom::rulesOfId(modeId).type;
    made->regionBeanData = {{{2, {{"queen", 100}, {"white", 103}, {"black", 106}, {"white", 109}}}}};
    made->NumberOfWhiteCarromens = 2;
    made->NumberOfBlackCarromens = made->NumberOfQueen = 1;
    made->NumberOfCarromensToWin = 4;
    made->TotalTimeAllocated = 200;
    made->NumberOfShots = 6;
    made->ScoreRestrictor = 90;
    made->ArrayOfPotsActive = {{0, {1}}, {1, {2, 3}}};
    made->ArrayOfTimersForPockets = {50, 50, 50, 50};
    made->DictionaryOfPotsAssociatedWithCarromens = {{1, {1, 0}}, {2, {1, 2}}, {3, {0, 0}}, {4, {0, 0}}};
    return made;
  }

  void open(const Level& chosen) {
    carrom::navigator().gameDirector->setActive(false);
    carrom::navigator().OpenGamePlayOnePLayerCampaign(chosen->mode_id, chosen->ModeType, chosen);
    this->frames(8);
  }
  void begin(const Level& chosen) {
    open(chosen);
    this->press("OK");
  }

  // A feeble shot, during which these fall one after the other.
  void beginShot() { director().carromBoardScript->shootStriker(0.6f); }
  void endShot() {
    this->waitUntil([] {
      return director().m_strikerBehaviorScript->strikerState != carrom::StrikerState::STRIKER_SHOT;
    });
    this->frames(2);
  }
  void let(Fall fall) {
    const auto object = fall.piece == kTheStriker ? director().striker : mode().piece(fall.piece);
    const engine::vec3 corner(fall.pocket == 1 || fall.pocket == 4 ? 1 : -1, 0, fall.pocket <= 2 ? 1 : -1);
    object->setPosition(corner * carrom::kPocketAt);
    object->template get<engine::Body>()->velocity = {0, -20, 0};
    this->frames(9);
  }
  void shot(const std::vector<Fall>& falls) {
    beginShot();
    this->frames(1);
    for (const Fall& fall : falls) let(fall);
    endShot();
  }
  void win() {  // a level that takes any piece in any pocket
    std::vector<Fall> all;
    for (const auto& [piece, place] : mode().positionsNow()) all.push_back({piece, 1});
    shot(all);
  }
  void spend(int seconds) {
    for (int i = 0; i < seconds && runs(); ++i) mode().letTimePass(1);
    this->frames(1);
  }

  static Numbers markedPockets() {
    Numbers marked;
    for (int pocket = 1; pocket <= 4; ++pocket)
      if (carrom::InGameUIGoverner::m_InGameUIGoverner->PotHighlighter(pocket)->active())
        marked.push_back(pocket);
    return marked;
  }
  static Numbers markedPieces() {
    Numbers marked;
    for (const auto& [number, place] : mode().positionsNow())
      if (mode().piece(number)->child("Highlight")->active()) marked.push_back(number);
    return marked;
  }
  // The stars of the first levels, with "!" behind those that the service doesn't know; then the current one.
  static std::string progress(int levels = 3) {
    std::string told;
    for (int number = 1; number <= levels; ++number)
      told += std::to_string(level(number)->starRating) + (level(number)->NeedToUpdateServer ? "!" : "");
    return told + " at " + std::to_string(carrom::campaign().CurrentLevel);
  }
  static void forgetCampaigns() {  // of all accounts
    const std::string name = carrom::campaignCacheFile("").filename();
    for (const auto& file : std::filesystem::directory_iterator(engine::dataDirectory()))
      if (file.path().filename().string().starts_with(name)) std::filesystem::remove_all(file);
  }
  // As after a kill: only the files tell of the campaign.
  void startAnew() {
    carrom::campaign().World->clear();
    carrom::campaign().CurrentLevel = 1;
    carrom::XMLHelper::ParseData();
    this->engine.frame(0);
  }
};
