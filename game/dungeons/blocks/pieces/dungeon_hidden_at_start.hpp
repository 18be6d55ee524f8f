// Marks an object that is hidden when a room is set up, until something there shows it.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonHiddenAtStart : public Component {
 public:
  void Hide() const { Object().SetActive(false); }
};
