/*
 * Gives scripts a command that starts the game as a guest with a name of its own.
 */
#include "program/PeopleScript.h"

#include "program/AutoPlayer.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"

namespace carrom {
namespace {

Sequence comeAsGuest(ScriptRunner& script, ScriptArguments name) {
  // Id and name are set first, because agreeToLogin() lets the login go ahead with what is there.
  AppSettings::Instance().GuestId = "guest_" + DeviceHelper::GetDeviceId();
  AppSettings::AddOrUpdateValue(AppData::GUEST_NAME, name.text(0));
  co_await script.waitUntil(agreeToLogin);
  co_await script.waitUntil(isWelcomed);
}

}  // namespace

void addPeopleWords(ScriptWords& words) {
  words.commands["guest"] = {"NAME", "logs a new player in under that name", comeAsGuest};
}

}  // namespace carrom
