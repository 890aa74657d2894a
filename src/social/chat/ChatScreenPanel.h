#pragma once

#include "social/SlotList.h"

namespace carrom {

// A phrase of the panel below; its "Label" has the text. It is marked while it is pressed.
class PdmScript : public Component {
 public:
  Ref<Object> selectedImage;
  Event<> PointerDown, PointerUp, Click, PointerEnter, PointerExit;  // the first two are never raised

  void OnClick() { mark(true); }
  void OnPointerExit() { mark(false); }
  void OnRelease() { TellParent(); }  // not when the list was dragged
  void TellParent();

 private:
  void mark(bool pressed);
};

// The chat of a match: what both have said until it was opened, and the service's phrases. A tap on one sends
// it, and closes the panel.
class ChatScreenPanel : public SlotList {
 public:
  enum class ChatBlockBy { NONE, ME, OPPONENT, BOTH };

  // Set with the layout.
  Ref<Text> InPutField;
  Ref<Object> SendButton, PanelForDisplayMessages, whenEmpty;
  Ref<ScrollView> ScrollRecForDisplayMeessages;
  // Its children are the bubbles "Theirs" and "Mine", each with a "Text".
  Object::Builder MessageGameObj;

  void OnPdmClicked(const std::string& Message);
  void OnSendButtonClciked();
  void OnChatBlockSuccess();
  ChatBlockBy ReturnChatBlockedBy() const { return ChatBlockedBy_; }

  void InstantiateListElements();
  void DestroyEle() { destroyRows(); }
  bool NeedToUpdateChat() const;
  void FillChatMessages(const std::string& message, bool IsMine);
  void clearMessages();  // the match is over

  // No flow reaches these.
  void FillOppMessage(const std::string& msg) { FillChatMessages(msg, false); }
  void OnChatButtonClciked() {}
  Sequence test(Ref<Object> item);  // lays a row out by measured heights

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  void listNewMessages();

  std::string Message_;
  ChatBlockBy ChatBlockedBy_ = ChatBlockBy::NONE;
  std::size_t listed_ = 0;  // records of the HUD's list
};

// Into the box of a dialog, below its heading; the box's parent is what the HUD shows and hides.
ChatScreenPanel& buildChatPanel(Object& box);

}  // namespace carrom
