/*
 * Decides by the block's GUID and the slot's GUID whether a slot is filled and with which prefab,
 * then clones that prefab in place. The clone's own pieces are initialised as part of the block,
 * so enemies or traps inside it work as if they stood in the scene. AddTo bakes the same slot and
 * its options, so that plans can foresee the result.
 */
#include "game/dungeons/spawns/dungeon_random_prefab.hpp"

#include "engine/data/checker.hpp"
#include "engine/scene/clone.hpp"
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/spawns/dungeon_broken_destructibles.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/world/breakables/destructible.hpp"

REGISTER_TYPE(DungeonRandomPrefab);

void DungeonRandomPrefab::Initialize(const PlacedDungeonBlock& block) {
  const std::string slot = _guid.ToString();
  // The empty list is ruled out first, because the pick below needs at least one option.
  if (_prefabs.empty() || !DungeonRolls::SlotSpawns(block.BlockGuid, slot, _probability)) return;
  const auto picked = _prefabs[size_t(DungeonRolls::PickOption(block.BlockGuid, slot, int(_prefabs.size())))];
  if (!picked) return;

  // The content belongs to the block like everything else in its scene, but is known by the slot's GUID.
  auto setUp = [&](SceneObject& content) {
    // Comes before Initialize, because pieces such as the enemy spawner look at what StartSolved
    // set only while they initialise.
    DungeonEndTrial::Apply(content, block.Block);
    PlacedDungeonBlock inSlot = block;
    inSlot.InstanceGuid = _guid;
    for (auto piece : content.FindAllBelow<IDungeonBlockInitializable>(true)) piece->Initialize(inSlot);
    // The slot's GUID is the scope, since paths in two clones can be equal: a prop at 1/0/2 may
    // exist in both.
    DungeonBrokenDestructibles::Track(content, block.BlockGuid, slot);
  };
  Guarded(this, [&] { Clone(picked->Root(), Place::At(Tf().Position(), Tf().Rotation(), &Tf()), setUp); });
}

void DungeonRandomPrefab::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  RandomPrefabSlotMeta& slot = block.RandomPrefabs.emplace_back(_guid.ToString(), place.KeepChain, _probability);
  // Options are baked in the order of _prefabs, so an index picked by Initialize means the same
  // entry here.
  for (const auto& prefab : _prefabs) {
    const SceneObject& option = prefab->Root();
    RandomPrefabOptionMeta& baked = slot.Options.emplace_back(option.Name);
    baked.IsLootChest = bool(option.FindBelow<LootChest>(true));
    for (auto prop : option.FindAllBelow<Destructible>(true))
      baked.Urns += DungeonDestructibleKinds::Of(*prop) == DestructibleKind::Urn;
    if (const auto trap = option.FindBelow<DungeonLootChestTrap>(true)) {
      baked.TrapProbability = trap->Probability();
      baked.ExplosionElements = trap->Elements();
    }
  }
}

void DungeonRandomPrefab::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("probability", _probability);
  f("prefabs", _prefabs);
}

void DungeonRandomPrefab::Validate(Checker& check) const { check.Expect(!_prefabs.empty(), "has nothing to show"); }
