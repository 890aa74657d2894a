/*
 * Remembers where moving visible bodies stood at the last two steps, and offsets their drawing in
 * between. Frames add their time to ahead_ and steps take theirs away. What remains decides how
 * far shift() draws an object back.
 */
#include "engine/physics/SmoothMotion.h"

#include "engine/drawing/Visible.h"
#include "engine/physics/Physics.h"

namespace engine {

void SmoothMotion::step(float seconds) {
  constexpr float kJump = 500;  // units a second; what is faster was put elsewhere
  ahead_ -= seconds;
  std::map<const Body*, Way> now;
  for (const Visible* thing : Visible::list()) {
    const Ref<Body> body = thing->still ? Ref<Body>() : thing->object().get<Body>();
    if (!body) continue;
    const vec3 place = thing->object().position();
    const auto before = ways_.find(body.get());
    // At steps of 0.02 s the limit is 10 units. A new body, or one beyond the limit, gets two
    // equal ends and so no shift.
    const bool moved = before != ways_.end() && glm::distance(before->second.to, place) < kJump * seconds;
    now[body.get()] = {moved ? before->second.to : place, place};
  }
  ways_ = std::move(now);
}

vec3 SmoothMotion::shift(const Object& object) const {
  const Ref<Body> body = object.getAbove<Body>();
  const auto way = ways_.find(body.get());
  if (way == ways_.end() || way->second.to != body->object().position()) return {};
  // With half a step in ahead_, the object is drawn halfway back.
  return (way->second.from - way->second.to) * (1 - clamp01(ahead_ / kPhysicsStep));
}

}  // namespace engine
