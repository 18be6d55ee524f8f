// Marks scenery that DungeonNeighbourHider never hides, even if it stands between the hero and the camera. Code
// that hides parts of the hero's own room ignores this mark.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonNeverHide : public Component {
 public:
  static bool IsDoor(const Component& component);  // whether it is marked, or a part of a door, which players must see
};
