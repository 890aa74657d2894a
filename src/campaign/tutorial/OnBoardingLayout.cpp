/*
 * Builds the tutorial's scene and its widgets, and keeps both fitted to the window. buildTutorial
 * makes the board, the discs, the aim and the hints on the board and hands them to OnBoardingNew,
 * while buildTutorialUI does the same with slider, cards and note for OnBoardingUIScript. Two
 * components work on after that: Stage places the camera and the drawn hand, and Sides places the
 * widgets and chooses the note. Both take their measures from Room::now, so board and widgets
 * agree, and both read the state of OnBoardingNew without changing it.
 */
#include "campaign/tutorial/OnBoardingLayout.h"

#include <algorithm>

#include "board/BoardLayout.h"
#include "board/BoardLook.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "board/restrictYDirection.h"
#include "campaign/tutorial/HintAnimations.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/scene/Resource.h"
#include "records/AppSettings.h"
#include "scene/hud/PowerSlider.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

using enum OnBoardingNew::onBoardStateEnum;
using enum Tween::Style;

// At the rim of the pocket, so that a hit at its middle pots it wherever the striker stands.
constexpr vec3 kPiecePlace{34.65f, kRestHeight, 32.9f};
// A piece that passes the middle of a pocket as near as this falls in.
constexpr float kLockRadius = 1.3f;

constexpr vec2 kHintSize{168, 124};

// How the window is shared, in the units of widgets. In a narrow one the board gives way to the hints.
struct Room {
  // The slider stands on the opposite side, so one sign is enough to mirror the whole layout.
  float side;  // of the hints: 1 is the right one
  float board, hints, slider;

  static Room now() {
    constexpr float kForBoard = 450, kForHints = kHintSize.x + 5 * kGrid, kForSlider = 92;
    const vec2 window = Engine::get().screen;
    const float width = window.x / window.y * Canvas::kHeight;
    // In a narrow window the hints keep their least width, the slider gets exactly 92 and the
    // board takes what is left. In a wide one the board stays at 450 and the hints get half of the
    // rest, but never less than their least width; the slider has the remainder.
    const float board = std::min(kForBoard, width - kForHints - kForSlider);
    const float hints = std::max(kForHints, (width - board) / 2);
    return {AppSettings::Instance().PowerStrikerPosition ? 1.f : -1.f, board, hints, width - board - hints};
  }
};

// --- The board

// Keeps the board in its room, and brings out what belongs to the tutorial's state: the drawn hand, whose
// finger holds the striker or leads the aim, and the light around the pocket.
class Stage : public Component {
 public:
  Ref<Object> finger, pocketMark;

 protected:
  void onEnable() override { fitCamera(); }
  // Fits the camera again each frame, so a changed window or a changed side for the slider shows
  // at once.
  void onLateFrame() override {
    constexpr float kLead = 26;  // how far up the line the finger leads it
    fitCamera();
    const OnBoardingNew& tutorial = *object().get<OnBoardingNew>();
    const auto state = tutorial.onBoardingState;
    const bool placing = state == ANIMATE_MOVE_STRIKER, aiming = state == ANIMATE_AIM_STRIKER;
    tutorial.GamePlayHand->setActive(placing || aiming);
    // Switched on here for aiming only; as a child of the hand, the turning arrows also vanish
    // whenever the hand does.
    if (aiming) tutorial.rotatingArrowParent->setActive(true);
    // The finger starts from the striker and not from the hand's own place. While aiming it lies
    // 26 ahead along the hand's forward direction, so turning the hand swings it around the
    // striker.
    finger->setPosition(tutorial.striker->position() +
                        tutorial.GamePlayHand->forward() * (aiming ? kLead : 0));
    // Set after the hand has turned, and not relative to it, so that the drawing keeps its slant
    // while the aim moves.
    finger->setAngles({0, -25, 0});
    tutorial.rotatingArrowParent->setPosition(finger->position() + tutorial.GamePlayHand->forward() * 2.5f);
    pocketMark->setActive((state == STRIKER_AIMING || state == SHOT_STRIKER) && !tutorial.isStrikerShot);
  }

