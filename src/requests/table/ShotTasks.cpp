/*
 * Sends the result of a shot to the table and turns answers and broadcasts back into shot records.
 * The newer form writes its fields through shared helpers and reads the acknowledgement with
 * acknowledgedShot, while its listener parses the broadcast field by field. The older form has a
 * single parser, strikerShotOf, for both its answer and its broadcast, so the field names written
 * by its GetStrikerShot must stay in step with that parser.
 */
#include "requests/table/ShotTasks.h"

#include "requests/ShotFields.h"

namespace carrom {

using X = XmppConstants;

RequestKind ShotSendTask::kind{"carrom:iq:sendshot", X::STR_SET, "ShotSendTask"};
RequestKind StrikerShotTask::kind{"carrom:iq:strikershot", X::STR_SET, "StrikerShotTask"};

XmppReturnStatus ShotSendTask::GetStrikerShot(const Jid& tableId, const SendShotData& shotData) {
  // Stored on the task because both outcomes need it later: succeeded puts it into the shot, and
  // failed passes it to the error event.
  isCashTourney_ = shotData.isCashTourney;
  return ask(tableId, [&](Writer& query) {
    query.text("activecarromen", shotData.activeCarromenPositions);
    // A tourney id is written only for a cash tourney shot; otherwise TourneyId is ignored.
    if (isCashTourney_) query.text("tid", shotData.TourneyId);
    writeOutcome(query, shotData);
    writeFouls(query, shotData);
    writeScore(query, shotData);
  });
}

void ShotSendTask::succeeded(const Answer& answer) {
  SendShotData shot = acknowledgedShot(answer.query);
  // Taken from the request, not from the answer.
  shot.isCashTourney = isCashTourney_;
  OnSendShotSuccess(shot);
}

void SendShotListenerTask::received(const Push& push) {
  SendShotData shot;
  shot.activeCarromenPositions = push.query.text("activecarromen");
  shot.pottedCarromen = push.query.strictIds("pottedcarromen");
  // Without this element the shot keeps the state it was built with.
  if (const Reader word = push.query.child("carromenstate")) shot.carromenState = stateOf(word);
  for (const Reader& foul : push.query.each("carromenfoul")) {
    const int piece = Reader::exactly<int>("carromenfoulname", foul.text("carromenfoulname"));
    const glm::vec2 place(foul.number<float>("carromenfoulpositionx"),
                          foul.number<float>("carromenfoulpositiony"));
    // A piece may be named in one foul only. emplace refuses a second entry for the same piece,
    // and the throw leaves before the event is raised, so handlers see no half-read shot.
    if (!shot.foulGoti.emplace(piece, place).second) throw BadField("carromenfoulname");
  }
  shot.shotTime = Reader::exactly<float>("shottime", push.query.text("shottime"));
  shot.myScore = push.query.number<int>("myscore");
  OnSendShotReceived(push.table(), shot);
}

// --- The older form

namespace {

StrikerShotData strikerShotOf(const Reader& query) {
  StrikerShotData shot;
  shot.handpositionX = query.number<float>("handpositionx");
  shot.handpositionY = query.number<float>("handpositiony");
  shot.angle = query.number<float>("angle");
  shot.force = query.number<float>("force");
  shot.strikerX = query.number<float>("strikerx");
  // Here a repeated name is no error: the later position replaces the earlier one.
  for (const Reader& piece : query.each("activecarromen"))
    shot.activeCarromenPositions[piece.text("activecarromenname")] = {
        piece.number<float>("activecarromenpositionx"), piece.number<float>("activecarromenpositiony")};
  shot.pottedCarromen = query.strictIds("pottedcarromen");
  // This form holds a list of states in the order received, where the newer one holds a single
  // state.
  for (const Reader& word : query.each("carromenstate")) shot.carromenState.push_back(stateOf(word));
  return shot;
}

}  // namespace

XmppReturnStatus StrikerShotTask::GetStrikerShot(const Jid& tableId, const StrikerShotData& shotData) {
  return ask(tableId, [&](Writer& query) {
    query.decimal("handpositionx", shotData.handpositionX).decimal("handpositiony", shotData.handpositionY);
    query.decimal("angle", shotData.angle).decimal("force", shotData.force);
    query.decimal("strikerx", shotData.strikerX);
    // Each piece gets its own child element, which keeps its name and both coordinates together.
    // Potted pieces and states are single values and are written as repeated plain fields.
    for (const auto& [name, place] : shotData.activeCarromenPositions)
      query.child("activecarromen")
          .text("activecarromenname", name)
          .decimal("activecarromenpositionx", place.x)
          .decimal("activecarromenpositiony", place.y);
    for (const int piece : shotData.pottedCarromen) query.number("pottedcarromen", piece);
    for (const auto state : shotData.carromenState) query.text("carromenstate", carromenStateWords.of(state));
  });
}

void StrikerShotTask::succeeded(const Answer& answer) { OnStrikerShotSuccess(strikerShotOf(answer.query)); }

void StrikerShotListenerTask::received(const Push& push) {
  OnStrikerShotReceived(push.table(), strikerShotOf(push.query));
}

}  // namespace carrom
