// Marks the entrance of a stage. The hero arrives at the nearest DungeonEntranceDoor, or here if the scene has none.
#pragma once
#include "engine/scene/component.hpp"

class OverridePlayerSpawnPoint : public Component {
 public:
  void OnCreated() override;
};
