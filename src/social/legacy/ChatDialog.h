// The game has its chat in `ChatScreenPanel` today.
#pragma once

#include "match/MatchRecords.h"
#include "records/Friend.h"
#include "ui/Theme.h"

namespace carrom {

class CarromPlayer;

// A chat window to type in, which no flow opens: the conversation in bubbles, and beside it a sliding panel
// of phrases, the player's own above the service's. A second after its start it shows what was said at the
// table.
class ChatDialog : public Component {
 public:
  // Set with the layout. A scroll view's content is the parent of its holder.
  Ref<Object> chatHolder, tempChat, PDMHolder, CloseButton, chatBlockDialogue;
  Ref<TextInput> inputField, addPdmButton;
  Ref<Button> sendButton, QuickChatButton, ChatBlockButton;
  Ref<Picture> LeftBG, LeftHeader, RightBG;
  Ref<Text> newPdmText;

  carrom::Jid Jid;  // of the conversation
  bool IsPrivateChat = false, IsChatWithGuest = false;
  Handle<CarromPlayer> opponentPlayer;
  bool isPlayerSitting = false;  // the user may type
  bool isStartCalled = false, isOpen = false, isOpening = false;

  // --- The conversation

  void initChatView(const carrom::Jid& data);  // the table's
  void initChatView(const Friend& player);
  void initChatView(const Handle<CarromPlayer>& player);
  void sendMessage();
  void sendMessageWithString(const std::string& messgage);
  void addChat(const std::string& msg, const std::string& jid);
  void addToList(const GameMessageStruct& messageStruct);  // drawn when it is next shown
  void DestroyAllChats();
  static PictureBytes GetAvatarImage(const std::string& jid);
  void onBlockChatPressed();
  void onChatEnablePressed() { chatBlockDialogue->setActive(false); }

  // --- Phrases

  void OnQuickJoinPressed() { start(OnQuickChat()); }  // slides their panel in or out
  void onAddPDMClicked();

  // --- Opening and closing

  void onBGTweenFinished() { start(onBGTweenFinished_()); }
  void onCloseButtonPressed();
  Sequence animateTranparentBG();
  Sequence showInitTranslation();
  Sequence setFirstChatPosition(Ref<Object> bubble);
  Sequence closePressed();   // slides it away
  Sequence closePressed_();  // empties it, and hides it

  void refreshList() {}
  static void WriteXMLFile();  // the corners of the screen

 protected:
  void onStart() override { Initialize(); }
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  void Initialize();
  Sequence startInitChatView();
  void showView(const carrom::Jid& with, const std::string& name, std::vector<GameMessageStruct> messages);
  void handleInitialState();
  Sequence fixPlayerName(std::string playerName);
  void fitHeader();
  void loadAllTableChat();
  void loadAllPrivateChat() { loadAllTableChat(); }
  void placeBubble(Object& bubble, bool mine);
  void removeBubbles();
  Sequence RepositionAllChats();
  Sequence addNewMessage();

  void loadAllPDMs();
  Object& addPhrase(const std::string& text);
  void createPDMorig(const std::string& message, bool deletable);
  void createNewPDM(const std::string& text);
  void fitPhrases();
  Sequence resetPdmPosition();
  Sequence OnQuickChat();
  Sequence onBGTweenFinished_();
  Sequence animateTranparentBGReverse();

  std::vector<GameMessageStruct> messages_, NonAddedChatList;
  Ref<Object> previousChatText, previousPDM_GO, firstPDM;
  vec3 PDMHolderInitalPosition{0, 0, 0};
};

ChatDialog& buildChatDialog(Object& parent);  // also the templates "ChatText", "ChatTextOther" and "ChatPDM"

}  // namespace carrom
