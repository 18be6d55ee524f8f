#include "game/dungeons/chests/dungeon_loot_chest.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"
#include "game/dungeons/chests/dungeon_champion_arena.hpp"
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"
#include "game/dungeons/chests/dungeon_loot_throw_slot.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/meta/dungeon_daily_chest_store.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"

REGISTER_TYPE(DungeonLootChest);

// Returns the saved state of a dungeon's chests, which open once a week. Null without a save or a dungeon.
static Ref<DungeonDailyChests> DailyChestsOf(const DungeonLevelStageSettings& stage) {
  const auto meta = DungeonServices::Meta;
  const auto store = meta && stage.Level ? meta->DailyChests(stage.Level->Dungeon) : nullptr;
  const auto* ofHero = dynamic_cast<const DungeonDailyChestStore*>(store.get());
  return ofHero ? &ofHero->Chests() : nullptr;
}

void DungeonLootChest::Initialize(const PlacedDungeonBlock& placed) {
  const Ref<Transform> target = DungeonLootThrowSlot::TargetFor(*_chest);
  _chest->ThrowSpread = DungeonLootThrowSlot::SpreadFor(*_chest);
  _chest->ThrowTarget = target;

  if (!_sceneGuid) _sceneGuid = _chest->Guid();
  const bool isScoped = !placed.InstanceGuid && placed.Scene && placed.Scene->ScopeStateGuids();
  if (!isScoped)
    _chest->SetGuid(BlockGuids::Scoped(placed.BlockGuid, placed.InstanceGuid ? placed.InstanceGuid : _sceneGuid));

  const DungeonBlock& block = *placed.Block;
  const bool isEndless = DungeonEndless::IsEndless(block.DungeonLevelStage);
  const auto daily = isEndless ? nullptr : DailyChestsOf(*block.DungeonLevelStage);
  _chest->SetCache(daily ? &daily->Opened : &block.Cache().ObjectStates);
  if (isEndless || daily) {
    _chest->SetPersistent(true);
    _chest->Contents = daily ? &daily->Contents : &DungeonEndless::ChestContents();
    _chest->ReInitializeOpenedState();
  }
  if (!_opened) _opened = _chest->Opened.Subscribe(this, &DungeonLootChest::OnOpened);
}

void DungeonLootChest::OnOpened() { DungeonHooks::RaiseChestOpened(*this, _chest->Guid()); }

void DungeonLootChest::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  const bool isCoffin = bool(FindBelow<DungeonLootChestTrap>(true));
  block.Chests.push_back({.Guid = _chest->Guid().ToString(),
                          .Kind = isCoffin ? ChestKind::Coffin : ChestKind::Placed,
                          .KeepChain = place.KeepChain,
                          .HasLocks = bool(FindAbove<DungeonChampionArena>(true)),
                          .LocalPosition = place.LocalPosition,
                          .PickupPosition = place.LocalPosition});
}

void DungeonLootChest::Describe(Fields& f) { f("chest", _chest, Fill::Self); }
