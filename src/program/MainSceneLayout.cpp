/*
 * Builds the main scene out of objects and registers it, with the splash, at the engine.
 * buildMainScene() sets up the game's director, then the navigator, the shell and the sounds, and
 * at last the canvas. That order is needed: the canvas and its alert reach for the navigator and
 * the application through static pointers, which have to be set by then. The scene may be built
 * more than once, while the shell and the sounds live on from the first time. With a window,
 * addScenes() also adds steps to the scene that get its pictures ready.
 */
#include "program/MainSceneLayout.h"

#include <filesystem>

#include "board/CarromBoardScript.h"
#include "campaign/levels/XMLHelper.h"
#include "campaign/tutorial/OnBoardingLayout.h"
#include "engine/drawing/ReadAhead.h"
#include "engine/system/Assets.h"
#include "engine/system/Sound.h"
#include "engine/system/Window.h"
#include "integrations/WebViewManager.h"
#include "match/CarromViewController.h"
#include "records/AppData.h"
#include "scene/CanvasScript.h"
#include "scene/GameManagerLayout.h"
#include "scene/InGameUIGoverner.h"
#include "shell/LoginActivity.h"
#include "shell/MainActivity.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "shell/SplashScreen.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/OutGameUIGoverner.h"
#include "shell/navigation/Tap.h"
#include "social/InvitationReceived.h"
#include "ui/Late.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

// A box with a text below the sign that one waits.
Object& waitingBox(Object& alert, const char* name, vec2 size) {
  // Both signs of the alert are made here. The text starts empty, to be filled in by whoever shows
  // the box.
  Object& box = panel(alert, name, at(kCentre, size), kDialogCorner);
  box.get<Picture>()->setAlpha(1);
  label(box, "Text", acrossTop(6 * kGrid, 15 * kGrid, 2 * kGrid), "", kNameType);
  Picture& groove = shape(box, "Groove", at(kTop, vec2(8 * kGrid), {0, -5 * kGrid}), kWell);
  // The groove's ring takes the spinner's measure, so that the spinner runs exactly within it.
  groove.ring = spinner(groove.object(), "Spinner", filling()).ring;
  return box;
}

// Lies over all screens: a message, or the sign that one waits.
Object& buildAlert(Object& canvas) {
  Object& alert = group(canvas, "AlertScreen");
  // Keeps touches from the screens below while the alert is up.
  alert.add<InputMask>();
  alert.add<Late>(0.f);
  shape(alert, "Shade", filling(), rgb(0x0a1117, 0.62f));
  Object& message = waitingBox(alert, "Alert", {66 * kGrid, 42 * kGrid});
  label(message, "Hint", acrossTop(4 * kGrid, 21 * kGrid, 4 * kGrid),
        "You can play on this device meanwhile.", kPaleType);
  // The button is tied to the application right here, so mApp must exist before the canvas is
  // built.
  tap(button(message, "PlayOffline", at(kBottom, {34 * kGrid, 9 * kGrid}, {0, 5 * kGrid}), "PLAY OFFLINE"),
      *MainApplication::mApp, &MainApplication::playOffline);
  // This one does without the entrance that its panel brought along; the message box keeps its
  // own.
  waitingBox(alert, "Loading", {32 * kGrid, 24 * kGrid}).get<Entrance>()->destroy();
  // Built complete, but hidden until something has to be said.
  alert.setActive(false);
  return alert;
}

// The groups are created from the back to the front: the game, the shell's screens and web pages,
// then the dialogs, the alert and the consent.
void buildCanvas(Object& object) {
  auto& canvas = object.add<CanvasScript>();
  object.add<LoginActivity>();
  canvas.BgCanvas = night(object);
  Object& in = group(object, "InGameUI");
  in.add<InGameUIGoverner>();
  // The game's own interface starts switched off, and the shell's stays on.
  in.setActive(false);
  canvas.InGameUI = in;
  canvas.OutGameUI = group(object, "OutGameUI");
  buildWebPagePanel(group(object, "WebPages"));
  Object& common = group(object, "CommonScreen");
  group(common, "PopUp").add<InvitationReceived>();
  canvas.CommonScreenGameObj = common;
  Object& dialogs = group(object, "Dialogs");
  auto& manager = dialogs.add<DialogManagerUI>();
  manager.screenParent = {canvas.InGameUI, canvas.OutGameUI};
  canvas.DialogManager = dialogs;
  // Needs the navigator, which is why ScreenController is built before the canvas.
  MainApplication::screenSwitcher->getDialogManagerScript = manager;
  canvas.AlertScreenGameObj = buildAlert(object);
  Object& consent = group(object, "MsgDialog");
  buildConsent(consent);
  consent.setActive(false);
  canvas.MsgDialog = consent;
  auto& music = Object::create("Music", object).add<SoundSource>("", 0, true);
  // The source has no sound yet, so it stays off for now.
  music.setEnabled(false);
  canvas.music = music;
}

