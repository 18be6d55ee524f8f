// Marks on block templates and on pieces of their scenes.
#pragma once
#include "engine/physics/simple_colliders.hpp"

class DungeonBlockCap : public Component {};  // closes an opening, and is no room

// Room that other blocks keep clear of. It only counts when a stage is laid out, so physics never sees its box.
class DungeonBlockSpacer : public Component {
 public:
  const BoxCollider& Box() const { return *Find<BoxCollider>(); }
  void OnCreated() override { Find<BoxCollider>()->SetEnabled(false); }
};

// The lowest stones of a wall. They stay when the wall above them gives way to the view of the hero.
class DungeonWallFoundation : public Component {};
