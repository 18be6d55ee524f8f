/*
 * Waits for a chest to be opened in its own scene, then sets the enemies below the roosts on the
 * player.
 */
#include "game/dungeons/cave/hewn_cave_roost_wake.hpp"

#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(HewnCaveRoostWake);

void HewnCaveRoostWake::Initialize(const PlacedDungeonBlock&) {
  _waiting = DungeonHooks::ChestOpened.Subscribe(this, &HewnCaveRoostWake::OnChestOpened);
}

void HewnCaveRoostWake::OnChestOpened(DungeonLootChest& chest, Guid) {
  constexpr bool AlsoInactive = true;
  // Chests in other scenes must be ruled out before the subscription is dropped, or one of them
  // would use up the only wake.
  if (chest.Object().InScene() != Object().InScene()) return;
  _waiting = {};
  for (const auto& roost : _roosts) {
    if (!roost) continue;
    for (const auto senses : roost->FindAllBelow<TargetFinder>(AlsoInactive)) {
      // Only ever widens the range: with 30 here, 20 becomes 30 and 40 stays.
      senses->SetRange(std::max(senses->Range(), _range));
      if (Facade::Player) senses->SetTarget(&Facade::Player->Object());
    }
  }
}

void HewnCaveRoostWake::Describe(Fields& f) {
  f("roosts", _roosts);
  f("range", _range);
}
