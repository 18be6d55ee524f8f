// The hidden rooms that the hero has found, for as long as there are chests to open in them.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "game/dungeons/logic/map/map_markers.hpp"

struct SecretRoom {
  Vec3 Centre;  // at the bottom of its collider boxes
  MapMarkerLook Look;
};
std::vector<SecretRoom> SecretRooms(const StagePlan& plan);
