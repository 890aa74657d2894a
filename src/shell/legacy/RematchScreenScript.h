// The game shows both players by `MatchMakingScriptNew` today.
#pragma once

#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// Fills a plain panel of both players, for a scene that wants one beside the result screen.
class RematchScreenScript : public Component {
 public:
  Ref<Text> MyChips, MyName, MyChipsBet, MyLevel, OppName, OppLevel;
  Ref<Picture> MyPic, OppPic;

  void SetMyData();
  void SetMyImage();
  void SetOppData();
  void SetOppPic();
  void OnBackClicked();
};

}  // namespace carrom
