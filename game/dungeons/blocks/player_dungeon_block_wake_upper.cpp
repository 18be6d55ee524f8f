/*
 * Once per Period, finds the block boxes around the hero and wakes their blocks' scenes. A block
 * with several boxes in reach is asked once for each.
 */
#include "game/dungeons/blocks/player_dungeon_block_wake_upper.hpp"

#include "engine/physics/physics.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"

void PlayerDungeonBlockWakeUpper::OnFrame() {
  if (Time::Now() < _next) return;
  _next = Time::Now() + Period;
  _around.clear();
  Physics::Overlap(Shape::Sphere(Radius), Tf().Position(), _around, Layers::Mask({"DungeonBlockCollider"}));
  for (const auto& box : _around)
    if (const auto block = box->FindAbove<DungeonBlock>()) block->WakeUpScene();
}
