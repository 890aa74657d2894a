/*
 * Keeps reports for the service in the preferences until they can be sent, and results until the
 * service has decided on them. Each report belongs to an account, and only those of the last login
 * are sent or struck out. Results go out through MainApp::SendCTWinnerPacket, which calls
 * keepResult, and the answers come back through the events of MainApp into answered and refused.
 * In memory, sent_ holds the events whose answer is awaited, and late_ those whose answer the
 * player is to be told; a logout empties both.
 */
#include "app/UnsentReports.h"

#include <algorithm>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "records/AppSettings.h"
#include "records/TourneyErrors.h"
#include "service/CarromJabber.h"
#include "tourney/entry/Entry.h"

namespace carrom {
namespace {

struct Report {
  std::string account, kind, value, eventId;
};

std::string account() { return AppSettings::Instance().LastLoginID; }

std::vector<Report> load() {
  std::vector<Report> all;
  // One report a line, its four fields parted by tabs. A line with another number of fields is
  // passed over, and is gone after the next save.
  for (const std::string& line : split(preferences().getText(UnsentReports::kKey), '\n'))
    if (const auto fields = split(line, '\t'); fields.size() == 4)
      all.push_back({fields[0], fields[1], fields[2], fields[3]});
  return all;
}

// On the disk at once: a kill may neither lose a report nor bring back one that has left.
void save(const std::vector<Report>& all) {
  std::vector<std::string> lines;
  for (const auto& [owner, kind, value, eventId] : all)
    lines.push_back(join({owner, kind, value, eventId}, "\t"));
  preferences().setText(UnsentReports::kKey, join(lines, "\n"));
  preferences().flush();
}

void add(Report report) {
  auto all = load();
  all.push_back(std::move(report));
  save(all);
}

// Of the account that was logged in last.
template <class Condition>
bool strikeOut(const Condition& condition) {  // whether there was any
  auto all = load();
  // Reports of other accounts stay, and the disk is written only when something was removed.
  if (!std::erase_if(all, [&](const Report& one) { return one.account == account() && condition(one); }))
    return false;
  save(all);
  return true;
}
bool dropResult(const std::string& eventId) {
  return strikeOut([&](const Report& one) { return one.kind == "result" && one.eventId == eventId; });
}

}  // namespace

UnsentReports& unsentReports() { return *core().object().get<UnsentReports>(); }

UnsentReports::UnsentReports(MainApp& app) : app_(app) {
  subscriptions += app.OnLoggedOutHit.listen([this] {
    sent_.clear();
    late_.clear();
    entriesAsked = 0;
  });
  subscriptions += app.OnCTWinnerSuccess.listen([this](const CTWinnerData& result) {
    answered(result.eventId,
             "Your last result has been sent now.\nYour rank is " + std::to_string(result.MyRank) + ".");
  });
  on(app.OnCTWinnerError, *this, &UnsentReports::refused);
  // A result names no play: the service would take an older one for the new entry.
  subscriptions += app.OnStartTourneySuccess.listen([](Text eventId) { dropResult(eventId); });
  subscriptions +=
      app.OnStartTourneyError.listen([this](Text) { entriesAsked = std::max(entriesAsked - 1, 0); });
}

bool UnsentReports::canSend() const { return connected() && app_.GetJabberState() == XmppState::STATE_OPEN; }

void UnsentReports::keepResult(Text score, Text eventId) {
  const auto same = [&](const Report& one) { return one.account == account() && one.eventId == eventId; };
  // The first result kept for an event stays; a later score for the same event doesn't replace it.
  if (std::ranges::none_of(load(), same)) add({account(), "result", score, eventId});
  if (canSend()) sent_.insert(eventId);
  late_.erase(eventId);
}

void UnsentReports::keep(Text kind, Text value) { add({account(), kind, value, "-"}); }

bool UnsentReports::holds(Text kind, Text value) {
  // True means that the report was kept for later, false that the connection is open and nothing
  // was stored.
  if (canSend()) return false;
  keep(kind, value);
  return true;
}

void UnsentReports::send() {
  if (!canSend()) return;
  const auto all = load();
  // Videos and claims leave the disk before they are sent from the copy, so none is sent twice.
  // Results stay until they are answered.
  strikeOut([](const Report& one) { return one.kind != "result"; });
  for (const auto& [owner, kind, value, eventId] : all) {
    if (owner != account()) continue;
    if (kind == "video") app_.SendPacketForVideo();
    if (kind == "claim" && app_.spinData) app_.getClaimReward(value);  // else the wheel offers it again
  }
  // During a tourney game the results are sent without news for the player.
  sendResults(navigator().currentScreen != screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY);
}

void UnsentReports::sendResults(bool tell) {
  if (!canSend()) return;
  for (const auto& [owner, kind, value, eventId] : load())
    if (owner == account() && kind == "result" && !sent_.contains(eventId)) {
      app_.SendCTWinnerPacket(value, eventId);
      // Has to follow the send, because keepResult runs within it and takes the event out of
      // late_.
      if (tell) late_.insert(eventId);
    }
}

void UnsentReports::refused(Text error, Text eventId) {
  if (isUndecided(error)) {
    // The result stays on the disk. Out of sent_, it goes out again with the next sendResults; an
    // unanswered one waits until the logout clears sent_.
    if (error != kResultUnanswered) sent_.erase(eventId);  // else a new login follows
    return;
  }
  const bool isNews =
      answered(eventId, "Your last result was sent now, but doesn't count.\n" + readable(error));
  // The tokens are added only if the result was still kept, so a repeated refusal doesn't give
  // them twice.
  if (isNews && error == kTokensAreBack) app_.updateToken(listedTourney(eventId)->TokenCost);
}

bool UnsentReports::answered(Text eventId, Text news) {
  sent_.erase(eventId);
  // The erase also asks whether the player was to be told, so the news shows once.
  if (late_.erase(eventId)) showGain("Tourney", news);
  return dropResult(eventId);
}

}  // namespace carrom
