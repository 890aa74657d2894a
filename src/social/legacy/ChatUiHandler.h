// The game shows what was said in `MultiPLayerIngameUIGovernor` today.
#pragma once

#include "ui/Theme.h"

namespace carrom {

// A speech bubble that fits its text, and hides after five seconds.
class ChatUIBubble : public Component {
 public:
  Ref<Object> textGO;
  bool isPublicChat = false, isMessageVisible = false;
  std::string PlayerId;
  double lastMessageTimeStamp = 0;

  void setText(const std::string& message, bool isPublic, const std::string& id);
  void resetChatDialogue();
  void hideMessage();
  void onChatDialoguePressed() {}

 protected:
  void onFrame() override;

 private:
  Sequence resizeBG(std::string message);
};

// A bubble for each seat. No flow writes into them.
class ChatUiHandler : public Component {
 public:
  std::vector<Ref<Object>> chatBubbles;

  void resetAllChatBubbles();
  // The first has the index 1; one that isn't there is ignored.
  void setChatText(const std::string& message, int index, bool isPublic, const std::string& PlayerId);

 protected:
  void onStart() override { resetAllChatBubbles(); }
};

ChatUiHandler& buildChatBubbles(Object& parent);  // for two seats

}  // namespace carrom
