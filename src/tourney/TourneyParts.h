#pragma once

#include "records/TourneyRecords.h"
#include "ui/ImageCache.h"
#include "ui/Looks.h"

// What the screens of tourneys and leaderboards share.
namespace carrom {

class MainApp;

// Sends a request behind the sign that one waits. Without network or login a dialog says so instead.
void askService(const std::function<void(MainApp&)>& request);
void askEventLeaderBoard(const std::string& eventId);
void askWallet();
void askTokenHistory();

bool isPotFast(CashTourneyCampaignGameType mode);
const char* modeName(CashTourneyCampaignGameType mode);  // "TIME ATTACK"
std::string serialOf(const std::string& eventId);        // "#42" of "evt:42"
std::string twoDigits(std::int64_t number);              // "07", for a clock
std::string playerName();                                // ".." while there is none

std::string downloadLink();
void shareText(const std::string& text, const std::string& package = {});  // nothing without a login

// --- Looks

constexpr const char *kBrightFace = "ViewLeaderboard_Button", *kDullFace = "Wait_Button";
// Looks like the button to play, or grey with the dull face.
Button& faceButton(Object& parent, std::string name, const Place& place, std::string text,
                   const char* face = kBrightFace);
void setFace(Object& button, const char* face);

const char* modeIcon(CashTourneyCampaignGameType mode);
// The far part of a board with the pieces of an event, in the place of what the object has shown.
void drawLayout(Object& view, const Tourney& event);

// The pictures of players whom a list names: each is kept in a file of their name.
template <class Record, ImageSource (*sourceOf)(const Record&)>
struct KeptPictures {
  static void setImage(const Record& record, Picture& image) { ImageCache::show(image, sourceOf(record)); }
  static bool IsFileHashSame(const Record& record) { return ImageCache::kept(sourceOf(record)).inFile; }
  static void downloadPic(const Record& record) { ImageCache::reload(sourceOf(record)); }
  static void setImage_(const PictureBytes& bytes, Picture& image) {
    if (const auto texture = ImageCache::textureOf(bytes)) image.texture = texture;
  }
};

}  // namespace carrom
