/*
 * Turns a stage into placed blocks. GenerateAsync gets a plan, either a copy from the day's plans
 * or one built on a worker for an endless run, and both ways end in Place. That clears the old
 * blocks, picks enemy families and commanders, clones a template for each block, joins it to its
 * parent and finally publishes the plan. The block's index in the layout is the shared key: it
 * selects its family, its entry in _instances and its parent.
 */
#include "game/dungeons/launcher/dungeon_generator.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/workers.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/doorway_bar.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/logic/layout/branch_families.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "game/dungeons/logic/rooms/commanders.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"

REGISTER_TYPE(DungeonGenerator);

START_UP(ResetStatics, [] {
  DungeonGenerator::ForcedBranchFamily.clear();
  DungeonGenerator::StageLoading.Clear();
  DungeonGenerator::StageLoadingEnded.Clear();
});

// Looks for the wanted text in the group names, ignoring case, so "wolf" finds "ForestWolves". If
// several groups match, the last one wins. An empty text or no match gives NoFamily.
static int ForcedFamily(const DungeonLevelStageSettings& stage) {
  const std::string& wanted = DungeonGenerator::ForcedBranchFamily;
  auto same = [](char a, char b) { return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b)); };
  int found = BranchFamilies::NoFamily;
  for (size_t i = 0; i < stage.BranchEnemyGroups.size() && !wanted.empty(); ++i)
    if (const auto& group = stage.BranchEnemyGroups[i].Group)
      if (std::ranges::search(group->AssetName(), wanted, same)) found = int(i);
  return found;
}

// Plans

Task<> DungeonGenerator::GenerateAsync(Ref<DungeonLevelStageSettings> stage) {
  _stage = stage;
  StageLoading.RaiseLogged(stage);
  bool isGenerated = false;
  // Runs on an exception or a cancellation too. The flag is set only after the wait, so each of
  // these ways out raises the end event.
  const Finally end{[&] {
    if (!isGenerated) StageLoadingEnded.RaiseLogged();
  }};
  co_await (stage->IsEndless() ? GenerateEndless() : GenerateDaily());
  isGenerated = true;
}

Task<> DungeonGenerator::GenerateDaily() {
  DungeonPlans& plans = *DungeonPlans::Instance;
  const Ref<DungeonSettings> dungeon = _stage->Level->Dungeon;
  // Read once, so that the plan, the log and the meta service agree on the date even if the day
  // changes during the waits.
  const DungeonDate date = DungeonPlans::CurrentDate();
  const std::shared_ptr<DayPlan> day = co_await plans.GetDayPlanAsync(dungeon, date);
  _generationSettings = co_await plans.LoadSettingsAsync(_stage);

  const StageKey key = DungeonPlans::KeyFor(_stage);
  const StagePlan* planned = day->TryGet(key);
  if (!planned)
    throw std::logic_error(fmt::format("No generation plan for {} of {}", key.ToString(), dungeon->AssetName()));
  auto plan = std::make_shared<StagePlan>(*planned);  // a new object for each entry, by which runs are told apart
  // Only the copy gets the fallback, so the day's shared plan keeps its own result.
  if (!plan->Generation.Success()) {
    const LayoutResult& failed = plan->Generation;
    Log::Error(this, "Dungeon {} on {}: {} after {} attempts, using a fallback seed", key.ToString(), date.ToString(),
               EnumName(failed.Failure), failed.Attempts);
    *plan = plans.Fallback(dungeon, _stage, *planned);
  }
  // The fallback can fail as well. Nothing has been cleared or placed at this point.
  if (!plan->Generation.Success())
    throw std::logic_error(fmt::format("Dungeon {} on {} cannot be generated: {}", key.ToString(), date.ToString(),
                                       EnumName(plan->Generation.Failure)));
  if (DungeonServices::Meta) DungeonServices::Meta->BeginPlan(dungeon, date);
  Place(plan, *plans.CatalogOf(dungeon));
}

Task<> DungeonGenerator::GenerateEndless() {
  const std::shared_ptr<EndlessRun> run = DungeonEndless::Run;
  if (!run) throw std::logic_error("No endless run to generate");
  _generationSettings = co_await DungeonPlans::Instance->LoadSettingsAsync(_stage);
  auto blocks = std::make_shared<DungeonBlockCatalog>();
  blocks->Add(*_generationSettings);
  // Filled first and constant from here on, because the worker reads it while this thread goes on.
  const std::shared_ptr<const DungeonBlockCatalog> catalog = std::move(blocks);

  const StageKey key = EndlessRules::Stage(run->Stage());
  auto plan = co_await Workers::Run(
      [key, seed = run->StageSeed(), rules = _generationSettings->ToRules(key), catalog, before = run->StageBefore()] {
        auto built = std::make_shared<StagePlan>(BuildEndless(key, seed, rules, *catalog, before.get()));
        DungeonPlans::HoldBlocks(*built, catalog);
        return built;
      });
  if (!plan->Generation.Success())
    throw std::logic_error(
        fmt::format("Endless {} cannot be generated: {}", key.ToString(), EnumName(plan->Generation.Failure)));
  // Reached only with a successful layout, so the run is never given a failed one.
  run->Planned(plan->Generation.Layout);
  Place(plan, *catalog);
}

