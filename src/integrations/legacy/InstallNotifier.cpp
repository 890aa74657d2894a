/*
 * Sends reports of an install and of a user as GET requests whose query lists fixed names in a
 * fixed order. Each Notify call moves to the main thread, reads or queues what LocalStorage keeps,
 * lets addressOf build the address and starts a coroutine on the storage object. The coroutine
 * waits for the reply and passes it to a completion, which queues the report's flag on success or
 * writes a log line. The install flag, once stored, stops later install reports.
 */
#include "integrations/legacy/InstallNotifier.h"

#include <map>

#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "integrations/legacy/LocalStorage.h"
#include "platform/Platform.h"

namespace carrom::ZelvoInstallNotifier {
namespace {

using engine::HttpReply;
using engine::Sequence;
using Values = std::map<std::string, std::string>;

// Use it only inside a step given to onMainThread, as the callers here do, because the instance is
// made on demand there.
LocalStorage& storage() { return *LocalStorage::Instance(); }

// --- The queries

constexpr const char* kInstallNames =
    "deviceId referral app operator source platform version device_oem device_model device_osver "
    "user fbToken guestToken";
constexpr const char* kUserNames =  // the two tokens follow, the given one first
    "deviceId user app operator platform source version device_oem device_model device_osver referral";

DeviceInfo thisDevice() {
  return {Helper::GetApplicationPackageName(),
          Helper::GetAppVersionName(),
          Helper::GetOperator(),
          Helper::getDeviceOEM(),
          Helper::GetOSVersion(),
          Helper::GetDeviceModel(),
          Helper::GetDeviceId()};
}

// The query has these names in this order, each with its value of `values`, of the device, or an empty one.
std::string addressOf(const std::string& names, Values values, InstallNotifier::Info info) {
  // A given info replaces the platform's facts as a whole: a field left empty in it stays empty in
  // the query.
  const DeviceInfo device = info ? *info : thisDevice();
  // insert skips a key that is already present, so a value passed in by the caller wins over the
  // device's.
  values.insert({{"deviceId", device.DeviceId},
                 {"app", device.AppName},
                 {"operator", device.Operator},
                 {"platform", InstallNotifier::PLATFORM},
                 {"version", device.AppVersion},
                 {"device_oem", device.DeviceOEM},
                 {"device_model", device.DeviceModel},
                 {"device_osver", device.DeviceOSVersion}});
  std::vector<std::string> pairs;
  // A name without a value still appears, as in "fbToken=", because operator[] yields an empty
  // text for it. Spaces are sent as plus signs: "My Phone" becomes "My+Phone".
  for (const std::string& name : split(names, ' '))
    pairs.push_back(name + "=" + replaceAll(escapeUrl(values[name]), "%20", "+"));
  if (const auto place = Helper::GetLocation())
    pairs.push_back("lat=" + writeRounded(place->latitude) + "&long=" + writeRounded(place->longitude));
  return fill(InstallNotifier::NOTIFY_URL(), {join(pairs, "&")});
}

// --- Sending

struct Report {
  const char* name;
  LocalStorage::Event_Type flag;
};
constexpr Report kInstall{"Install", LocalStorage::Event_Type::SERVER_NOTIFIED};
constexpr Report kUser{"User", LocalStorage::Event_Type::USER_NOTIFIED};

using Completion = std::function<void(const HttpReply&)>;

// Both parameters are taken by value on purpose: the coroutine keeps its own copies while it
// waits, whereas references could outlive the caller's objects.
Sequence send(std::string url, Completion completed) {
  const HttpReply reply = co_await engine::get(url);
  completed(reply);
}

void startSending(const std::string& url, const Completion& completed) {
  LocalStorage::onMainThread([=] { storage().start(send(url, completed)); });
}

// Only the standard words: an answer's own may repeat the query.
std::string meaningOf(int status) {
  static const std::map<int, std::string> kWords = {
      {400, "Bad Request"},           {401, "Unauthorized"}, {403, "Forbidden"},          {404, "Not Found"},
      {500, "Internal Server Error"}, {502, "Bad Gateway"},  {503, "Service Unavailable"}};
  const auto found = kWords.find(status);
  return found == kWords.end() ? "Error" : found->second;
}

void markAsDone(Report report) {
  LocalStorage::onMainThread([=] { storage().RunOnMainThread(report.flag, true); });
}

void endDownload(Report report, const HttpReply& reply) {
  if (reply.ok()) return markAsDone(report);
  // Without a transport failure the server did answer, so the status speaks: 404 gives "404 Not
  // Found", 418 gives "418 Error". Otherwise the error text is cut at its first '?'; if it has
  // none, find returns npos and substr keeps it whole.
  const std::string error = reply.failure == HttpReply::Failure::kNone
                                ? std::to_string(reply.status) + " " + meaningOf(reply.status)
                                : reply.error.substr(0, reply.error.find('?'));
  log(fill("Install Tracking Error On {0} Notification {1}", {report.name, error}));
}

// Only an exact 200 sets the flag here, while endDownload takes whatever ok() accepts. A transport
// failure ends without flag or log line.
void endRequest(Report report, const HttpReply& reply) {
  if (reply.failure != HttpReply::Failure::kNone) return;
  if (reply.status == 200) markAsDone(report);
  if (!reply.ok())
    log(fill("HttpStatusCode {0}, HttpStatusMessage {1}",
             {std::to_string(reply.status), meaningOf(reply.status)}));
}

Sequence download(Report report, const std::string& url) {
  return send(url, std::bind_front(endDownload, report));
}

}  // namespace

std::optional<Helper::Position> Helper::GetLocation() {
  Location& service = *Platform::get().location;
  if (!service.enabledByUser()) return {};
  const Location::Reading last = service.last();
  // A zero in either coordinate counts as no reading, and the query then carries no lat and long.
  if (last.latitude == 0 || last.longitude == 0) return {};
  return Position{static_cast<float>(last.latitude), static_cast<float>(last.longitude)};
}

InstallNotifier InstallNotifier::Instance;

std::string InstallNotifier::NOTIFY_URL() { return setting("install_address") + "/it.php?{0}"; }

void InstallNotifier::NotifyInstall(Text source, Info info) {
  LocalStorage::onMainThread([=, this] {
    // With nothing stored, "NO_REF" goes on to the other overload, which stores it, so later user
    // reports carry it too.
    const std::string stored = storage().StoredReferrer();
    NotifyInstall(stored.empty() ? NO_REFERRER : stored, source, info);
  });
}

void InstallNotifier::NotifyInstall(Text referer, Text source, Info info) {
  LocalStorage::onMainThread([=, this] {
    if (storage().IsServerNotified()) return;
    storage().StoredReferrer(referer);
    const Values values{{"referral", referer}, {"source", source}};
    storage().start(StartInstallNotificationWWW(addressOf(kInstallNames, values, info)));
  });
}

void InstallNotifier::NotifyUser(Text source, Text user, Text token, Info info) {
  LocalStorage::onMainThread([=, this] {
    Values values{
        {"user", user}, {"source", source}, {"referral", storage().StoredReferrer()}, {"fbToken", token}};
    // A guest is identified by a hash of the user between two settings. The query then has
    // guestToken filled and, after it, an empty fbToken.
    if (token.empty())
      values["guestToken"] =
          Helper::CalculateMD5Hash(setting("guest_token_prefix") + user + setting("guest_token_suffix"));
    const std::string tokens = token.empty() ? " guestToken fbToken" : " fbToken guestToken";
    storage().start(StartUserNotificationWWW(addressOf(kUserNames + tokens, std::move(values), info)));
  });
}

Sequence InstallNotifier::StartInstallNotificationWWW(Text url) { return download(kInstall, url); }
Sequence InstallNotifier::StartUserNotificationWWW(Text url) { return download(kUser, url); }

void InstallNotifier::StartInstallNotificationClient(Text url) {
  startSending(url, std::bind_front(endDownload, kInstall));
}
void InstallNotifier::StartUserNotificationClient(Text url) {
  startSending(url, std::bind_front(endDownload, kUser));
}

void InstallNotifier::StartInstallNotificationWebRequest(Text url) {
  // Bound through this, the call is virtual, so an override of the completion is the one that
  // runs. The notifier must still exist when the reply arrives.
  startSending(url, std::bind_front(&InstallNotifier::OnInstallNotificationRequestStarted, this));
}
void InstallNotifier::StartUserNotificationWebRequest(Text url) {
  startSending(url, std::bind_front(&InstallNotifier::OnUserNotificationRequestStarted, this));
}
void InstallNotifier::OnInstallNotificationRequestStarted(const HttpReply& result) {
  endRequest(kInstall, result);
}
void InstallNotifier::OnUserNotificationRequestStarted(const HttpReply& result) { endRequest(kUser, result); }

}  // namespace carrom::ZelvoInstallNotifier
