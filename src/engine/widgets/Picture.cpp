/*
 * Paints back to front: a ring alone, or else shadow, lip, shape, gloss and edge line. The fit
 * narrows the box before anything is drawn, while a partly filled bar shortens it only after
 * shadow and lip, so these two keep the full length.
 */
#include "engine/widgets/Picture.h"

#include <algorithm>

namespace engine {

void Picture::paint(Painter& painter) {
  Box box{object().rect()->min(), object().rect()->max()};
  vec4 seen = part;
  if (texture && fit != Fit::kStretch && box.size().x > 0 && box.size().y > 0) {
    // A square texture in a box of 200 by 100 has room 2 and 1. kInside takes scale 1 and narrows
    // the box to 100 by 100; kCover takes 2, keeps the box and shows the middle half of the
    // height.
    const vec2 size = vec2(texture->width(), texture->height()) * vec2(part.z, part.w),
               room = box.size() / size;
    const float scale = fit == Fit::kInside ? std::min(room.x, room.y) : std::max(room.x, room.y);
    const vec2 shown = size * scale, cut = glm::min(box.size() / shown, vec2(1));
    seen = vec4(vec2(part) + vec2(part.z, part.w) * (vec2(1) - cut) / 2.f, vec2(part.z, part.w) * cut);
    box = {box.middle() - shown * cut / 2.f, box.middle() + shown * cut / 2.f};
  }
  const Shade shade(colour, colourBelow.value_or(colour));
  if (ring > 0) return painter.ring(box, ring, shade, fill_);
  if (shadow > 0) painter.shadow(box.moved({0, painter.sink()}), corner, shadow, 0.4f * colour.a);
  if (lip > 0) {
    const Colour dark = glm::mix(shade.below, Colour{0, 0, 0, shade.below.a}, 0.36f);
    const Image lowest{texture.get(), {seen.x, seen.y, seen.z, 0}};  // a texture's lowest row
    painter.shape(box.moved({0, painter.sink() - lip}), corner, dark, {}, lowest);
  }
  Part shown{fillStyle, fill_};
  if (!texture && corner > 0 && (fillStyle == Fill::kRight || fillStyle == Fill::kUp) && fill_ > 0) {
    const int axis = fillStyle == Fill::kUp;  // a bar keeps its round end
    const float least = std::min(box.size()[1 - axis], 2 * corner);
    // With thickness 20, corner 10 and length 100, a fill of 0.05 gives 20, not 5. The box now
    // holds the fill, so `shown` is reset lest it count twice.
    box.max[axis] = box.min[axis] + std::max(box.size()[axis] * fill_, least);
    shown = {};
  }
  painter.shape(box, corner, shade, shown, {texture.get(), seen});
  if (gloss > 0) {
    const vec2 size = box.size();
    const Box light{{box.min.x + size.y * 0.125f, box.max.y - size.y * 0.44f},
                    {box.max.x - size.y * 0.125f, box.max.y - size.y * 0.06f}};
    painter.shape(light, corner, Colour{1, 1, 1, gloss * colour.a});
  }
  if (edgeColour.a > 0) painter.outline(box, corner, edge, faded(edgeColour, colour.a));
}

}  // namespace engine
