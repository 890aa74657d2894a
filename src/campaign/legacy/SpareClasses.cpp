/*
 * Resets shot counts when a level appears or goes, keeps region slots in random order, and
 * switches a HUD's labels by the kind of level. These parts don't depend on one another. In the
 * HUD, activate first hides everything, highlighted pockets included, so highLightPots has to
 * follow it.
 */
#include "campaign/legacy/SpareClasses.h"

#include <algorithm>

#include "board/handScript.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"

namespace carrom {
namespace {

bool resetManager() {
  const auto manager = SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
  if (manager) manager->numberOfShots = 0;
  return static_cast<bool>(manager);
}

}  // namespace

void StartCarromenCounter::onStart() {
  isStartCalled = true;
  if (numberOfShotsRestriction == 0) numberOfShotsRestriction = 10;
  singlePlayerManagerScriptRef = singlePlayerCampaignManager->get<SinglePlayerCampaignManager>();
}

void StartCarromenCounter::onEnable() {
  handScript::countOfShotsOnePlayerCampaign = 0;
  start(waitForManager());
}

Sequence StartCarromenCounter::waitForManager() {
  // At least one frame passes before the first try, and the wait goes on until there is a manager.
  do co_await frameEnd();
  while (!resetManager());
}

void StartCarromenCounter::onDisable() {
  handScript::countOfShotsOnePlayerCampaign = 0;
  resetManager();
}

RandomNumberGeneratorForSinglePlayerMode::RandomNumberGeneratorForSinglePlayerMode(
    int sizeOfDictionary, int lengthofInsideRandomNumbers) {
  for (int region = 0; region < sizeOfDictionary; ++region) {
    std::vector<int>& list = dictionaryOfrandomNumberListForRegion[region];
    for (int number = 0; number < lengthofInsideRandomNumbers; ++number) list.push_back(number);
    ShuffleInPlace(list);
  }
}

void RandomNumberGeneratorForSinglePlayerMode::ShuffleInPlace(std::vector<int>& list) {
  // Works from the back, so a slot once filled isn't touched again; an empty list or a single
  // number is left alone.
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
    std::swap(list[i], list[SinglePlayerMode::randInt(0, i)]);
}

// generateNewRandom only reads the front, so a slot stays on offer until it is removed here. A
// number that isn't listed changes nothing; an unknown region throws.
void RandomNumberGeneratorForSinglePlayerMode::removeNumber(int regionNumber, int n) {
  std::vector<int>& list = dictionaryOfrandomNumberListForRegion.at(regionNumber);
  if (const auto found = std::ranges::find(list, n); found != list.end()) list.erase(found);
}

Ref<Object> GamePlayUIComponent::ReturnSecondChildObject(const std::string& name) const {
  for (const Object* child : object().children())
    if (const auto found = child->child(name)) return found;
  return {};
}

void GamePlayUIRef::showCounters(std::string_view counters) {
  // With "TCS" the time, the carrom men and the shots are shown, while the points and the quotas
  // are hidden.
  const auto shows = [&](char letter) { return counters.find(letter) != counters.npos; };
  for (const auto& [letter, label] :
       {std::pair{'T', timerLabel}, {'C', carrommenPotCounter}, {'S', shotCounter}, {'P', scoreCounter}})
    label->object().setActive(shows(letter));
  for (const auto& label : particularPotCarromenCounterLabels) label->setEnabled(shows('Q'));
}

void GamePlayUIRef::deactivateAllSinglePlayerUI() {
  for (const auto& [kind, label] : modeLabels) label->object().setActive(false);
  showCounters("");
  highLightPots({});
}

void GamePlayUIRef::activate(Kind kind, std::string_view counters) {
  deactivateAllSinglePlayerUI();
  showCounters(counters);
  modeLabels.at(kind)->object().setActive(true);
}

void GamePlayUIRef::highLightPots(const std::vector<int>& pockets) {
  // Pockets count from 1: {2, 4} lights the second and fourth mark and darkens the rest, and an
  // empty list darkens them all.
  for (int pocket = 1; const auto& mark : potHighlighters)
    mark->setActive(std::ranges::count(pockets, pocket++) > 0);
}

}  // namespace carrom
