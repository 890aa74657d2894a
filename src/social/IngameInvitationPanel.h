#pragma once

#include "records/ServiceRecords.h"
#include "social/SlotList.h"

namespace carrom {

// A row of the panel below.
class InGameInviteScreenButton : public Component {
 public:
  Handle<GameInvitationData> Data_;
  Ref<Text> Message, stake;
  Ref<Picture> Image_;

  void SetMyData(Handle<Texture> texture, Handle<GameInvitationData> Data);
  void OnAccept() { answer(true); }
  void OnReject() { answer(false); }

 private:
  void answer(bool accept);
};

// The invitations that wait during a match, the oldest first. It has rows only while it is shown, and closes
// after a yes or the last no.
class IngameInvitationPanel : public SlotList {
 public:
  static constexpr float kRowHeight = 60;

  Ref<Object> whenEmpty;

  void InstantiateListElements();
  void OnInvitationChanged();
  void DestroyEle();
  void OnCrossPressed();

 protected:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  Handles<GameInvitationData> listed_;
  Subscriptions changes_;
};

// Into the box of a dialog, below its heading; the box's parent is what the HUD shows and hides.
IngameInvitationPanel& buildInvitationPanel(Object& box);

}  // namespace carrom
