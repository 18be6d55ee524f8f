// Where the hero enters a dungeon.
#pragma once
#include "engine/scene/component.hpp"

class OverridePlayerSpawnPoint : public Component {
 public:
  void OnCreated() override;
};
