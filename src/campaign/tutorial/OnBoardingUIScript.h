#pragma once

#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// What stands around the board of the tutorial; none on other screens. It hands the slider's events on.
class OnBoardingUIScript : public Component {
 public:
  static inline Ref<OnBoardingUIScript> m_OnBoardingUIScript;

  OnBoardingUIScript() { m_OnBoardingUIScript = this; }

  // Set with the layout.
  Ref<Slider> SliderNew;
  Ref<Object> PowerPanel;  // says how strong the shot will be
  Ref<Text> PowerText;
  Ref<Object> TempHandle, ArrowShowingDragSlider, PowerStrikerRing;  // show how the slider is pulled
  Ref<Object> LeftToRightPopUpGui, RightToLeftPopUpGui;              // a hint comes opposite the slider
  Ref<Text> TextLeftToRightGui, TextRightToLeftGui;
  Ref<Object> PanelToTweenRef1;  // where the left one stops
  Ref<Object> SkipButton;

  void OnSkipPressed();  // asks first
  void OnSliderPressed();
  void OnSliderValueChanged();
  void OnSliderRelease();
};

}  // namespace carrom
