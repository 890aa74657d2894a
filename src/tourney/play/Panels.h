#pragma once

#include "records/PlayerRecords.h"
#include "records/ServiceRecords.h"
#include "tourney/TourneyParts.h"

// What lies over the board of a tourney play: before it, at its end, and when the service has ranked it.
namespace carrom {

// Three numbers, a second each, which shrink away. Then it lets the play go on, and hides itself.
class TimerScreen : public Component {
 public:
  Ref<Object> text_, text_2, text_1;  // in this order

  void dummyClose() {}

 protected:
  void onEnable() override { start(countDown()); }
  void onDisable() override;

 private:
  Sequence countDown();
};

// Shows the score while it is on its way to the service, and follows the connection.
class CashTourneyWaitingScript : public Component {
 public:
  Ref<Object> textBg, NoInternet, MyScore;  // each has a "Text"
  Ref<Object> GameOverTxt;

  static constexpr const char* kNoConnection = "No connection: your result isn't sent yet.";

  Event<> tryPostingData;  // after each login while it is shown

  void SetUI(const std::string& Score);
  void onRetryBtnClick();
  void onQuitClick();  // warns that the result isn't sent
  void OnLoggedInHit();
  void OnLoggedOutHit() { showSending(false, kNoConnection); }
  void OnNotSaved() { showSending(false, "The service can't save your result now."); }

 protected:
  void onEnable() override;
  void onDisable() override { listening_.end(); }

 private:
  void showSending(bool sending, const char* text = nullptr);
  Subscriptions listening_;
};

inline ImageSource buddyPicture(const BuddyData& buddy) {
  return ImageSource::named(buddy.Name, buddy.imageUrl);
}

// A player's rank and score.
class TourneyResulyItemUI : public Component, public KeptPictures<BuddyData, buddyPicture> {
 public:
  Ref<Text> scoreText, rankText, name;
  Ref<Picture> PlayerPic;

  void SetMyData(int rank, double score);
  void SetData(const BuddyData& data);
  void setMyImage();
  static void setOtherImage(const BuddyData& data, Picture& image) { setImage(data, image); }

 private:
  void show(const std::string& player, int rank, double score);
};

// The player's rank between the next better and the next worse one, and the way into another play.
class TourneyResultUI : public Component {
 public:
  Ref<TourneyResulyItemUI> MyItem, OtherItem, otherItemRight;
  Ref<Text> playText;  // its parent is the button
  Ref<Text> chances, thisPlay;
  Ref<Object> videoImage, celebration, alertDialog;

  Handle<Tourney> tourneyData = make<Tourney>();
  std::string eventId, status;
  bool set = false;  // it has a result, and watches for the event's end

  void TourneyWinnerData(const CTWinnerData& data_);
  std::string setEventTime() const;
  void setPlayStatus();
  void OnClickPlayAgainButton();
  void OnStartTourneySuccess(const std::string& id);

  void OnAlertOkClick();
  static Sequence SwitchSinglePLayerAfterDelay(Handle<Tourney> event);

 protected:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override { listening_.end(); }

 private:
  void showFace(const char* text, bool video, bool open);
  Subscription listening_;
};

}  // namespace carrom
