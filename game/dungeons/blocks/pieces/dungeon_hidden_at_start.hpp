// Marks an object that is hidden when a room is set up, until something there shows it. In the room's scene it is
// active, so that the room's author sees it.
#pragma once
#include "engine/scene/scene_object.hpp"

class DungeonHiddenAtStart : public Component {
 public:
  void Hide() const { Object().SetActive(false); }
};
