/*
 * Lists the secret rooms that the map should show, with their position and look. It goes through
 * the blocks in the scene, keeps those placed as secret, and compares the chests predicted for
 * them with the opened ones. `MapMarkers::SecretRoom` decides the look from that and from whether
 * the room is revealed or entered.
 */
#include "game/dungeons/map/secret_rooms.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"

namespace {
struct Loot {
  int Chests = 0, Opened = 0;
};

// Null if the meta service, stage or level is missing.
std::shared_ptr<const IDailyChestStore> ChestsOf(const DungeonBlock& block) {
  const auto stage = block.DungeonLevelStage;
  if (!DungeonServices::Meta || !stage || !stage->Level) return nullptr;
  return DungeonServices::Meta->DailyChests(stage->Level->Dungeon);
}

Loot CountLoot(const DungeonBlock& block, const PredictedStage& prediction) {
  const auto chests = ChestsOf(block);
  Loot loot;
  for (const PredictedBlock& predicted : prediction.Blocks) {
    if (predicted.BlockGuid != block.Guid) continue;
    loot.Chests += int(predicted.LootChestGuids.size());
    // Without a store the chests still count, but none as opened: three predicted chests give 3
    // and 0.
    if (chests)
      loot.Opened += int(
          std::ranges::count_if(predicted.LootChestGuids, [&](const Guid& chest) { return chests->IsOpened(chest); }));
  }
  return loot;
}
}  // namespace

std::vector<SecretRoom> SecretRooms(const StagePlan& plan) {
  std::vector<SecretRoom> rooms;
  if (!DungeonServices::Plans) return rooms;
  const bool runActive = DungeonHooks::IsRunActive();
  for (const auto& block : DungeonBlock::Instances()) {
    const PlacedBlock* placed = DungeonServices::Plans->TryGetPlaced(block);
    if (!placed || placed->Role != BlockRole::Secret) continue;
    const auto [chests, opened] = CountLoot(*block, plan.Prediction);
    // Outside a run no room counts as entered, whatever the run events still hold.
    const bool isEntered = runActive && DungeonRunEvents::HasEntered(block->Guid);
    const MapMarkerLook look = MapMarkers::SecretRoom(block->Cache().IsRevealed, isEntered, runActive, chests, opened);
    const Bounds room = DungeonBlockCollider::RoomOf(*block);
    // A room with empty bounds has no usable centre. Otherwise the marker sits mid-room at the
    // lowest height: X 10 to 20, Y 0 to 6 and Z 30 to 40 give (15, 0, 35).
    if (look != MapMarkerLook::Hidden && !room.IsEmpty())
      rooms.push_back({{room.Center().X, room.Min.Y, room.Center().Z}, look});
  }
  return rooms;
}
