// The ground around a pillar, as loot meets it: where it can land, and where the hero would never reach it.
#pragma once
#include <optional>

#include "engine/math/bounds.hpp"
#include "engine/physics/collider.hpp"

class RigidBody;

class PillarGround {
 public:
  static constexpr float SurfaceLift = 0.3f;  // metres above the ground: where free paths end, and loot is put down

  PillarGround(SceneObject& pillar, int lootLayer);

  Vec3 LaunchPoint(Vec3 lootPosition) const;  // above the pillar's top
  // Wide ground well below that isn't steep, with a free path to it; the nearest to the hero's side. Nullopt if there
  // is none.
  std::optional<Vec3> FindLanding(Vec3 launchPoint) const;
  bool IsStuck(const RigidBody& body) const;  // on the pillar, or on another narrow top

 private:
  std::optional<CastHit> Below(Vec3 from, float depth) const;
  bool IsLanding(const CastHit& ground, Vec3 launchPoint) const;
  bool IsPillar(const Collider& collider) const;
  bool IsOnNarrowTop(Vec3 point) const;

  Ref<SceneObject> _pillarObject;
  LayerMask _dropMask;
  std::optional<Bounds> _pillar;
};
