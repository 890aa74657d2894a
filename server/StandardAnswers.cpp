/*
 * Puts together the answers of a service: fixed replies, table requests bound to the one `Tables`
 * object, and subjects that register their own answers when they are added. Two arrays map a
 * request's namespace to its handler. They are entered before the subjects are made, so that a
 * subject's answer, which replaces an earlier one, has the last word.
 */
#include "server/StandardAnswers.h"

#include "server/Notices.h"
#include "server/People.h"
#include "server/economy/Economy.h"
#include "server/play/Campaign.h"
#include "server/web/Pages.h"
#include "server/web/Promotions.h"
#include "server/web/SocialPictures.h"
#include "xmpp/XmppConstants.h"

namespace carrom::server {
namespace {

using X = XmppConstants;

// `Services::subject` finds only what has been added by then, so a subject that looks up another
// in its constructor has to come behind it.
void addSubjects(Services& services) {
  services.add<Pages>();
  services.add<People>();
  services.add<Campaign>();
  addEconomy(services);
  services.add<SocialPictures>();
  services.add<Promotions>();
  services.add<Notices>();
}

constexpr const char* kPhrases[] = {"Hello!",       "Good luck!", "Nice shot!", "Oops...",
                                    "Well played!", "Hurry up!",  "Thank you!", "One more game?"};

Result nothing(const Request&) { return {}; }
Result accepted(const Request& request) { return answerTo(request); }
Result stakes(const Request& request) { return answerTo(request, writeStakes); }
Result phrases(const Request& request) {
  return answerTo(request, [](Writer& query) {
    for (const char* phrase : kPhrases) query.text("pdm", phrase);
  });
}

// What is the same for everybody. A subject may answer in its place.
const std::pair<std::string_view, Result (*)(const Request&)> kPlainAnswers[] = {
    {X::ns_relay, nothing},  // a ping
    {X::NS_DEVICETOKEN, nothing},
    {"carrom:iq:currentuserupdate", accepted},  // the service has its own figures
    {"carrom:iq:achievementpostedfb", accepted},
    {"carrom:iq:ledgerdata", accepted},
    {"game:iq:chataction", accepted},
    {"game:iq:pdm", phrases},
    {"carrom:iq:levels", stakes},
    {"zelvo:iq:zelvogamelevels", stakes},
};

// Tables live in memory, and make their own transactions.
constexpr std::pair<const char*, Result (Tables::*)(const Request&)> kTableAnswers[] = {
    {"carrom:iq:jointable", &Tables::join},
    {"carrom:iq:createtable", &Tables::create},
    {"carrom:iq:invitations", &Tables::invitations},
    {"carrom:iq:invitefriend", &Tables::invite},
    {"carrom:iq:invitereply", &Tables::replyInvitation},
    {"game:iq:activetable", &Tables::activeTable},
    {"game:iq:joinactivetable", &Tables::comeBack},
    {"game:iq:playertableinfo", &Tables::whereIs},
    {"carrom:iq:leavetable", &Tables::leave},
    {"carrom:iq:cancelmatchmaking", &Tables::leave},
    {"carrom:iq:standup", &Tables::standUp},
    {"carrom:iq:chooseindex", &Tables::seat},
    {"carrom:iq:sendshot", &Tables::shot},
    {"carrom:iq:playagain", &Tables::playAgain},
    {"carrom:iq:pleasewait", &Tables::pleaseWait},
    {"game:iq:chatactions", &Tables::chatAction},
};

}  // namespace

Services& addStandardAnswers(GameService& service, TableTimes times, const Premises& premises) {
  const auto services = std::make_shared<Services>(service, times, premises);
  // The service holds on to the object from here. The table handlers below have a plain pointer
  // into it, and the caller gets a reference, so both are good only as long as the service keeps
  // it.
  service.keep(services);
  for (const auto& [ns, answer] : kPlainAnswers) service.answers.emplace(ns, answer);
  // Binding the tables object in front turns each member function into a call that takes the
  // request alone, like the plain answers.
  for (const auto& [ns, answer] : kTableAnswers)
    service.answers.emplace(ns, std::bind_front(answer, &services->tables));
  addSubjects(*services);
  return *services;
}

}  // namespace carrom::server
