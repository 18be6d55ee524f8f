// Belongs to the hero. Reports his potions and blocks to the run, and lets his blocker know which hits come from traps.
#pragma once
#include "engine/scene/scene_object.hpp"

class Player;

class PlayerInDungeon : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Player> _player;
};
