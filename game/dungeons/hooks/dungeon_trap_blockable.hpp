// The tag of a trap's hit that can be blocked.
#pragma once
#include "engine/scene/scene_object.hpp"

// A hit of a dungeon's trap can be blocked only with this tag, by a hero who faces where it comes from.
struct DungeonTrapBlockable {
  static constexpr float MinFlatSqrLength = 0.000001f;
  Vec3 Travel;
  Ref<SceneObject> Trap;  // tells the hits of two traps apart where they have no damager

  // Whether the source is at most 90 degrees to either side. False for a source straight above or below.
  static bool IsInFront(Vec3 towardsSource, Vec3 forward) {
    const Vec3 flat = Flat(towardsSource);
    return LengthSquared(flat) >= MinFlatSqrLength && Dot(forward, Normalized(flat)) >= 0;
  }
};