 private:
  void fitCamera() const {
    const Room room = Room::now();
    // World units for one widget unit: the whole board with its frame on both sides has to fill
    // room.board.
    const float unit = 2 * (kBoardHalf + kFrameWidth) / room.board;
    Camera& camera = *object().get<OnBoardingNew>()->camera;
    camera.size = unit * Canvas::kHeight / 2;
    // With hints of 250 on the right and a slider of 92, the camera moves 79 widget units to the
    // right, which shows the board 79 to the left, in the middle of its own room.
    camera.object().setPosition({room.side * (room.hints - room.slider) / 2 * unit, 100, 0});
  }
};

Object& place(Object& parent, const char* name, vec3 position = {}) {
  Object& object = Object::create(name, parent);
  object.setLocalPosition(position);
  return object;
}

// Returns its argument, so that a part can be built, hidden and stored in one expression.
Object& hidden(Object& object) {
  object.setActive(false);
  return object;
}

Object& tinted(Object& picture, Colour colour) {
  picture.get<Model>()->material->colour = colour;
  return picture;
}

void buildBoard(Object& root, OnBoardingNew& tutorial, Stage& stage) {
  Object& board = instantiate("CaromBoard", root);
  board.setActive(true);
  // A finger that comes down on the piece or on a pocket turns the aim too.
  board.get<BoxCollider>()->center.y = 5.3f / board.localScale().y;
  Object& night = *board.descendant("night");
  night.setLocalScale(night.localScale() * 1.25f);
  tutorial.onBoardingDirLight = board.getBelow<Lamp>();

  const Object& pots = *board.child("model/pots");
  for (const Object* pot : pots.children()) {
    // The mouth is a separate trigger above the pot. It notices what enters without blocking it,
    // and carries the tag by which a pocket is known.
    Object& mouth = place(root, "pocket", pot->localPosition() + vec3(0, 2.6f, 0));
    mouth.tag = OnBoardingNew::kPocketTag;
    mouth.add<CapsuleCollider>(kLockRadius, 5.f).trigger = true;
  }
  stage.pocketMark = pots.child("Pot1/Highlight");
  // Close around the pocket, where it leaves the piece in sight.
  keepMoving<TweenScale>(*stage.pocketMark, vec3(0.75f), vec3(0.9f), 0.6f, kPingPong, easeInOut);

  // Looks straight down. Its place and size are left to Stage.
  Object& above = place(root, "camera");
  above.setLocalAngles({90, 0, 0});
  tutorial.camera = above.add<Camera>();
}

// Sets the pace and the call on arrival, but neither end of the way; these have to be filled in
// before the disc is sent back.
void addWayBack(Object& disc, OnBoardingNew& tutorial, void (OnBoardingNew::*arrived)()) {
  TweenPosition& slide = disc.add<TweenPosition>();
  slide.duration = 0.6f;
  slide.curve = easeInOut;
  on(slide.finished, tutorial, arrived);
}

void buildDiscs(Object& root, OnBoardingNew& tutorial) {
  Object& goti = instantiate("BlackGoatie", root);
  goti.name = "goti";
  // Whatever goes by the tag takes this piece for a white one, although it is made from the
  // BlackGoatie template.
  goti.tag = tags::kWhite;
  goti.setLocalPosition(kPiecePlace);
  // Physics does not move a kinematic body, so the piece stays at the pocket's rim until this is
  // lifted.
  goti.get<Body>()->setKinematic(true);
  addWayBack(goti, tutorial, &OnBoardingNew::OnTweenBackCarromenCompletes);
  tutorial.goti = goti;

  // The parent stands on the baseline and the striker at its origin. The hand, the arrows and the
  // ring hang on the same parent, so they come along when it is moved.
  tutorial.strikerParent = place(root, "strikerParent", {0, kRestHeight, -kBaseline});
  Object& striker = place(*tutorial.strikerParent, "striker");
  buildStriker(striker);
  striker.setLocalPosition({});
  striker.add<restrictYDirection>();
  dressBoard(striker);
  addWayBack(striker, tutorial, &OnBoardingNew::OnTweenBackStrikerCompleted);
  tutorial.striker = striker;

  // A wide, flat trigger above the striker, which follows it as its child. It is 10 by 10 across,
  // has its own layer and does not push anything.
  Object& grip = place(striker, "grip", {0, 9, 0});
  grip.tag = tags::kStrikerClone;
  grip.layer = kGhostLayer;
  tutorial.strikerGrip = grip.add<BoxCollider>(vec3(10, 1, 10));
  tutorial.strikerGrip->trigger = true;
}

