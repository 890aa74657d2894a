#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Jid.h"
#include "base/Notifying.h"
#include "base/PictureBytes.h"

namespace carrom {

enum class Gender { Unknown, Male, Female };  // kept in files by number: new ones go to the end

// A picture that is never missing: without one of its own it reads as that of the game.
class AvatarProperty : public Property<PictureBytes> {
 public:
  explicit AvatarProperty(const Notifying& owner) : Property(owner, "AvatarImage", Tell::OfChanges) {}
  AvatarProperty& operator=(PictureBytes image);
  const PictureBytes& operator()() const;
  const PictureBytes* operator->() const { return &(*this)(); }
  operator const PictureBytes&() const { return (*this)(); }
  const PictureBytes& own() const { return Property::operator()(); }  // none where it is that of the game
};

// A player as shown anywhere: a buddy, a row's player, somebody nearby, the opponent.
struct Friend : Notifying {
  static constexpr const char* DEFAULT_FILE_PATH_MALE = "player_avatar";  // one picture for both
  static constexpr const char* DEFAULT_FILE_PATH_FEMALE = DEFAULT_FILE_PATH_MALE;
  static const PictureBytes& DEFAULT_IMAGE_MALE();
  static const PictureBytes& DEFAULT_IMAGE_FEMALE() { return DEFAULT_IMAGE_MALE(); }

  Friend() = default;
  Friend(carrom::Gender gender, std::string name, std::string id, std::string_view jid);
  virtual ~Friend() = default;

  Property<Jid> FriendJid{*this, "FriendJid"};  // an empty one where the player has none
  Property<std::string> FriendId{*this, "BuddyID", Tell::OfChanges};
  Property<std::string> FriendName{*this, "FriendName", Tell::OfChanges};
  Property<int> Level{*this, "Level", Tell::OfChanges, 1};
  Property<int> Xp{*this, "xp"};
  Property<int> xpNextLevel{*this, "xpNextLevel"};
  Property<std::string> Wins{*this, "Wins"};
  Property<std::string> Loses{*this, "Loses"};
  Property<std::string> WinStreak{*this, "WinStreak"};
  Property<std::string> PotScored{*this, "PotScored"};  // pieces
  AvatarProperty AvatarImage{*this};
  carrom::Gender Gender = carrom::Gender::Unknown;
  std::int64_t Money = 0;  // chips
  std::string Hash;        // of the picture; saves a download
  std::string ImageUrl;
  bool IsMidWaySprite = false;
  bool isGlobalFriend = false;  // known from a leaderboard, not from the buddy list
  bool IsSelected = false;      // in a list to pick from

  void SetJid(std::string_view text);
  void SetGender(carrom::Gender gender) { Gender = gender; }
  bool IsGameFriend() const { return !FriendJid->IsEmpty(); }

  const std::string& getStatus() const { return m_status; }
  bool setStatus(std::string status);  // true when it is another one
  bool IsOnline() const;

  int CompareTo(const Friend& other) const;  // by name; without a name two are equal

  std::string m_status;  // changed through `setStatus`
};

// The player of this device. Their own chips stand apart from the `Money` that others see of a friend.
struct CurrentUser : Friend {
  CurrentUser() { FriendName.tell(Tell::Always); }
  CurrentUser(carrom::Gender gender, std::string name, std::string id);

  Property<std::int64_t> Money{*this, "Money"};
  Property<int> gems{*this, "gems"};  // diamonds
};

// The name and the picture that a guest chose.
struct GuestAvatarData {
  std::string name_;
  std::string fileName_;
};

// A predefined chat message.
struct PDMMessage : Notifying {
  PDMMessage(std::string message, bool isUserDefined, int messageId) : PdmMessageId(messageId) {
    PdmMessage = std::move(message);
    IsUserDefined = isUserDefined;
  }
  Property<std::string> PdmMessage{*this, "PdmMessage"};
  Property<bool> IsUserDefined{*this, "IsUserDefined"};  // the player added it
  int PdmMessageId = 0;
};

}  // namespace carrom
