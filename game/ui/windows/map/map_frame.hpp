// Converts positions in the world to positions on the map, and back.
#pragma once
#include "engine/math/vector.hpp"

// A plain value, so that workers can have a copy. The map's own units go right and up from the centre of its content.
struct MapFrame {
  Vec3 WorldAnchor;
  Vec2 LocalAnchor;  // the same point on the map
  float PPU = 1;     // map units per metre

  Vec2 WorldToLocal(Vec3 world) const {
    return Vec2{world.X - WorldAnchor.X, world.Z - WorldAnchor.Z} * PPU + LocalAnchor;
  }
  Vec3 LocalToWorld(Vec2 local) const {
    const Vec2 metres = (local - LocalAnchor) / PPU;
    return {metres.X + WorldAnchor.X, 0, metres.Y + WorldAnchor.Z};
  }
};
