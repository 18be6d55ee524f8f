// Closes a doorway for the hero while a room on either side isn't loaded: a room without its scene has no floor. Other
// characters don't go there anyway, since there is no ground to plan a path on.
#pragma once
#include "engine/scene/scene_object.hpp"

class Collider;
class Connector;
class DungeonBlock;

class DoorwayBar : public Component {
 public:
  static void Put(Connector& doorway, Ref<DungeonBlock> here, Ref<DungeonBlock> beyond);

  void OnFrame() override;

 private:
  Ref<Collider> _bar;
  Ref<DungeonBlock> _here, _beyond;
};