// Tries the seed itself first and then hashes of the seed with 1 to 8, so nine attempts at most.
// The seeds depend on nothing else, so the same seed goes through the same sequence. If all
// attempts fail, the last failed plan is returned, and the caller must check Success.
StagePlan DungeonGenerator::BuildEndless(StageKey key, uint64_t seed, const GenerationRules& rules,
                                         const IBlockCatalog& catalog, const Layout* stageBefore) {
  constexpr int Retries = 8;
  const PredictionSettings prediction;
  StagePlan plan = DayPlanBuilder::BuildStage(key, seed, rules, catalog, prediction, stageBefore);
  for (int i = 1; i <= Retries && !plan.Generation.Success(); ++i)
    plan = DayPlanBuilder::BuildStage(key, Hash64::Of(seed, "fallback", i), rules, catalog, prediction, stageBefore);
  return plan;
}

// Blocks

void DungeonGenerator::Place(std::shared_ptr<StagePlan> plan, const DungeonBlockCatalog& catalog) {
  // Checked before the first change, since the waits before this call leave time for the component
  // to be destroyed.
  if (!Alive()) throw Cancelled{};  // the stage was left while it was planned
  Clear();
  _plan = std::move(plan);
  const Layout& layout = *_plan->Layout();
  const std::vector<int> families = FamiliesOf(layout);
  const std::set<Guid> commanders = CommandersOf(layout, families);

  // The order matters: each block lands in _instances at its layout index, and JoinToParent looks
  // the parent up there, so a parent must come before its children.
  for (const PlacedBlock& placed : layout.Blocks) {
    const Ref<DungeonBlock> model = catalog.TryGetPrefab(placed.PrefabGuid());
    if (!model)
      throw std::logic_error(fmt::format("Layout prefab {} ({}) is not in the generation settings", placed.PrefabGuid(),
                                         placed.Block ? placed.Block->Name : ""));
    // The callback adds the new block to _instances, and the lines after the clone rely on finding
    // it at the back.
    Clone(*model, Place::Under(Tf()), [&](DungeonBlock& block) {
      constexpr float MillimetresPerMetre = 1000;
      const Vec3 offset(float(placed.Offset.X), float(placed.Offset.Y), float(placed.Offset.Z));
      // Offsets are in millimetres and are added to the template's own position: 2500 moves a
      // block by 2.5 m.
      block.Tf().SetLocalPosition(block.Tf().LocalPosition() + offset / MillimetresPerMetre);
      block.Guid = placed.Guid;
      block.IsCap = placed.Block->IsCap;
      block.DungeonLevelStage = _stage;
      block.DungeonGenerationSettings = _generationSettings;
      block.CommanderSlots = commanders;
      block.SetEnemyGroup(_stage->FamilyAt(families[size_t(placed.Index)]));
      _instances.push_back(&block);
    });
    // Spots that the spawner finds empty are reported to the prediction of this entry's plan.
    for (const Guid& spot : DungeonEnemyAsyncSpawner::EmptySpots(*_instances.back(), *placed.Block))
      _plan->Prediction.LeaveEmpty(placed.Index, spot);
    // A negative parent index marks a block without a parent, which has nothing to join.
    if (placed.ParentIndex >= 0) JoinToParent(placed);
  }
  _startBlock = _instances[size_t(layout.StartIndex)];
  // Comes last, so that the plan becomes current only when its blocks are placed and joined.
  DungeonPlans::Instance->SetCurrent(_plan, _instances);
}

// Expects the child at the back of _instances. The parent lists it as a child even if no doorway
// can be joined.
void DungeonGenerator::JoinToParent(const PlacedBlock& placed) {
  DungeonBlock& parent = *_instances[size_t(placed.ParentIndex)];
  DungeonBlock& block = *_instances.back();
  parent.ChildBlocks.push_back(&block);
  const auto &exits = parent.Connectors(), &entrances = block.Connectors();
  // The cast turns a negative index into a huge number, so one comparison covers both -1 and an
  // index past the end.
  if (size_t(placed.ParentConnector) >= exits.size() || size_t(placed.EntryConnector) >= entrances.size()) return;
  Connector& doorway = *entrances[size_t(placed.EntryConnector)];
  doorway.Connect(*exits[size_t(placed.ParentConnector)]);
  DoorwayBar::Put(doorway, &block, &parent);
}

void DungeonGenerator::Clear() {
  // The list is emptied before the blocks are destroyed, so it never holds a block that is on its
  // way out. Blocks that are gone already are skipped.
  for (const auto& block : std::exchange(_instances, {}))
    if (block) block->Object().Destroy();
  _startBlock = nullptr;
}

std::vector<int> DungeonGenerator::FamiliesOf(const Layout& layout) const {
  std::vector<int> families = BranchFamilies::Assign(layout, _stage->BranchWeights());

  const int forced = ForcedFamily(*_stage);
  if (forced == BranchFamilies::NoFamily) return families;
  // Base blocks and blocks without a branch root keep their assigned family. Only side branches
  // are overridden.
  for (const PlacedBlock& placed : layout.Blocks)
    if (!BranchFamilies::IsBaseBlock(placed) && BranchFamilies::BranchRootOf(layout, placed.Index) >= 0)
      families[size_t(placed.Index)] = forced;
  return families;
}

// Marks for each block, in layout order, whether it may hold a commander: its family must resolve
// to the base group, and that group must have one. Without a base group no block qualifies.
// Families have to be final here, since a forced family can rule out a whole branch.
std::set<Guid> DungeonGenerator::CommandersOf(const Layout& layout, const std::vector<int>& families) const {
  const Ref<DungeonEnemyGroupSettings> base = _stage->BaseEnemyGroup;
  std::vector<bool> allowed;
  for (const int family : families) allowed.push_back(base && base->Commander && _stage->FamilyAt(family) == base);
  return Commanders::Pick(layout, allowed, _stage->CommanderCap);
}
