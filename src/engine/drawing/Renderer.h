#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Changes.h"
#include "engine/drawing/Program.h"
#include "engine/drawing/Visible.h"
#include "engine/physics/SmoothMotion.h"
#include "engine/scene/Engine.h"

namespace engine {

// Draws what the running cameras see into the window. What stands still is drawn once, finely, and kept as a
// picture; each frame in which something has changed adds the shadows and what moves. Add it after the window
// and physics.
class Renderer : public Module {
 public:
  Renderer();
  ~Renderer() override;
  void readInput() override { motion_.frame(frameTime()); }
  void stepPhysics(float seconds) override { motion_.step(seconds); }
  void draw() override;

 private:
  // All that decides how the still things look to a camera.
  struct StillLook {
    struct Thing {
      Drawing drawing;
      Material material;
      int textureVersion;
      bool operator==(const Thing&) const = default;
    };
    glm::ivec2 size;
    mat4 toClip{0};
    vec4 background;
    std::vector<Thing> things;
    bool operator==(const StillLook&) const = default;
  };
  struct StillPicture {
    StillLook look;
    unsigned frame = 0, texture = 0;
  };

  // What a camera sees in this frame, in the order of drawing.
  struct Sight {
    const Camera* camera;
    Area view;
    mat4 toClip;
    std::vector<Drawing> still, moving;
  };

  Sight sightOf(const Camera& camera) const;
  void addMarks(const Sight& sight, std::vector<Mark>& marks) const;
  void show(const std::vector<Sight>& sights, const std::vector<Area>& areas);
  void show(const Sight& sight, const StillPicture* still, const Area& area);
  const StillPicture& stillPictureOf(const Sight& sight);
  void showStill(const Sight& sight, const StillPicture& picture, const Area& area);
  void drawStill(StillPicture& picture);
  void drawShadows(const Camera& camera);
  void draw(const Drawing& drawing);

  Program flat_, lit_, shadow_, onlyDepth_;
  Texture white_{1, 1, {255, 255, 255, 255}}, level_{1, 1, {128, 128, 255, 255}};
  SmoothMotion motion_;
  std::map<const Camera*, StillPicture> still_;
  StillPicture spare_;  // of the last camera that went; the next one may well see the same
  // Of the camera at work.
  mat4 toClip_{1};
  vec3 eye_;
};

}  // namespace engine