void buildAim(Object& root, OnBoardingNew& tutorial, Stage& stage) {
  Object& ghost = place(root, "strikerCloneToCastRay");
  dressBoard(ghost);
  tutorial.strikerRayClone = hidden(ghost);
  // The striker must be complete by now, since its own line is borrowed for the aim; the line for
  // the struck piece is made new.
  tutorial.rayLineStriker = tutorial.striker->get<Line>();
  tutorial.rayLineCarrommen = place(root, "deflection").add<Line>(resource<Material>("guide"), 0.8f);
  tutorial.rayLineStriker->setEnabled(false);
  tutorial.rayLineCarrommen->setEnabled(false);

  // Begins at the same place as GamePlayHand, 10 behind the striker, but has no picture and is not
  // hidden.
  tutorial.handClone = place(*tutorial.strikerParent, "handClone", {0, 0, -10});
  Object& hand = hidden(place(*tutorial.strikerParent, "GamePlayHand", {0, 0, -10}));
  tutorial.GamePlayHand = hand;
  tutorial.rotatingArrowParent = hidden(addPicture(hand, "rotatingArrows", "tutorial/turn", 20));
  stage.finger = place(hand, "finger");
  Object& drawn = addPicture(*stage.finger, "hand", "tutorial/hand", 12);
  drawn.setLocalPosition({1.5f, 6, -6.9f});  // its fingertip is just below the middle of what it touches
  tutorial.handTextureObj = drawn.get<Model>();
  tutorial.handTextureObj->order = 3;
}

void buildPlacingHints(Object& root, OnBoardingNew& tutorial) {
  // The middle and both ends of the baseline, as bare objects that serve as marks for positions.
  tutorial.centerLimit = place(root, "centerLimit", {0, 0, -kBaseline});
  tutorial.leftLimit = place(root, "leftLimit", {-kBaselineHalf, 0, -kBaseline});
  tutorial.rightLimit = place(root, "rightLimit", {kBaselineHalf, 0, -kBaseline});

  Object& arrows = hidden(place(*tutorial.strikerParent, "arrowParent"));
  for (const float side : {-1.f, 1.f}) {
    Object& arrow = addPicture(arrows, "arrow", "tutorial/arrow", 7);
    // Side 1 gives 0 degrees and side -1 gives 180, so the two arrows point away from each other,
    // and the tween below moves them outward from 8.5 to 11.5.
    arrow.setLocalAngles({0, 90 - 90 * side, 0});
    keepMoving<TweenPosition>(arrow, vec3(8.5f * side, 0, 0), vec3(11.5f * side, 0, 0), 0.5f, kPingPong,
                              easeInOut);
  }
  tutorial.arrowParent = arrows;
  Object& ring = hidden(addPicture(*tutorial.strikerParent, "ring", "tutorial/ring", 8.4f));
  keepMoving<TweenRotation>(ring, vec3(0), vec3(0, 360, 0), 4, kLoop, linear);
  tutorial.StrikerOuterRotatingRing = ring;
}

