#include "game/dungeons/map/secret_rooms.hpp"

#include "game/core/collection_extensions.hpp"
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

std::optional<DailyChestLedger> LedgerOf(const DungeonBlock& block) {
  const auto stage = block.DungeonLevelStage;
  if (!DungeonServices::Meta || !stage || !stage->Level) return std::nullopt;
  return DungeonServices::Meta->DailyChestLedger(stage->Level->Dungeon);
}

Loot CountLoot(const DungeonBlock& block, const PredictedStage& prediction) {
  const auto ledger = LedgerOf(block);
  Loot loot;
  for (const PredictedBlock& predicted : prediction.Blocks) {
    if (predicted.BlockGuid != block.Guid) continue;
    loot.Chests += int(predicted.LootChestGuids.size());
    if (ledger)
      loot.Opened += int(
          std::ranges::count_if(predicted.LootChestGuids, [&](const Guid& chest) { return ledger->IsOpened(chest); }));
  }
  return loot;
}

std::optional<Vec3> RoomCentre(const DungeonBlock& block) {
  Bounds room = Bounds::Nothing();
  for (const auto& box : block.Colliders())
    if (box && box->Find<Collider>() && !Contains(block.SilentColliders(), box)) room = room.With(box->WorldBounds());
  if (room.IsEmpty()) return std::nullopt;
  return Vec3{room.Center().X, room.Min.Y, room.Center().Z};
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
    const bool isEntered = runActive && DungeonRunEvents::HasEntered(block->Guid);
    const MapMarkerLook look = MapMarkers::SecretRoom(block->Cache().IsRevealed, isEntered, runActive, chests, opened);
    const auto centre = RoomCentre(*block);
    if (look != MapMarkerLook::Hidden && centre) rooms.push_back({*centre, look});
  }
  return rooms;
}
