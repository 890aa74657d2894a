/*
 * Builds the panel for a web page and hands its parts to the manager that sits on it. Under the
 * outer group lies a sheet with a header and a card; their labels start empty, and the header's
 * arrow and the card's button both end in closeView.
 */
#include "integrations/WebViewManager.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

void addStandIn(Object& sheet, WebViewManager& manager) {
  Object& card =
      panel(sheet, "Outside", at(kCentre, {84 * kGrid, 54 * kGrid}, {0, -4 * kGrid}), kDialogCorner);
  manager.standIn = card;
  Picture& medal =
      shape(card, "Medal", at(kTop, vec2(16 * kGrid), {0, -5 * kGrid}), kWell, Picture::kRoundEnds);
  medal.edgeColour = faded(kGold, 0.5f);
  icon(medal.object(), "Icon", at(kCentre, vec2(9 * kGrid)), "globe", kGold);
  manager.whereabouts =
      label(card, "Whereabouts", acrossTop(5 * kGrid, 23 * kGrid, 4 * kGrid), "", kNameType);
  Object& field = well(card, "Field", acrossTop(7 * kGrid, 29.5f * kGrid, 5 * kGrid)).object();
  manager.address = label(field, "Address", filling(2 * kGrid, 0, 2 * kGrid, 0), "", kPaleType);
  manager.address->marked = false;
  tap(playButton(card, "ClosePage", at(kBottom, {30 * kGrid, 9 * kGrid}, {0, 5 * kGrid}), "CLOSE"), manager,
      &WebViewManager::closeView);
}

}  // namespace

void buildWebPagePanel(Object& parent) {
  Object& object = group(parent, WebViewManager::kTag);
  // Off before anything is added, so the panel stays hidden until something switches it on.
  object.setActive(false);
  object.tag = WebViewManager::kTag;
  object.add<Group>(0.f);
  auto& manager = object.add<WebViewManager>();
  Object& sheet = group(object, "WebPage");
  manager.goWebView = sheet;
  ground(sheet);

  Object& header = group(sheet, "Header", acrossTop(kHeaderHeight));
  manager.header = header;
  Button& back = backArrow(header);
  // backArrow takes only a parent, so the arrow gets its place here, by applying the placement to
  // its finished rect.
  at(kLeft, vec2(kTouch), {kMargin, 0})(*back.object().rect());
  tap(back, manager, &WebViewManager::closeView);
  manager.goTitle = label(header, "PageTitle", filling(80, 0, 80, 0), "", {28, Weight::kHeavy});
  addStandIn(sheet, manager);
}

}  // namespace carrom
