/*
 * Packs striker moves, aim samples and formation turns into messages for the other player, and
 * unpacks the same messages on arrival. Each sending method fills one query element through say,
 * and the listener for that element name reads the fields back with samples and raises its event.
 * Element and field names must therefore match on both sides. The sender is taken from the
 * message's own address, not from a field in the query.
 */
#include "requests/table/RelayTasks.h"

namespace carrom {

using X = XmppConstants;

namespace {

std::vector<float> samples(const Reader& query, std::string_view name) {  // what is no number counts as 0
  std::vector<float> all;
  // A bad text keeps its slot, so the sample lists of one message still line up by index: "1.5",
  // "abc", "2" becomes 1.5, 0, 2.
  for (const auto& text : query.texts(name)) all.push_back(static_cast<float>(toDouble(text)));
  return all;
}

}  // namespace

XmppReturnStatus MoveStrikerTask::MoveStriker(const Jid& toPlayer, const Jid& tableId,
                                              const StrikerMoveData& data) {
  return say(toPlayer, "query", [&](Writer& query) {
    query.text("tableid", tableId.Str()).decimals("move_x", data.moveX).capitalFlag("is_held", data.isHeld);
  });
}

XmppReturnStatus StrikerAimTask::AimStriker(const Jid& toPlayer, const Jid& tableId,
                                            const StrikerAimData& data) {
  return say(toPlayer, "aim_query", [&](Writer& query) {
    query.text("tableid", tableId.Str());
    query.decimals("aim_x", data.moveX).decimals("aim_y", data.moveY).decimals("aim_angle", data.angle);
  });
}

XmppReturnStatus CarromenRotatetask::RotateCarrommen(const Jid& toPlayer, const Jid& tableId,
                                                     const RotateCarromenData& data) {
  return say(toPlayer, "rot_query", [&](Writer& query) {
    query.text("tableid", tableId.Str())
        .decimals("rot_angle", data.angle)
        .decimal("shot_time", data.shotTime);
  });
}

void MoveStrikerListenerTask::received(const Push& push) {
  StrikerMoveData move;
  move.moveX = samples(push.query, "move_x");
  move.isHeld = push.query.flag("is_held");
  move.sender = push.from.BareJid();
  OnStrikerPosReceived(push.query.text("tableid"), move);
}

void StrikerAimListnerTask::received(const Push& push) {
  StrikerAimData aim;
  aim.moveX = samples(push.query, "aim_x");
  aim.moveY = samples(push.query, "aim_y");
  aim.angle = samples(push.query, "aim_angle");
  aim.sender = push.from.BareJid();
  OnAimDataReceived(push.query.text("tableid"), aim);
}

void CarrommenRoateListenertask::received(const Push& push) {
  RotateCarromenData turn;
  // The event is raised for an error stanza too, so handlers must look at isError before they use
  // the angles.
  turn.isError = push.stanza.Attr(X::QN_TYPE) == X::STR_ERROR;
  turn.angle = samples(push.query, "rot_angle");
  turn.shotTime = push.query.strict<float>("shot_time");
  turn.sender = push.from.BareJid();
  onRotateCarrommenDataReceived(push.query.text("tableid"), turn);
}

}  // namespace carrom
