/*
 * Works out from a layout what each room of a stage will hold, and sums it up as facts about the
 * stage. Predict turns every placed block into a PredictedBlock, adds it to the facts, and then
 * computes what needs all blocks at once. Some rolls are asked for again with the same GUIDs
 * instead of being stored, so the facts match the predicted blocks only while a roll depends on
 * nothing but its arguments. Blocks are looked up by their layout index, so the predicted ones
 * must stay in layout order.
 */
#include "game/dungeons/logic/stage_predictor.hpp"

#include <algorithm>

#include "game/dungeons/logic/block_guids.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/guarded_chests.hpp"
#include "game/dungeons/logic/objective_slots.hpp"
#include "game/dungeons/logic/turret_plan.hpp"

namespace {
bool IsCap(const PlacedBlock& placed) { return placed.Block && placed.Block->IsCap; }
bool HasScene(const PlacedBlock& placed) { return placed.Block && placed.Block->HasBlockScene; }

// What a random-choice slot spawns, if anything.
const RandomPrefabOptionMeta* PickedOption(const Guid& blockGuid, const RandomPrefabSlotMeta& slot) {
  // The test for an empty list comes before the pick, which needs at least one option. The result
  // points into the slot's metadata and must not outlive it.
  if (!DungeonRolls::KeepChain(blockGuid, slot.KeepChain) ||
      !DungeonRolls::SlotSpawns(blockGuid, slot.Guid, slot.Probability) || slot.Options.empty())
    return nullptr;
  return &slot.Options[size_t(DungeonRolls::PickOption(blockGuid, slot.Guid, int(slot.Options.size())))];
}

PredictedCoffin PredictCoffin(const Guid& chestGuid, const RandomPrefabOptionMeta& option) {
  PredictedCoffin coffin{chestGuid, DungeonRolls::CoffinTrapped(chestGuid, option.TrapProbability)};
  const auto& elements = option.ExplosionElements;
  // Only a trapped coffin gets an element; one without a list of elements keeps the default.
  if (coffin.Trapped && !elements.empty())
    coffin.Element = elements[size_t(DungeonRolls::CoffinElement(chestGuid, int(elements.size())))];
  return coffin;
}

// A guarded chest also needs a tier other than None from its roll; for other kinds the keep chain
// alone decides.
bool IsLive(const Guid& blockGuid, const ChestMeta& chest) {
  return DungeonRolls::KeepChain(blockGuid, chest.KeepChain) &&
         (chest.Kind != ChestKind::Guarded ||
          GuardedChests::Tier(blockGuid, chest.Guid, {chest.WoodenChance, chest.SilverChance}) !=
              GuardedChestTier::None);
}

// One room can raise several counts. A start, two walk-through rooms, a vault, an end, an exit and
// a secret room give 5 blocks, 1 dead end, 1 vault and 1 secret room.
void CountRooms(const Layout& layout, const PlacedBlock& placed, StageFacts& facts) {
  using enum BlockRole;
  if (!IsCap(placed)) {
    if (placed.Index != layout.ExitIndex && placed.Role != Secret) ++facts.Blocks;
    if (placed.Role == DeadEnd || placed.Role == Vault || placed.Role == Resurrection) ++facts.DeadEnds;
  }
  if (placed.Role == Vault) ++facts.Vault;
  if (placed.Role == Secret) ++facts.SecretRoom;
}

void CountPredicted(const PredictedBlock& block, StageFacts& facts) {
  int slots = int(block.ActiveSlotGuids.size());
  facts.Slots += slots;
  facts.MaxSlotsInOneBlock = std::max(facts.MaxSlotsInOneBlock, slots);
  // Chests in secret rooms are left out, as in ObjectiveRunContext::Fill, so that this number
  // agrees with the chests that count in a run. Their enemies and trapped coffins are still
  // included.
  if (block.Role != BlockRole::Secret) facts.LootChests += int(block.LootChestGuids.size());
  for (const PredictedCoffin& coffin : block.Coffins) {
    if (!coffin.Trapped) continue;
    ++facts.TrappedCoffins;
    ++facts.OneShotElementSources[size_t(coffin.Element)];
  }
}

// Adds the urns that come with the picked options to those placed on their own: an option with 3
// urns and two kept single ones make 5.
void CountUrns(const PlacedBlock& placed, StageFacts& facts) {
  for (const RandomPrefabSlotMeta& slot : placed.Block->RandomPrefabs)
    if (auto option = PickedOption(placed.Guid, slot)) facts.Urns += option->Urns;
  for (const DestructibleMeta& destructible : placed.Block->Destructibles)
    if (destructible.Kind == DestructibleKind::Urn && DungeonRolls::KeepChain(placed.Guid, destructible.KeepChain))
      ++facts.Urns;
}

void CountTraps(const Layout& layout, const PlacedBlock& placed, StageFacts& facts) {
  for (const TrapMeta& trap : placed.Block->Traps) {
    if (!StagePredictor::IsTrapActive(placed.Guid, trap)) continue;
    if (trap.Kind == TrapKind::Turret) ++facts.Turrets;
    if (trap.Damages) {
      DungeonElement element = StagePredictor::ElementOf(layout, placed, trap);
      // A trap that can go off again is a lasting source of its element, so it is kept apart from
      // those that work once.
      auto& sources = trap.Repeatable ? facts.RepeatableElementSources : facts.OneShotElementSources;
      if (element != DungeonElement::None) ++sources[size_t(element)];
    }

    // Turrets and element sources above count in every room, plates only outside the end block and
    // its challenge. A damaging trap with 2 plates adds 2 to TrapPlates; on the main path it also
    // adds 2 to TrapPlatesOnPath and 1 to DamagingTrapsOnPath.
    if (placed.Index == layout.EndIndex || trap.IsEndChallenge) continue;
    facts.TrapPlates += trap.PlateCount;
    if (!placed.IsOnMainPath) continue;
    facts.TrapPlatesOnPath += trap.PlateCount;
    if (trap.Damages) ++facts.DamagingTrapsOnPath;
  }
}

// Near means in the block itself, its parent or one of its children. A negative index stands for
// no block, and the block `without` is treated as if it had no enemies.
bool HasSlotsNear(const PredictedStage& stage, const PlacedBlock& placed, int without) {
  auto hasSlots = [&](int index) {
    return index >= 0 && index != without && !stage.Blocks[size_t(index)].ActiveSlotGuids.empty();
  };
  return hasSlots(placed.Index) || hasSlots(placed.ParentIndex) || std::ranges::any_of(placed.Children, hasSlots);
}
}  // namespace

