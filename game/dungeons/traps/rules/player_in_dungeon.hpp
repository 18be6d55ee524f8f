// On the hero: what he does by himself that a run wants to know, and which of the hits on him come from its traps.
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