void buildDottedLine(Object& root, OnBoardingNew& tutorial) {
  tutorial.Brick1 = hidden(tinted(addPicture(root, "Brick1", "tutorial/dash", 3.4f), kSaffronBelow));
  tutorial.Brick2 = hidden(tinted(addPicture(root, "Brick2", "tutorial/dash", 3.4f), faded(kSaffron, 0.6f)));
  // Hiding this parent is enough for the two below it, which stay active themselves.
  tutorial.BrickParent = hidden(place(root, "BrickParent"));
  tutorial.BrickParent2 = place(*tutorial.BrickParent, "BrickParent2");
  tutorial.BrickParent3 = place(*tutorial.BrickParent, "BrickParent3");

  Object& arrow = hidden(addPicture(root, "ArrowPointingDottedLine", "tutorial/arrow", 7));
  // Both ends are zero, so this fixes pace and curve but no way; the arrow needs real ends before
  // it is of use.
  keepMoving<TweenPosition>(arrow, vec3(0), vec3(0), 1.1f, kLoop, easeInOut);
  tutorial.ArrowPointingDottedLine = arrow;
  Object& ghost = hidden(place(root, "StrikerCloneForDottedLine"));
  addPicture(ghost, "ring", "tutorial/ring", 2.6f * kStrikerRadius);
  keepMoving<TweenScale>(ghost, vec3(1), vec3(1.3f), 0.5f, kPingPong, easeInOut);
  tutorial.StrikerCloneForDottedLine = ghost;
}

void buildTutorial(Object& root) {
  auto& tutorial = root.add<OnBoardingNew>();
  // Off while its references are still empty, since the builders below fill them one after the
  // other.
  tutorial.setEnabled(false);
  auto& stage = root.add<Stage>();
  buildBoard(root, tutorial, stage);
  // Has to come before buildAim and the placing hints, which use the striker and its parent.
  buildDiscs(root, tutorial);
  buildAim(root, tutorial, stage);
  buildPlacingHints(root, tutorial);
  buildDottedLine(root, tutorial);
}

// --- Around the board

// Keeps slider and hints in their rooms, and says below the hint whose move it is.
class Sides : public Component {
 public:
  Ref<Object> left, right;  // the panels slide in from these
  Ref<Text> note;

 protected:
  void onEnable() override { onLateFrame(); }
  void onLateFrame() override {
    const OnBoardingUIScript& ui = *object().get<OnBoardingUIScript>();
    const Room room = Room::now();
    // Side -1 anchors to the left edge and side 1 to the right, and a positive distance leads
    // inward from either: side 1 with 100 gives an anchor of 1 and a position of -100.
    const auto put = [](Object& what, float side, float fromEdge) {
      Rect& rect = *what.rect();
      rect.anchorMin.x = rect.anchorMax.x = (1 + side) / 2;
      rect.anchoredPosition.x = -side * fromEdge;
    };
    // The line on which cards, note and skip button are centred. The limit of 120 keeps them near
    // the edge when the room is wide.
    const float middle = std::min(room.hints / 2, 120.f);
    // A card comes to rest half its width inside this point. With a middle of 120 the point lies
    // 36 from the edge, and 36 + 84 is 120 again.
    put(*left, -1, middle - kHintSize.x / 2);
    put(*right, 1, middle - kHintSize.x / 2);
    put(*ui.SkipButton, room.side, middle);
    put(*note->object().parent(), room.side, middle);
    put(ui.SliderNew->object(), -room.side, std::min(room.slider / 2, 112.f));

    const auto tutorial = OnBoardingNew::m_OnBoarding;
    if (!tutorial) return;
    const std::string text = noteOn(*tutorial, ui.SliderNew->object().activeSelf());
    note->object().parent()->setActive(!text.empty());
    note->text = text;
    // A hint pales once it has been followed, since on the right it stays.
    const bool followed = tutorial->isStrikerShot ||
                          tutorial->notificationState == OnBoardingNew::notifiactionenum::byPassSeconAgain;
    Group& hints = *right->get<Group>();
    // The change is 3 per second, so paling from 1 to 0.3 takes about a quarter of a second.
    // Unscaled time keeps it going when the game's time is slowed.
    hints.setAlpha(moveTowards(hints.alpha(), followed ? 0.3f : 1, 3 * unscaledFrameTime()));
  }

