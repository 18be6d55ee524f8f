// Marks scenery that stays even where it hides the hero.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonNeverHide : public Component {
 public:
  static bool IsDoor(const Component& component);  // so marked, or a part of a door: players look for those
};
