/*
 * Builds the Bullet shape for each kind of collider from its own measures times the scale passed
 * in. The scale goes into the dimensions, so a shape fits only the scale it was made for. The
 * caller owns the result.
 */
#include <btBulletCollisionCommon.h>

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>

#include <algorithm>
#include <cmath>

#include "engine/physics/Physics.h"

namespace engine {
namespace {

btVector3 toBullet(vec3 v) { return {v.x, v.y, v.z}; }

// Triangles with what Bullet needs to know of their edges, so that nothing stumbles from one to the next.
class MeshShape final : public btBvhTriangleMeshShape {
 public:
  explicit MeshShape(std::unique_ptr<btTriangleMesh> triangles)
      : btBvhTriangleMeshShape(triangles.get(), true), triangles_(std::move(triangles)) {
    edges_.m_edgeDistanceThreshold = 0.002f;
    // Bullet keeps a pointer to this map in the shape, so the map must live as long as the shape.
    btGenerateInternalEdgeInfo(this, &edges_);
  }

 private:
  std::unique_ptr<btTriangleMesh> triangles_;
  btTriangleInfoMap edges_;
};

}  // namespace

std::unique_ptr<btCollisionShape> SphereCollider::shape(vec3 scale) const {
  // A sphere can't be stretched, so the largest axis counts: radius 0.5 at scale (1, 3, 2) gives
  // 1.5.
  return std::make_unique<btSphereShape>(radius * std::max({scale.x, scale.y, scale.z}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::shape(vec3 scale) const {
  const float width = radius * std::max(scale.x, scale.z);
  // Bullet wants the length between the round ends: radius 0.5 and height 2 give 1. It can't fall
  // below 0, which leaves a sphere.
  return std::make_unique<btCapsuleShape>(width, std::max(0.f, height * scale.y - 2 * width));
}

std::unique_ptr<btCollisionShape> BoxCollider::shape(vec3 scale) const {
  return std::make_unique<btBoxShape>(toBullet(size * scale / 2.f));
}

std::unique_ptr<btCollisionShape> MeshCollider::shape(vec3 scale) const {
  if (body()) {
    auto hull = std::make_unique<btConvexHullShape>();
    for (const vec3& corner : corners_) hull->addPoint(toBullet(corner * scale), false);
    hull->recalcLocalAabb();
    return hull;
  }
  auto triangles = std::make_unique<btTriangleMesh>();
  // Corners left over are ignored: 7 of them make two triangles.
  for (std::size_t i = 0; i + 2 < corners_.size(); i += 3)
    triangles->addTriangle(toBullet(corners_[i] * scale), toBullet(corners_[i + 1] * scale),
                           toBullet(corners_[i + 2] * scale), true);
  return std::make_unique<MeshShape>(std::move(triangles));
}

}  // namespace engine