 private:
  // An empty text makes onLateFrame hide the whole note. Once the striker is shot the aiming
  // states say nothing, and a visible slider takes precedence over advice on the aim.
  static const char* noteOn(const OnBoardingNew& tutorial, bool hasSlider) {
    switch (tutorial.onBoardingState) {
      case ANIMATE_MOVE_STRIKER:
        return "Watch the hand.";
      case STRIKER_MOVING:
        return "Your turn: slide the striker, then let it go.";
      case BY_PASS:
        return tutorial.IsFirstShot ? "Good! Next comes the aim." : "";
      case ANIMATE_AIM_STRIKER:
        return "Watch the hand turn the line.";
      case STRIKER_AIMING:
      case SHOT_STRIKER:
        if (tutorial.isStrikerShot) return "";
        if (hasSlider) return "Pull the slider up past its middle, and let it go.";
        if (!tutorial.hitCarrommen)
          return "Your turn: drag over the board. A quick drag turns the line far, a slow one a little.";
        return "Slowly now, until the green line runs through the middle of the glowing pocket.";
      default:
        return "";
    }
  }
};

// It waits outside the window, on the side of its edge.
Text& buildHint(Object& edge, const char* name, float side) {
  // With the edge point 36 inside the window, the card's middle waits 114 outside and its nearer
  // side 30 outside.
  constexpr float kOutside = 150;
  Object& card = hidden(panel(edge, name, at(kCentre, kHintSize, {side * kOutside, 0})));
  // The slide is the card's way in, so the entrance that comes with a panel is taken off.
  card.get<Entrance>()->destroy();
  label(card, "Caption", acrossTop(4 * kGrid, 2 * kGrid), "HOW TO PLAY", kCaptionType);
  TweenPosition& slide = card.add<TweenPosition>();
  slide.from = card.localPosition();
  slide.to = {-side * kHintSize.x / 2, 0, 0};
  slide.duration = 0.4f;
  // The tween also finishes when the card slides out again; only the way in is reported. The
  // subscription is kept on the card itself, beside the tween that the listener refers to.
  card.get<Picture>()->subscriptions += slide.finished.listen([&slide] {
    if (slide.forward()) OnBoardingNew::m_OnBoarding->OnTweenNotificationFinished();
  });
  return paragraph(card, "Hint", filling(2.5f * kGrid, 2 * kGrid, 2.5f * kGrid, 6 * kGrid), "",
                   {14, Weight::kStrong});
}

void buildHints(Object& layer, OnBoardingUIScript& ui) {
  constexpr float kAbove = 66, kNoteHeight = 120;
  auto& sides = layer.add<Sides>();
  sides.left = group(layer, "Left", at(kLeft, vec2(0), {0, kAbove}));
  sides.right = group(layer, "Right", at(kRight, vec2(0), {0, kAbove}));
  sides.right->add<Group>();
  // Marks where the left card comes to rest, half a card's width inside the edge point.
  ui.PanelToTweenRef1 = group(sides.left, "Stop", at(kCentre, {kHintSize.x / 2, 0}));
  ui.TextLeftToRightGui = buildHint(*sides.left, "LeftToRightPopUp", -1);
  ui.TextRightToLeftGui = buildHint(*sides.right, "RightToLeftPopUp", 1);
  ui.LeftToRightPopUpGui = ui.TextLeftToRightGui->object().parent();
  ui.RightToLeftPopUpGui = ui.TextRightToLeftGui->object().parent();

  // Half of both heights and a gap below the hint's middle, so the note's top never touches the
  // card.
  const float below = kAbove - (kHintSize.y + kNoteHeight) / 2 - 2 * kGrid;
  Object& note = well(layer, "Note", at(kCentre, {kHintSize.x, kNoteHeight}, {0, below})).object();
  note.add<Entrance>();
  sides.note =
      paragraph(note, "Text", filling(2.5f * kGrid), "", {kTextType.size, Weight::kNormal, kSaffron});
}

