/*
 * Gives a player a picture that is never missing, tells listeners when the address or the status
 * changes, and compares players by name. A picture equal to the shared one is stored as none, so
 * reading falls back to the shared one while `own` still shows that the player has no other.
 */
#include "records/Friend.h"

#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/Assets.h"
#include "records/AppData.h"
#include "records/FriendStore.h"

namespace carrom {

AvatarProperty& AvatarProperty::operator=(PictureBytes image) {
  Property::operator=(image == Friend::DEFAULT_IMAGE_MALE() ? PictureBytes() : std::move(image));
  return *this;
}

const PictureBytes& AvatarProperty::operator()() const {
  return own() ? own() : Friend::DEFAULT_IMAGE_MALE();
}

const PictureBytes& Friend::DEFAULT_IMAGE_MALE() {
  static const PictureBytes picture = make<const std::string>(
      engine::readAsset("pictures/" + std::string(DEFAULT_FILE_PATH_MALE) + ".png").value_or(""));
  return picture;
}

Friend::Friend(carrom::Gender gender, std::string name, std::string id, std::string_view jid) {
  FriendId = std::move(id);
  FriendName = std::move(name);
  SetJid(jid);
  SetGender(gender);
}

void Friend::SetJid(std::string_view text) {
  FriendJid = Jid(text);
  // `IsGameFriend` is worked out from the address and has no property of its own, so its listeners
  // hear of a change only from here.
  PropertyChanged(*this, "IsGameFriend");
}

bool Friend::setStatus(std::string status) {
  if (status == m_status) return false;
  m_status = std::move(status);
  PropertyChanged(*this, "IsOnline");
  return true;
}

bool Friend::IsOnline() const { return lower(m_status) == AppData::ONLINE_STATUS; }

int Friend::CompareTo(const Friend& other) const {
  // Being equal to everyone is no consistent order: a sort must first set the nameless apart, as
  // `compareByName` does.
  if (FriendName->empty() || other.FriendName->empty()) return 0;
  return compareNames(FriendName(), other.FriendName());
}

CurrentUser::CurrentUser(carrom::Gender gender, std::string name, std::string id)
    : Friend(gender, std::move(name), std::move(id), "dummyjid@" + setting("placeholder_domain")) {
  FriendName.tell(Tell::Always);
}

}  // namespace carrom
