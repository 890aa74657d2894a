/*
 * Builds what a match adds to the HUD and stores each piece in the field of
 * `ListOfCommonIngameEle` by which it is reached later. Small builders stand on one another:
 * `buildTitled` and `buildProfile` extend `buildScreen`, which wraps a dialog, while `buildCover`
 * turns a dialog into a sheet with a spinner. Buttons and crosses are bound to member functions of
 * the HUD as they are made, so the code keeps no state of its own.
 */
#include "scene/hud/MultiPLayerIngameUIGovernorLayout.h"

#include "scene/ListOfCommonIngameEle.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/navigation/Tap.h"
#include "shell/profile/PlayerProfileScript.h"
#include "social/IngameInvitationPanel.h"
#include "social/chat/ChatScreenPanel.h"
#include "ui/Theme.h"

namespace carrom {

namespace {

using Hud = MultiPLayerIngameUIGovernor;
using Action = void (Hud::*)();

Object& buildButton(Object& parent, const char* name, const char* itsIcon, Hud& hud, Action action) {
  Button& made = roundButton(parent, name, at(kCentre, vec2(kTouch)), itsIcon);
  tap(made, hud, action);
  return made.object();
}

// Darkens the board and takes its touches. Its first child is a box, and carries the text as well.
Object& buildCover(Object& parent, const char* name, const char* itsIcon, const std::string& words,
                   float dark) {
  // The dialog gives its box, whose parent is the whole layer. The shade it brings is destroyed,
  // which makes the box the first child, and a picture on the layer itself darkens instead, by 0.4
  // or 0.7 depending on the caller.
  Object& box = dialog(parent, name, {250, 170});
  Object& layer = *box.parent();
  layer.child("Shade")->destroy();
  layer.add<Picture>(faded(kNight, dark));
  layer.add<Entrance>(vec2(0));
  Text& text = box.add<Text>(words, 56 / 3.f, Weight::kHeavy);
  text.colour = kCream;
  text.align = {0.5f, 0.22f};
  // Groove and spinner share this place and the width of 4, so that one runs inside the other. The
  // icon begins 16 lower, half of 68 - 36, which puts it in the middle of the ring.
  const Place ring = at(kTop, vec2(68), {0, -4 * kGrid});
  shape(box, "Groove", ring, kWell).ring = 4;
  spinner(box, "Spinner", ring).ring = 4;
  icon(box, "Icon", at(kTop, vec2(36), {0, -4 * kGrid - 16}), itsIcon, kGold);
  return layer;
}

// A dialog with a cross in its corner; gives its panel.
Object& buildScreen(Object& parent, const std::string& name, vec2 size, Hud& hud, Action close) {
  Object& box = dialog(parent, name + "Screen", size);
  // The layer is called "ProfileScreen", the box "Profile" and the cross "CloseProfile".
  // `buildProfile` finds the cross by that name.
  box.name = name;
  tap(roundButton(box, "Close" + name, at(kTopRight, vec2(kTouch), vec2(-2.5f * kGrid)), "close"), hud,
      close);
  return box;
}

// The same with a heading, hidden.
Object& buildTitled(Object& parent, const std::string& name, const char* title, vec2 size, Hud& hud,
                    Action close) {
  Object& box = buildScreen(parent, name, size, hud, close);
  label(box, "Heading", acrossTop(kTouch, 2.5f * kGrid, 4 * kGrid), title, kHeadingType, kLeft);
  // Hides the layer, not just the box, as otherwise the shade would stay over the board.
  box.parent()->setActive(false);
  return box;
}

Object& buildProfile(Object& parent, Hud& hud) {
  Object& box = buildScreen(parent, "Profile", {590, 340}, hud, &Hud::OnCrossprofileClicked);
  auto& card = box.add<PlayerProfileScript>();
  card.BackButton = box.child("CloseProfile");
  label(box, "Heading", at(kTopLeft, {280, kTouch}, {218, -2.5f * kGrid}), "Profile", kHeadingType, kLeft);
  buildProfileCard(box, card, 68);
  return *box.parent();
}

}  // namespace

void buildMatchElements(Hud& hud, ListOfCommonIngameEle& common, Object& buttons, Object& layers) {
  common.ChatButtonGameObj = buildButton(buttons, "ChatButton", "chat", hud, &Hud::OnChatButtonClciked);
  Object& preview = group(common.ChatButtonGameObj, "Preview", at(kTopRight, {140, 20}, {0, 24}));
  label(preview, "Text", filling(), "", kSmallType, kRight).marked = false;
  // Comes before the icon that `buildButton` has already put in.
  preview.moveToFirst();
  preview.setActive(false);

  // Both chat buttons call the same method. This one differs in its looks alone: a paler icon with
  // a red bar across it.
  common.ChatButtonOffGameObj = buildButton(buttons, "ChatOffButton", "chat", hud, &Hud::OnChatButtonClciked);
  common.ChatButtonOffGameObj->child("Icon")->get<Picture>()->colour = faded(kPale, 0.6f);
  shape(common.ChatButtonOffGameObj, "Stroke", at(kCentre, {32, 3}), kDanger, 1.5f)
      .object()
      .setLocalAngles({0, 0, 45});

  common.InviteScreenButtonGameObj =
      buildButton(buttons, "InviteButton", "friends", hud, &Hud::OnInviteScreenClicked);
  common.InviteScreenButtonGameObj->add<Entrance>(vec2(0), 0.5f);
  Picture& badge = shape(common.InviteScreenButtonGameObj, "Badge", at(kTopRight, vec2(19), vec2(3)), kDanger,
                         Picture::kRoundEnds);
  label(badge.object(), "Count", filling(), "", {12, Weight::kHeavy});

  Object& chat = buildTitled(layers, "Chat", "Chat", {540, 356}, hud, &Hud::OnCrossChatClicked);
  common.ChatScreenObj = buildChatPanel(chat).object();
  Object& invitations =
      buildTitled(layers, "Invite", "Invitations", {580, 318}, hud, &Hud::CloseFriendInviteScreen);
  common.IngameFriendInvitesScreenGameObj = buildInvitationPanel(invitations).object();
  common.ProfileScreenObj = buildProfile(layers, hud);
  common.winOverlay = buildCover(layers, "WinOverlay", "trophy",
                                 "The match is decided\n<color=#a9b6bd>One moment…</color>", 0.4f);
  // Has no words yet; they can be set later on the text of its box.
  common.TopLayerObj = buildCover(layers, "ConnectionLost", "globe", "", 0.7f);
}

}  // namespace carrom