// A ring spreads from the knob, and a hand pulls a pale one up as far as is enough.
void buildSliderHint(Object& track, OnBoardingUIScript& ui) {
  constexpr float kEnough = 0.6f;
  Picture& ring = shape(track, "PowerStrikerRing", at(kCentre, vec2(88), {0, -kPowerTrack / 2}), kSaffron);
  ring.ring = 4;
  keepMoving<TweenScale>(ring.object(), vec3(0.4f), vec3(1), 1, kLoop, linear);
  ring.object().add<TweenAlpha>().curve = easeIn;
  ui.PowerStrikerRing = hidden(ring.object());

  Object& arrows = hidden(group(track, "ArrowShowingDragSlider"));
  auto& row = arrows.add<OnBoardingArrow1>();
  // Listed from the bottom up, because OnBoardingArrow1 lights them in the order of the list and
  // the light must run the way the knob is pulled.
  for (const float height : {-85.f, -50.f, -15.f})
    row.arrowUISprite.emplace_back(picture(arrows, "arrow", at(kCentre, vec2(20), {0, height}), "chevronUp"));
  ui.ArrowShowingDragSlider = arrows;

  constexpr float kEnd = OnBoardingSliderColor::kEnd;
  // The tint expects the way to end at the local height kEnd, so this parent is shifted to make up
  // for it. On the track the handle then runs from -0.5 of its length, the bottom, to 0.1, which
  // is 60 percent of the way up.
  Object& way = group(track, "way", at(kCentre, vec2(0), {0, (kEnough - 0.5f) * kPowerTrack - kEnd}));
  Object& handle = hidden(shape(way, "TempHandle", at(kCentre, vec2(40)), faded(kCream, 0.55f), 20).object());
  Picture& mark = shape(handle, "ring", at(kCentre, vec2(28)), kGreen);
  mark.ring = 3.4f;
  picture(handle, "hand", at(kCentre, {48, 60}, {6, -27}), "tutorial/hand");
  auto& tint = handle.add<OnBoardingSliderColor>();
  tint.sprite = mark;
  tint.colors = {kGreen, kSaffron};
  tint.defaultColor = kGreen;
  // Of the two seconds, the handle rests for the first 0.27, travels until 1.6 and then stays at
  // the top for 0.4, so that the end of the pull can be seen.
  tint.tweenPos =
      keepMoving<TweenPosition>(handle, vec3(0, kEnd - kEnough * kPowerTrack, 0), vec3(0, kEnd, 0), 2, kLoop,
                                [](float factor) { return easeInOut(clamp01(factor * 1.5f - 0.2f)); });
  ui.TempHandle = handle;
}

void buildSlider(Object& layer, OnBoardingUIScript& ui) {
  Slider& slider = buildPowerSlider(layer, "SliderNew");
  hidden(slider.object());
  ui.SliderNew = slider;
  ui.PowerPanel = powerIndicatorOf(slider);
  ui.PowerText = ui.PowerPanel->getBelow<Text>();
  buildSliderHint(*slider.object().child("pull"), ui);
  on(slider.pressed, ui, &OnBoardingUIScript::OnSliderPressed);
  on(slider.changed, ui, &OnBoardingUIScript::OnSliderValueChanged);
  on(slider.released, ui, &OnBoardingUIScript::OnSliderRelease);
  // Looks the tutorial up when the pointer leaves, since the scene is built apart from these
  // widgets.
  ui.subscriptions += slider.left.listen([] { OnBoardingNew::m_OnBoarding->PowerSliderPointerExit(); });
}

}  // namespace

// Stores the builder under its name without running it, so this must be called before the template
// is asked for.
void addTutorialTemplate() { Engine::get().templates["OnBoardingNew"] = buildTutorial; }

// Returns the layer with slider and skip button still hidden and the cards waiting outside;
// showing them is left to the script that holds the references.
Object& buildTutorialUI(Object& parent) {
  Object& layer = group(parent, "OnBoardingUI");
  auto& ui = layer.add<OnBoardingUIScript>();
  buildSlider(layer, ui);
  buildHints(layer, ui);
  Button& skip = quietButton(layer, "SkipButton", at(kTop, {112, kTouch}, {0, -kMargin}), "SKIP");
  tap(skip, ui, &OnBoardingUIScript::OnSkipPressed);
  ui.SkipButton = hidden(skip.object());
  return layer;
}

}  // namespace carrom
