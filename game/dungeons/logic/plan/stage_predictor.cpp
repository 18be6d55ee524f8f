/*
 * Works out what a stage holds before its scenes are loaded. Predict walks the layout's blocks in
 * order and gives each to a short-lived BlockPredictor, which returns that block's spawners,
 * chests and trap counts and adds to the one StageFacts that all blocks share. After the walk,
 * Predict fills in the facts that need the finished block list or the layout as a whole. Results
 * are matched to blocks by position, so the block list must keep the layout's order.
 */
#include "game/dungeons/logic/plan/stage_predictor.hpp"

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/plan/objective_slots.hpp"
#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/dungeons/logic/rooms/turret_plan.hpp"

namespace {
// Rolls what is in one block, for the block itself and for the stage's counts.
class BlockPredictor {
 public:
  BlockPredictor(const Layout& layout, const PlacedBlock& placed, StageFacts& facts)
      : _layout(layout),
        _placed(placed),
        _facts(facts),
        _block{.LayoutIndex = placed.Index,
               .BlockGuid = placed.Guid,
               .PrefabGuid = std::string(placed.PrefabGuid()),
               .Role = placed.Role} {}

  // Call this once per object: it moves the result out, and a second call would add the block to
  // the shared facts again. A block without a block scene still counts as a room but gets no
  // content.
  PredictedBlock Predict() {
    CountRoom();
    if (_placed.Block && _placed.Block->HasBlockScene) AddContent();
    return std::move(_block);
  }

 private:
  bool Stays(const auto& object) const { return DungeonRolls::KeepChain(_placed.Guid, object.KeepChain); }

  void CountRoom() {
    using enum BlockRole;
    BlockRole role = _placed.Role;
    if (role == Vault) ++_facts.Vault;
    if (role == Secret) ++_facts.SecretRoom;
    // The order matters here: a cap with the Vault role has already been added to Vault, but stays
    // out of Blocks and DeadEnds. A vault that is no cap adds one to all three, unless it is the
    // exit, which Blocks leaves out.
    if (_placed.Block && _placed.Block->IsCap) return;
    if (role != Secret && _placed.Index != _layout.ExitIndex) ++_facts.Blocks;
    if (role == DeadEnd || role == Vault || role == Resurrection) ++_facts.DeadEnds;
  }

  void AddContent() {
    AddSpawners();
    AddRandomPrefabs();
    AddChests();
    for (const TrapMeta& trap : _placed.Block->Traps)
      if (StagePredictor::IsTrapActive(_placed.Guid, trap)) AddTrap(trap);
    for (const DestructibleMeta& destructible : _placed.Block->Destructibles)
      if (destructible.Kind == DestructibleKind::Urn && Stays(destructible)) ++_facts.Urns;
  }

  void AddSpawners() {
    for (const SpawnerSlotMeta& spawner : _placed.Block->Spawners)
      if (Stays(spawner)) _block.ActiveSlotGuids.push_back(BlockGuids::Scoped(_placed.Guid, spawner.Guid));
    int slots = int(_block.ActiveSlotGuids.size());
    _facts.Slots += slots;
    // Blocks with 3 and 5 active slots give 8 for Slots and 5 here.
    _facts.MaxSlotsInOneBlock = std::max(_facts.MaxSlotsInOneBlock, slots);
  }

  void AddRandomPrefabs() {
    for (const RandomPrefabSlotMeta& slot : _placed.Block->RandomPrefabs) {
      // The test for empty options comes first, so that PickOption is not asked to choose from
      // none.
      if (slot.Options.empty() || !Stays(slot) || !DungeonRolls::SlotSpawns(_placed.Guid, slot.Guid, slot.Probability))
        continue;
      int option = DungeonRolls::PickOption(_placed.Guid, slot.Guid, int(slot.Options.size()));
      const RandomPrefabOptionMeta& picked = slot.Options[size_t(option)];
      _facts.Urns += picked.Urns;
      if (picked.IsLootChest) AddCoffin(AddChest(slot.Guid), picked);
    }
  }

  void AddCoffin(const Guid& chest, const RandomPrefabOptionMeta& option) {
    PredictedCoffin& coffin = _block.Coffins.emplace_back(chest);
    // The coffin's rolls are keyed by the GUID of its chest, so AddChest has to run first.
    coffin.Trapped = DungeonRolls::CoffinTrapped(chest, option.TrapProbability);
    if (!coffin.Trapped) return;
    const auto& elements = option.ExplosionElements;
    if (!elements.empty()) coffin.Element = elements[size_t(DungeonRolls::CoffinElement(chest, int(elements.size())))];
    ++_block.EnemyHazards;
    ++_facts.TrappedCoffins;
    ++_facts.OneShotElementSources[size_t(coffin.Element)];
  }

  void AddChests() {
    // A guarded chest must pass a second roll after its keep chain, as its tier may come out as
    // None.
    for (const ChestMeta& chest : _placed.Block->Chests)
      if (Stays(chest) && (chest.Kind != ChestKind::Guarded || IsGuardedChestThere(chest))) AddChest(chest.Guid);
  }
  bool IsGuardedChestThere(const ChestMeta& chest) const {
    return GuardedChests::Tier(_placed.Guid, chest.Guid, {chest.WoodenChance, chest.SilverChance}) !=
           GuardedChestTier::None;
  }
  Guid AddChest(const std::string& guid) {
    // Chests in secret rooms are listed for their block but left out of the stage's count.
    if (_placed.Role != BlockRole::Secret) ++_facts.LootChests;
    return _block.LootChestGuids.emplace_back(DungeonRolls::ChestGuid(_placed.Guid, guid));
  }

