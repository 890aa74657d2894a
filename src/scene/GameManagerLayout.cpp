/*
 * Builds the board in two forms: a playable scene with a director, and an idle table without
 * anyone to play. Both first wrap the engine's templates, so that a board or piece made from them
 * comes with its scripts and looks. The playable scene keeps a fixed order: the table with its
 * scripts and looks, then the director with its references, and last the striker, hand, formation
 * and board scripts. These take their own references from the director, so a builder that ran
 * before its fields were filled would find them empty.
 */
#include "scene/GameManagerLayout.h"

#include "board/BoardLayout.h"
#include "board/BoardLook.h"
#include "board/BoardSize.h"
#include "board/PerspectiveSwitcher.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "board/holeDetectionScript.h"
#include "board/resetCarrommenPosition.h"
#include "board/restrictYDirection.h"
#include "board/showFPSLabel.h"
#include "board/triggerEnterCheck.h"
#include "campaign/levels/RegionData.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "engine/drawing/Visible.h"
#include "engine/scene/Resource.h"
#include "scene/CameraController.h"
#include "scene/CarromBoardRefs.h"
#include "scene/GameManager.h"
#include "tourney/play/CashTourneyCampaignManager.h"

namespace carrom {

namespace {

Object& addChild(Object& parent, const char* name, vec3 position = {}) {
  Object& child = Object::create(name, parent);
  child.setLocalPosition(position);
  return child;
}

// The camera above the board, and one at the near player's seat.
Object& buildCameras(Object& view) {
  Object& rig = addChild(view, "TopDownCamera");
  auto& controller = rig.add<CameraController>();
  // The two paths are filled in step: entry 0 is the place above the board, entry 1 the near seat,
  // and each has its own point to look at, left at the view's origin.
  for (const vec3& place : {vec3(0, 100, 0), vec3(0, 60, -70)}) {
    controller.movePath.emplace_back(addChild(view, "seat", place));
    controller.lookPath.emplace_back(addChild(view, "lookedAt"));
  }
  controller.lookTarget = addChild(view, "lookTarget");
  Object& above = addChild(rig, "orthographicCamera");
  above.add<Camera>().size = 45;
  // This camera hangs on the view and not on the rig, so buildHand, which looks for a camera below
  // the rig, gets the orthographic one.
  Object& seat = addChild(view, "prespectiveCamera");
  seat.setActive(false);
  seat.add<Camera>().orthographic = false;
  controller.orthographicCamera = above;
  controller.prespectiveCamera = seat;
  controller.perspectiveSwitcher = rig.add<PerspectiveSwitcher>();
  rig.add<MatrixBlender>().cameraControllerScript = controller;
  rig.add<ZelvoCameraHelper>();
  return rig;
}

void buildHand(Object& table, GameManager& director) {
  auto& hand = director.hand->add<handScript>();
  hand.gameManagerScript = director;
  hand.camera = director.TopDownCamera->getBelow<Camera>();
  hand.striker = director.striker;
  hand.strikerClone = table.child("strikerClone")->get<Body>();
  hand.rayLineStriker = director.striker->get<Line>();
  hand.rayLineCarrommen = director.hand->get<Line>();
  hand.strikerRayClone = table.child("strikerCloneToCastRay")->getBelow<Model>();

  // Hints lie above the raised striker.
  constexpr float kHeight = 7, kAcross = 24;
  const auto hint = [&](Object& parent, const char* name, const char* texture) {
    Object& object = addPicture(parent, name, texture, kAcross);
    object.setActive(false);
    return Ref<Object>(object);
  };
  hand.rotateAnimArrow1 = hint(table, "rotateAnimArrow1", "turnArrows");
  hand.rotateAnimArrow1->setLocalPosition({0, kHeight, 0});
  Object& arrows = addChild(table, "arrowParent", {0, kHeight, 0});
  arrows.setActive(false);
  addPicture(arrows, "arrows", "slideArrows", kAcross);
  hand.arrowParent = arrows;
  // These two hang on the arrows' parent, which already has the height, so they need none of their
  // own. To be seen, both the hint and that parent must be active.
  hand.tutorialMoveTextMesh = hint(arrows, "tutorialMoveText", "hintMove");
  hand.tutorialRotateTextMesh = hint(arrows, "tutorialRotateText", "hintAim");
}

void buildBoardScript(Object& object, Object& table, GameManager& director) {
  auto& board = object.add<CarromBoardScript>();
  board.gameManagerScript = director;
  board.striker = director.striker;
  board.hand = director.hand;
  board.carrommenParent = director.resetCarrommenObj;
  board.viewParent = table.child("viewParent");
  director.carromBoardScript = board;
}

void buildFormation(Object& table, GameManager& director) {
  auto& formation = director.resetCarrommenObj->add<resetCarrommenPosition>();
  formation.gameManagerScript = director;
  formation.queenPos = table.child("queenPos");
  formation.innerCircle = table.child("innerCircle");
  formation.outerCircle = table.child("outerCircle");
}

// The scripts of what the board's templates build.
void addScripts(const Object& root) {
  for (const Body* body : root.getAllBelow<Body>()) {
    Object& object = body->object();
    if (object.tag != tags::kStriker && !isPiece(object.tag)) continue;
    object.add<restrictYDirection>();
    if (const auto around = object.child("collider")) around->add<triggerEnterCheck>();
  }
  if (const auto pots = root.child("model/pots")) {
    for (Object* pot : pots->children()) pot->add<holeDetectionScript>();
    const Object& model = *pots->parent();
    // Two steps up from model/pots is the root again, so the references land on the board's own
    // object.
    auto& refs = model.parent()->add<CarromBoardRefs>();
    refs.PotsParentRefCarromBoard = pots;
    refs.LeftRefPointCarromBoard = model.child("leftRefPoint");
    refs.carromBoardTop1 = model.child("carromBoardTop1");
    refs.carromBoardTop2 = model.child("carromBoardTop2");
  }
}

void addTemplates() {
  addBoardTemplates();
  for (const char* name : {"CaromBoard", "whiteGoatie", "BlackGoatie", "Queen"}) {
    auto& builder = Engine::get().templates[name];
    // The old builder is copied into the closure before the assignment replaces it. Captured by
    // reference, shapes would be the new builder, which would call itself without end.
    builder = [shapes = builder](Object& root) {
      shapes(root);
      if (const auto body = root.get<Body>())
        body->setKinematic(false);  // only the board holds its own pieces
      addScripts(root);
      dressBoard(root);
    };
  }
}

}  // namespace

// Scripts come in here through the wrapped CaromBoard template. Unlike in the game scene, the
// table itself gets no addScripts, and there is no director, hand script or striker script.
Object& buildIdleBoard() {
  addTemplates();
  return Object::build("idleBoard", {}, [](Object& root) {
    buildTable(root);
    dressBoard(root);
    buildCameras(*root.child("viewParent"));
    instantiate("CaromBoard", root).setActive(true);
  });
}

Object& buildGameScene() {
  addTemplates();
  Object& scene = Object::build("gameScene", {}, [](Object& root) {
    Object& table = addChild(root, "gamePlay");
    table.setActive(false);
    buildTable(table);
    addScripts(table);
    dressBoard(table);

    Object& object = addChild(root, "gameDirector");
    // Put to sleep before the director is added, so that its references are filled while it is
    // inactive.
    object.setActive(false);
    auto& director = object.add<GameManager>();
    director.gamePlayObj = table;
    director.striker = table.child("20");
    director.hand = table.child("hand");
    director.resetCarrommenObj = table.child("carrommenParent");
    director.TopDownCamera = buildCameras(*table.child("viewParent"));
    director.Area = addChild(root, "area");
    director.Area->add<RegionData>();
    director.singlePlayerManagerObj = addChild(root, "singlePlayerManager");
    director.singlePlayerCampaignManagerRef =
        director.singlePlayerManagerObj->add<SinglePlayerCampaignManager>();
    director.CashTourneyManagerObj = addChild(root, "cashTourneyManager");
    director.singlePlayerCampaignManagerRef->area = director.Area;
    // Both managers are served through their common base. The cash tourney's is added right in the
    // list, and the director is given its object but no reference to the script. Each gets its own
    // levelPieces under the table, so these are hidden along with it. As the two share a name,
    // reach them through RigidBodyParent and not by name.
    for (LevelManager* manager : std::initializer_list<LevelManager*>{
             &*director.singlePlayerCampaignManagerRef,
             &director.CashTourneyManagerObj->add<CashTourneyCampaignManager>()}) {
      manager->RigidBodyParent = addChild(table, "levelPieces");
      manager->striker = director.striker;
      manager->carrommenParent = director.resetCarrommenObj;
    }

    auto& striker = director.striker->add<StrikerBehaviorNew>();
    striker.gameManagerScript = director;
    director.m_strikerBehaviorScript = striker;
    buildHand(table, director);
    buildFormation(table, director);
    buildBoardScript(addChild(table, "board"), table, director);
    table.add<showFPSLabel>();
  });
  // The table is a sibling of the returned object, not a child, so waking the director's object
  // doesn't by itself wake the table. The director reaches it through gamePlayObj.
  return *scene.child("gameDirector");
}

}  // namespace carrom
