// Components that mark block templates and pieces of their scenes.
#pragma once
#include "engine/physics/simple_colliders.hpp"

class DungeonBlockCap : public Component {};  // a block that only closes an opening

// A box that must not overlap other rooms. It is only used to lay out a stage, so its collider is disabled.
class DungeonBlockSpacer : public Component {
 public:
  const BoxCollider& Box() const { return *Find<BoxCollider>(); }
  void OnCreated() override { Find<BoxCollider>()->SetEnabled(false); }
};

// The lowest stones of a wall. They stay when the wall above them is hidden to show the hero.
class DungeonWallFoundation : public Component {};