// Gives names as Texture::named() takes them, with the folder and without the ending: coin.png in
// icons/ becomes icons/coin. Subfolders aren't entered, so the empty folder yields just the
// pictures at the top. A folder that is missing throws.
std::vector<std::string> picturesIn(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(assetPath("pictures/" + folder)))
    if (file.is_regular_file()) names.push_back(folder + file.path().stem().string());
  return names;
}

void buildMainScene() {
  Object& director = buildGameScene();
  const auto* window = Engine::get().find<Window>();
  // Without a window there is nobody to pace the board for, and it counts as unpaced.
  director.get<GameManager>()->carromBoardScript->isPaced = window && window->paced;
  Object::build("ScreenController", {}, [&](Object& object) {
    object.tag = "mainMenu";
    auto& navigator = object.add<ScreenSwitcherScript>();
    navigator.gameDirector = director;
    navigator.gameManagerScript = director.get<GameManager>();
    object.add<OutGameParent>();
  });
  // At a later load of the scene the shell is still there. A second one would be a second
  // application with its own state.
  if (!MainApplication::mApp) {
    Object& shell = Object::build("GameController(Clone)", {}, [](Object& object) {
      object.tag = Const::TAG_GAME_CONTROLLER;
      object.add<MainApplication>();
      // The activity and the view controller are added switched off, so that they don't run before
      // something enables them.
      object.add<MainActivity>().setEnabled(false);
      object.add<CarromViewController>().setEnabled(false);
    });
    shell.surviveSceneLoads();
  }
  navigator().XmlHelper = Object::build("XmlHelper", {}, [](Object& object) { object.add<XMLHelper>(); });
  // The same rule as for the shell, but the tag tells whether the sounds exist.
  if (!findTagged("soundManager")) {
    Object& sounds = Object::build("SoundManager", {}, [](Object& object) {
      object.tag = "soundManager";
      object.add<SoundManager>();
    });
    sounds.surviveSceneLoads();
  }
  Object::build("Canvas", {}, [](Object& object) {
    object.add<Canvas>();
    buildCanvas(object);
  });
}

}  // namespace

void addScenes() {
  Engine& engine = Engine::get();
  OutGameUIGoverner::addTemplate();
  addTutorialTemplate();
  // Its first step builds the objects. The steps for the pictures come after it, one for each
  // folder.
  Engine::Scene main{kMainSceneName, {buildMainScene}};
  // Without a window nothing is drawn, and no picture has to be read.
  if (engine.find<Window>()) {
    // All pictures are read while the splash plays, so that no screen has to wait for them. The bar there
    // waits for those that are missing yet.
    std::vector<std::string> all;
    const auto prepare = [&](const std::vector<std::string>& names) {
      all.insert(all.end(), names.begin(), names.end());
      // The names are copied into the step, because it runs long after this function and its lists
      // are gone.
      main.steps.emplace_back([names] {
        // Asking for the id is what gets the texture ready; its value isn't used.
        for (const std::string& name : names) Texture::named(name)->glId();
      });
    };
    for (const char* folder :
         {"icons/", "guests/", "rules/", "", "notices/", "promotions/", "social/", "tutorial/", "wheel/"})
      prepare(picturesIn(folder));
    // The store's tiles.
    prepare({"../shop/diamonds3", "../shop/chips3", "../shop/packages", "../shop/earn"});
    // Gets the names of all folders at once and can read ahead of the steps above.
    engine.add<ReadAhead>(all);
  }
  // The scene is copied here, so all its steps have to be in it by now.
  engine.scenes = {{kSplashScene, {buildSplash}}, main};
}

}  // namespace carrom
