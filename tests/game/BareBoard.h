#pragma once

#include <algorithm>

#include "board/Aiming.h"
#include "board/BoardLayout.h"
#include "board/BoardSize.h"
#include "board/Pieces.h"

namespace carrom {

// The board with all its pieces and no rules: whoever holds it strikes and watches.
struct BareBoard {
  Engine engine;
  Physics& physics = engine.add<Physics>();
  Object& table = build();
  std::vector<Body*> bodies = table.child("carrommenParent")->getAllBelow<Body>();
  Body& striker = *table.child("20")->get<Body>();

  BareBoard() {
    bodies.push_back(&striker);
    layOut();
  }

  // The opening formation, with the striker on the middle of the near baseline.
  void layOut() {
    std::vector<Object*> places = table.child("innerCircle")->children();
    for (Object* place : table.child("outerCircle")->children()) places.push_back(place);
    for (Body* body : bodies) {
      Object& piece = body->object();
      piece.setActive(true);
      piece.setRotation(kNoTurn);
      piece.setPosition({0, kRestHeight, body == &striker ? -kBaseline : 0});
      const auto place =
          std::find_if(places.begin(), places.end(), [&](const Object* at) { return at->tag == piece.tag; });
      if (place == places.end()) continue;
      piece.setPosition((*place)->position());
      places.erase(place);
    }
    hold();
  }

  void hold() {
    for (Body* body : bodies) body->setKinematic(true);
  }
  void shoot(vec3 aim, float slider) {
    for (Body* body : bodies) body->setKinematic(false);
    striker.addForce(shotForce(aim, 8000, powerFactor(slider)));
  }
  // What fell through a pocket is taken away.
  void step() {
    engine.frame(kPhysicsStep);
    for (Body* body : bodies)
      if (body->object().position().y < -2) body->object().setActive(false);
  }

  bool resting() const {
    return std::all_of(bodies.begin(), bodies.end(),
                       [](const Body* body) { return !body->running() || body->speed() <= 1; });
  }

 private:
  static Object& build() {
    addBoardTemplates();
    instantiate("CaromBoard");
    return Object::build("table", {}, buildTable);
  }
};

}  // namespace carrom
