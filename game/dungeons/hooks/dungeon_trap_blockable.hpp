// What a dungeon's trap says about a hit that can be blocked.
#pragma once
#include "engine/scene/scene_object.hpp"

// Only with this tag can a trap be blocked: by a hero who faces the way that it comes.
struct DungeonTrapBlockable {
  static constexpr float MinFlatSqrLength = 0.000001f;
  Vec3 Travel;
  Ref<SceneObject> Trap;  // tells the hits of two traps apart where they have no damager

  // Within a quarter turn to either side. What is right above or below is not.
  static bool IsInFront(Vec3 towardsSource, Vec3 forward) {
    const Vec3 flat = Flat(towardsSource);
    return LengthSquared(flat) >= MinFlatSqrLength && Dot(forward, Normalized(flat)) >= 0;
  }
};
