// Keeps the hero from walking into a room that isn't there yet: without its scene it has no floor. Nobody else knows
// the way in, since there is no ground to plan it on.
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
