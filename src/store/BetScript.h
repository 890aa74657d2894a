#pragma once

#include "shell/lobby/LobbyParts.h"

namespace carrom {

// Where the player chooses the stake of an online match, against anybody or against a challenged friend. It
// offers the levels that the service has enabled, and follows them and the player's chips while it is shown.
// The bet that it shows is the one that is played.
class BetScript : public Component {
 public:
  // Set with the layout.
  Ref<Slider> BetSlider;  // the index of the chosen level
  Ref<Text> BetAmountText, WinAmountText, MyChips, DisplayText, WinText;
  Ref<Text> matchText;  // the rules, and whom they are played with
  Ref<Object> PLayButton, BuyChipsButton, BetAmountDisp, WinAmountDisp;
  Ref<Object> waiting;  // shown until the service has told of any level
  Event<> betShown;

  void OnPlusClicked() { step(1); }
  void OnMinusClicked() { step(-1); }
  void OnSliderValueChange();
  void OnPlayClicked();
  void OnBuyChipsButtonClicked();
  void OnBackClciked();

  // No flow reaches these.
  void OnEndDrag();  // raises a slider that stands below the second level to 0.3, 0.6 or 1
  void OnPointerUp() {}
  void SetMaxBetVal(const std::string&) {}

 protected:
  void onEnable() override;
  void onDisable() override { news_.end(); }

 private:
  struct Level {
    std::string cost;  // as the service wrote it
    std::int64_t bet;
  };

  // Offers the levels anew. The slider goes to the one with this cost, else to the last.
  void Initialize(std::string cost);
  void refresh();
  void showMatch();
  void step(float levels) { BetSlider->setValue(BetSlider->value() + levels); }
  const Level& chosen() const { return enableLevels.at(static_cast<std::size_t>(BetSlider->value())); }
  void LevelsEnabled() { BetSlider->object().setActive(true); }
  void NoLevelsEnabled() { BetSlider->object().setActive(false); }
  void UpdateSlider();
  void checkIfBuyButtonRequired(std::int64_t BetAmount);
  Sequence resetSlider();
  bool isResetSliderInProgress() const { return deferredUpdate_.running(); }

  std::vector<Level> enableLevels;
  MultiPlayerScreenState rules_ = MultiPlayerScreenState::FREESTYLE;  // of a match against anybody
  SequenceHandle deferredUpdate_;
  Subscriptions news_;
};

void buildBetScreen(Object& panel);

}  // namespace carrom
