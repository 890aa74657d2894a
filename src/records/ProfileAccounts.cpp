/*
 * Works out the account for the next login and the one of the last login from what AppSettings
 * keeps: with an access token the next is the social account, without one the guest.
 */
#include "records/ProfileAccounts.h"

#include "records/AppData.h"
#include "records/AppSettings.h"

namespace carrom {
namespace {

std::string guestAccount() { return "guest@" + AppData::HOST_GUEST(); }
std::string socialAccount(const std::string& id) { return "fb_" + id + "@" + AppData::HOST_FACEBOOK(); }

}  // namespace

std::string nextAccount() {
  const AppSettings& kept = AppSettings::Instance();
  return kept.FacebookAccessToken().empty() ? guestAccount() : socialAccount(kept.FacebookAccountId);
}

std::string lastAccount() {
  const auto id = AppSettings::GetValueOrDefault<std::string>("lastloginid", "");
  if (id.empty()) return "";
  const bool isDigest = id.size() == 32 && id.find_first_not_of("0123456789abcdef") == id.npos;  // a guest's
  // An id of such a shape that equals the kept account id still counts as social.
  return isDigest && id != AppSettings::Instance().FacebookAccountId() ? guestAccount() : socialAccount(id);
}

}  // namespace carrom
