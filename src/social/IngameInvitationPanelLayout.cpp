/*
 * Builds the widgets of the invitation panel and of its rows, and wires the two answer buttons to
 * the row's script. The panel gets buildRow as its row builder, so rows are made later, when it
 * lists invitations.
 */
#include "shell/navigation/Tap.h"
#include "social/IngameInvitationPanel.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

void buildRow(Object& row) {
  constexpr float kAnswer = 88;
  shapeRow(row, IngameInvitationPanel::kRowHeight, IngameInvitationPanel::kRowHeight);
  auto& script = row.add<InGameInviteScreenButton>();
  const RowLook look = listRow(row, false, 0, 2 * kAnswer + 2 * kGrid);
  look.ground.colour = kWell;
  look.title.size = 14;
  script.Image_ = look.face;
  script.Message = look.title;
  script.stake = look.line;
  // Reject lies 102 from the right edge and accept 8; with a width of 88 that leaves a gap of 6.
  const auto place = [](float right) { return at(kRight, {kAnswer, kTouch}, {-right, 1}); };
  tap(button(row, "RejectInvitation", place(kAnswer + 14), "REJECT"), script,
      &InGameInviteScreenButton::OnReject);
  tap(playButton(row, "AcceptInvitation", place(8), "ACCEPT"), script, &InGameInviteScreenButton::OnAccept);
}

}  // namespace

IngameInvitationPanel& buildInvitationPanel(Object& box) {
  auto& screen = box.parent()->add<IngameInvitationPanel>();
  // The list and the text for an empty list share this place, since whenEmpty is active just when
  // there are no rows.
  const Place below = filling(3 * kGrid, 7 * kGrid, 3 * kGrid, 13 * kGrid);
  screen.useList(list(box, "Invitations", below));
  screen.Button = buildRow;
  screen.whenEmpty = paragraph(box, "Empty", below, "Nobody is waiting for your answer.").object();
  label(box, "Warning", acrossBottom(20, 2 * kGrid, 4 * kGrid), "If you accept, you give up this match.",
        kSmallType);
  return screen;
}

}  // namespace carrom