namespace StagePredictor {
PredictedStage Predict(std::shared_ptr<const Layout> shared, const PredictionSettings& settings) {
  PredictedStage stage{.Layout = std::move(shared)};
  if (!stage.Layout) return stage;
  const Layout& layout = *stage.Layout;

  StageFacts& facts = stage.Facts;
  facts.Stage = layout.Stage;
  facts.LowestPointMm = layout.LowestPointMm();
  if (const PlacedBlock* end = layout.End(); end && end->Block) facts.EndChallenge = end->Block->EndChallenge;
  if (const PlacedBlock* exit = layout.Exit()) facts.ExitBlockGuid = exit->Guid;

  for (const PlacedBlock& placed : layout.Blocks) {
    // The reference holds only until the next emplace_back, which may move the blocks.
    const PredictedBlock& block = stage.Blocks.emplace_back(PredictBlock(placed));
    stage.SlotSet.insert(block.ActiveSlotGuids.begin(), block.ActiveSlotGuids.end());
    CountRooms(layout, placed, facts);
    CountPredicted(block, facts);
    if (!HasScene(placed)) continue;
    CountUrns(placed, facts);
    CountTraps(layout, placed, facts);
  }
  // Waits until the loop is done, because it looks at the enemies of parents and children, which
  // may come later in the layout.
  facts.TrapDevicesNearEnemies = TrapsNearEnemies(stage);

  facts.PickupBlocks = ObjectiveSlotPlacement::PickupBlocks(layout);
  facts.ShrineSlots = ObjectiveSlotPlacement::ShrineSlots(layout);
  facts.InscriptionSlots = ObjectiveSlotPlacement::InscriptionSlots(layout);
  facts.ParSeconds = ParTime::Compute(layout, settings);
  return stage;
}

PredictedBlock PredictBlock(const PlacedBlock& placed) {
  PredictedBlock block{.LayoutIndex = placed.Index,
                       .BlockGuid = placed.Guid,
                       .PrefabGuid = std::string(placed.PrefabGuid()),
                       .Role = placed.Role};
  // Without a scene, the block keeps its identity and role but has no enemies, chests or traps.
  if (!HasScene(placed)) return block;

  for (const SpawnerSlotMeta& spawner : placed.Block->Spawners)
    if (DungeonRolls::KeepChain(placed.Guid, spawner.KeepChain))
      block.ActiveSlotGuids.push_back(BlockGuids::Scoped(placed.Guid, spawner.Guid));

  for (const RandomPrefabSlotMeta& slot : placed.Block->RandomPrefabs) {
    const RandomPrefabOptionMeta* option = PickedOption(placed.Guid, slot);
    if (!option || !option->IsLootChest) continue;
    // Made from the slot's GUID, not the option's, so the chest keeps its identity whichever
    // option is picked.
    Guid chest = DungeonRolls::ChestGuid(placed.Guid, slot.Guid);
    block.LootChestGuids.push_back(chest);
    block.Coffins.push_back(PredictCoffin(chest, *option));
  }

  // These chests join the loot chests but not the coffins, so they never count as trapped.
  for (const ChestMeta& chest : placed.Block->Chests)
    if (IsLive(placed.Guid, chest)) block.LootChestGuids.push_back(DungeonRolls::ChestGuid(placed.Guid, chest.Guid));

  for (const TrapMeta& trap : placed.Block->Traps) {
    if (!IsTrapActive(placed.Guid, trap)) continue;
    ++block.ActiveTrapDevices;
    block.ActivePlates += trap.PlateCount;
    if (trap.Kind == TrapKind::SpearSpikes) ++block.ActiveSpears;
  }
  return block;
}

// A trap has to pass its keep chain, then its randomizer if it has one, then the choice between
// harpy plate and other trap.
bool IsTrapActive(const Guid& blockGuid, const TrapMeta& trap) {
  if (!DungeonRolls::KeepChain(blockGuid, trap.KeepChain)) return false;
  if (!trap.RandomizerGuid.empty() &&
      !DungeonRolls::SpearActive(blockGuid, trap.RandomizerGuid, trap.RandomizerProbability))
    return false;
  if (trap.HarpyChance <= 0) return true;
  // One spot holds either the harpy plate or the other trap.
  return DungeonRolls::HarpySpot(blockGuid, trap.RandomizerGuid, trap.HarpyChance) ==
         (trap.Kind == TrapKind::HarpyPlate);
}

// A turret's element depends on the floor, a harpy plate's is chosen from its own list, and other
// traps have a fixed one.
DungeonElement ElementOf(const Layout& layout, const PlacedBlock& placed, const TrapMeta& trap) {
  if (trap.Kind == TrapKind::Turret) return TurretPlan::ElementFor(layout.Stage.Floor, placed.Guid, trap.Guid);
  if (trap.Kind == TrapKind::HarpyPlate) return DungeonRolls::HarpyElement(placed.Guid, trap.Guid, trap.Elements);
  return trap.Element;
}

// Counts active traps that hit enemies, and trapped coffins, in blocks with enemies near. The
// block `without` is ignored both as a place for traps and as a source of enemies: if only room 3
// has enemies, a trap in its child room 4 counts, but not when `without` is 3. The stage must have
// a layout.
int TrapsNearEnemies(const PredictedStage& stage, int without) {
  int count = 0;
  for (const PlacedBlock& placed : stage.Layout->Blocks) {
    if (placed.Index == without || !HasScene(placed) || !HasSlotsNear(stage, placed, without)) continue;
    count += int(std::ranges::count_if(placed.Block->Traps, [&](const TrapMeta& trap) {
      return trap.HitsEnemies && IsTrapActive(placed.Guid, trap);
    }));
    count += int(std::ranges::count_if(stage.Blocks[size_t(placed.Index)].Coffins, &PredictedCoffin::Trapped));
  }
  return count;
}
}  // namespace StagePredictor
