// Where a new hero begins.
#pragma once
#include "engine/scene/scene_object.hpp"

class DefaultPlayerSpawnPoint : public Component {
 public:
  void OnCreated() override;  // the one that was created last counts
};