  void AddTrap(const TrapMeta& trap) {
    ++_block.ActiveTrapDevices;
    _block.ActivePlates += trap.PlateCount;
    if (trap.Kind == TrapKind::SpearSpikes) ++_block.ActiveSpears;
    if (trap.HitsEnemies) ++_block.EnemyHazards;

    if (trap.Kind == TrapKind::Turret) ++_facts.Turrets;
    // A trap that does no damage gets None and so adds to neither list of element sources; its
    // element isn't rolled.
    DungeonElement element = trap.Damages ? StagePredictor::ElementOf(_layout, _placed, trap) : DungeonElement::None;
    auto& sources = trap.Repeatable ? _facts.RepeatableElementSources : _facts.OneShotElementSources;
    if (element != DungeonElement::None) ++sources[size_t(element)];

    // From here on only the plate facts are left, and they ignore the end block and end
    // challenges. A trap with 3 plates in the end block adds 3 to ActivePlates but nothing to
    // TrapPlates; off the main path it adds 3 to TrapPlates only.
    if (_placed.Index == _layout.EndIndex || trap.IsEndChallenge) return;
    _facts.TrapPlates += trap.PlateCount;
    if (!_placed.IsOnMainPath) return;
    _facts.TrapPlatesOnPath += trap.PlateCount;
    if (trap.Damages) ++_facts.DamagingTrapsOnPath;
  }

  const Layout& _layout;
  const PlacedBlock& _placed;
  StageFacts& _facts;
  PredictedBlock _block;
};
}  // namespace

namespace StagePredictor {
PredictedStage Predict(std::shared_ptr<const Layout> shared, const PredictionSettings& settings) {
  // The result shares ownership of the layout, which keeps the reference below valid. Without a
  // layout, the stage comes back with no blocks.
  PredictedStage stage{.Layout = std::move(shared)};
  if (!stage.Layout) return stage;
  const Layout& layout = *stage.Layout;

  StageFacts& facts = stage.Facts;
  facts.Stage = layout.Stage;
  facts.LowestPointMm = layout.LowestPointMm();
  if (const PlacedBlock* end = layout.End(); end && end->Block) facts.EndChallenge = end->Block->EndChallenge;
  if (const PlacedBlock* exit = layout.Exit()) facts.ExitBlockGuid = exit->Guid;

  for (const PlacedBlock& placed : layout.Blocks) {
    // The reference is used at once, because the next emplace_back may move the blocks in memory.
    const PredictedBlock& block = stage.Blocks.emplace_back(BlockPredictor(layout, placed, facts).Predict());
    stage.SlotSet.insert(block.ActiveSlotGuids.begin(), block.ActiveSlotGuids.end());
  }
  // This has to wait for the end of the loop, since a block's children may come later in the list.
  facts.TrapDevicesNearEnemies = TrapsNearEnemies(stage);
  facts.PickupBlocks = ObjectiveSlotPlacement::PickupBlocks(layout);
  facts.ShrineSlots = ObjectiveSlotPlacement::ShrineSlots(layout);
  facts.InscriptionSlots = ObjectiveSlotPlacement::InscriptionSlots(layout);
  facts.ParSeconds = ParTime::Compute(layout, settings);
  return stage;
}

bool IsTrapActive(const Guid& blockGuid, const TrapMeta& trap) {
  if (!DungeonRolls::KeepChain(blockGuid, trap.KeepChain)) return false;
  if (!trap.RandomizerGuid.empty() &&
      !DungeonRolls::SpearActive(blockGuid, trap.RandomizerGuid, trap.RandomizerProbability))
    return false;
  // Where a harpy plate and another trap share a spot, both ask for the same roll. If it says
  // harpy, the comparison holds for the plate and fails for the other; if not, it is the other way
  // round.
  if (trap.HarpyChance <= 0) return true;
  // One spot holds either the harpy plate or the other trap.
  return DungeonRolls::HarpySpot(blockGuid, trap.RandomizerGuid, trap.HarpyChance) ==
         (trap.Kind == TrapKind::HarpyPlate);
}

DungeonElement ElementOf(const Layout& layout, const PlacedBlock& placed, const TrapMeta& trap) {
  if (trap.Kind == TrapKind::Turret) return TurretPlan::ElementFor(layout.Stage.Floor, placed.Guid, trap.Guid);
  if (trap.Kind == TrapKind::HarpyPlate) return DungeonRolls::HarpyElement(placed.Guid, trap.Guid, trap.Elements);
  return trap.Element;
}

// Adds each block's hazards once, however many of its neighbours have enemies. Take a parent with
// 2 hazards and no enemies, and its child with 1 hazard and some enemies: the result is 3, but 0
// if `without` is the child. The test for a negative index covers blocks that have no parent.
int TrapsNearEnemies(const PredictedStage& stage, int without) {
  auto hasEnemies = [&](int index) {
    return index >= 0 && index != without && !stage.Blocks[size_t(index)].ActiveSlotGuids.empty();
  };
  int count = 0;
  for (const PlacedBlock& placed : stage.Layout->Blocks)
    if (placed.Index != without && (hasEnemies(placed.Index) || hasEnemies(placed.ParentIndex) ||
                                    std::ranges::any_of(placed.Children, hasEnemies)))
      count += stage.Blocks[size_t(placed.Index)].EnemyHazards;
  return count;
}
}  // namespace StagePredictor
