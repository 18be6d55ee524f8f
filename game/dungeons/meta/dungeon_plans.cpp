/*
 * Plans all stages of a dungeon for a day and keeps the result by dungeon and date.
 * GetDayPlanAsync answers from the cache, joins a build that is running, or starts one: that loads
 * the settings and the block catalog, then plans on a worker. Fallback plans a single failed stage
 * again with other seeds. ContentHashAsync condenses everything that shapes a plan into a short
 * text. SetCurrent links the blocks placed in the scene to their places in the layout, for
 * TryGetPlaced.
 */
#include "game/dungeons/meta/dungeon_plans.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/core/workers.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_catalog.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/logic/hash64.hpp"
#include "game/dungeons/logic/plan/day_plan_builder.hpp"
#include "game/dungeons/settings/dungeon_generation_settings.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

namespace {
std::unique_ptr<DungeonPlans> thePlans;

// The rules by which a stage is laid out, except NoStacking, as text.
std::string TextOf(const GenerationRules& rules) {
  // A rule missing from this text could change without changing the content hash. The line break
  // and floor.stage at the start, as in 2.3 for stage 3 of floor 2, keep the stages apart.
  std::string text = fmt::format(
      "\n{}.{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|{}|keys {}|fragments {}|dead end repeats {}|spread {}", rules.Stage.Floor,
      rules.Stage.Stage, fmt::join(rules.StartBlocks, ","), fmt::join(rules.WalkThroughBlocks, ","),
      fmt::join(rules.DeadEndBlocks, ","), fmt::join(rules.EndBlocks, ","), fmt::join(rules.ExitBlocks, ","),
      rules.PathLength, rules.MinBlocks, rules.MaxBlocks, rules.AttemptCap, rules.OverlapToleranceMm, rules.Keys,
      rules.Fragments, rules.MaxDeadEndRepeats, rules.SpreadWalkThroughs ? "True" : "False");
  for (const SpecialRoomRule& room : rules.SpecialRooms)
    text += fmt::format("|special {}@{}", fmt::join(room.Blocks, ","), room.Chance);
  return text;
}
}  // namespace

START_UP(Services, &DungeonPlans::Register);

// Instance and DungeonServices::Plans don't own the object; thePlans does, so all three must be
// set together.
void DungeonPlans::Register() {
  thePlans = std::make_unique<DungeonPlans>();
  Instance = thePlans.get();
  DungeonServices::Plans = thePlans.get();
}

void DungeonPlans::SetDebugDate(bool enabled, DungeonDate date) {
  if (DungeonServices::Calendar) DungeonServices::Calendar->SetDebugDate(enabled, date);
}

DungeonDate DungeonPlans::CurrentDay() {
  if (DungeonServices::Calendar)
    if (const auto today = DungeonServices::Calendar->Reading().GenerationDate) return *today;
  // Without a date from the calendar, the day comes from the local clock, so a plan can always be
  // made.
  return DungeonDate::FromDateTime(Facade::DateTimeProvider ? Facade::DateTimeProvider->Now() : DateTime::Now());
}

DungeonDate DungeonPlans::CurrentDate() {
  const DungeonDate today = CurrentDay();
  return CycleMath::PlanDate(today, DungeonServices::Calendar ? DungeonServices::Calendar->Cycle() : CycleSettings());
}

StageKey DungeonPlans::KeyFor(Ref<DungeonLevelStageSettings> stage) {
  // A stage without a level gets the default key.
  return stage && stage->Level ? StageKey{stage->Level->Level, stage->Stage} : StageKey();
}

Ref<DungeonLevelStageSettings> DungeonPlans::SettingsOf(Ref<DungeonSettings> dungeon, StageKey key) const {
  if (!dungeon) return nullptr;
  for (const auto& level : dungeon->Levels) {
    // The search goes on after a level of the right floor that lacks the stage, so a floor may be
    // spread over several levels.
    if (!level || level->Level != key.Floor) continue;
    const auto stage = std::ranges::find_if(level->Stages, [&](auto& one) { return one && one->Stage == key.Stage; });
    if (stage != level->Stages.end()) return *stage;
  }
  return nullptr;
}

std::string DungeonPlans::CacheKey(const DungeonSettings& dungeon, DungeonDate date) {
  return fmt::format("{}|{:08}", dungeon.Guid.ToString(), date.Key());
}

std::shared_ptr<DayPlan> DungeonPlans::TryGetCached(Ref<DungeonSettings> dungeon, DungeonDate date) const {
  const Plan* cached = dungeon ? _days.Find(CacheKey(*dungeon, date)) : nullptr;
  return cached ? *cached : nullptr;
}

// Keeps the catalogs, which depend on the blocks and not on the date. A build that is still
// running adds its plan afterwards.
void DungeonPlans::ClearCache() {
  _days.Clear();
  _contentHashes.Clear();
}

Task<std::shared_ptr<DayPlan>> DungeonPlans::GetDayPlanAsync(Ref<DungeonSettings> dungeon, DungeonDate date,
                                                             CancelToken token) {
  if (!dungeon) throw std::invalid_argument("a plan of no dungeon");
  if (auto cached = TryGetCached(dungeon, date)) co_return cached;
  const std::string key = CacheKey(*dungeon, date);
  // Callers who ask for the same dungeon and date share one build instead of each planning it.
  const Task<Plan>* running = _building.Find(key);
  const Task<Plan> build = running ? *running : BuildDayPlan(dungeon, date, key);
  // A finished build has already removed its key, so an entry made now would never be removed and
  // would answer all later calls.
  if (!build.Done()) _building[key] = build;  // one that failed at once is tried again the next time
  // A cancelled token ends only this caller's wait. The build goes on for the others and for the
  // cache.
  co_await OrCancelled(WithoutResult(build), token);
  co_return build.Result();
}

Task<std::shared_ptr<DayPlan>> DungeonPlans::BuildDayPlan(Ref<DungeonSettings> dungeon, DungeonDate date,
                                                          std::string key) {
  // Runs on failure, too, so that the next call starts a new build. On success the plan is in
  // _days before the key is removed, so it is always found in one of the two.
  Finally done{[&] { _building.Remove(key); }};
  std::vector<GenerationRules> rules;
  for (const auto& stage : co_await LoadStages(dungeon))
    rules.push_back((co_await LoadSettingsAsync(stage))->ToRules(KeyFor(stage)));

  // The worker gets the guid as text, the rules and a shared catalog, and so needs none of the
  // settings objects. LoadStages has made sure that the catalog exists, which is why it can be
  // dereferenced.
  Plan plan = co_await Workers::Run(
      [guid = dungeon->Guid.ToString(), date, rules = std::move(rules), blocks = CatalogOf(dungeon)] {
        auto built = std::make_shared<DayPlan>(DayPlanBuilder::Build(guid, date, rules, *blocks, {}));
        for (FloorPlan& floor : built->Floors)
          for (StagePlan& stage : floor.Stages) HoldBlocks(stage, blocks);
        return built;
      });
  co_return _days[key] = plan;
}

Task<DungeonPlans::Stages> DungeonPlans::LoadStages(Ref<DungeonSettings> dungeon) {
  Stages stages;
  for (const auto& level : dungeon->Levels)
    if (level) std::ranges::copy_if(level->Stages, std::back_inserter(stages), [](auto& stage) { return bool(stage); });

  // The catalog is made once per dungeon, from the settings of all its stages.
  if (_catalogs.Has(dungeon)) co_return stages;
  auto blocks = std::make_shared<DungeonBlockCatalog>();
  for (const auto& stage : stages) blocks->Add(*co_await LoadSettingsAsync(stage));
  _catalogs.Add(dungeon, std::move(blocks));  // unless another build was quicker
  co_return stages;
}

// Returns nullptr until LoadStages has run to its end for the dungeon.
std::shared_ptr<const DungeonBlockCatalog> DungeonPlans::CatalogOf(Ref<DungeonSettings> dungeon) const {
  const auto* catalog = _catalogs.Find(dungeon);
  return catalog ? *catalog : nullptr;
}

Task<Ptr<DungeonGenerationSettings>> DungeonPlans::LoadSettingsAsync(Ref<DungeonLevelStageSettings> stage) {
  return stage->GenerationSettings.Load().Wait();
}

// Makes the layout pointer keep the catalog alive as well, so whoever holds only a layout can
// still use the blocks of the catalog it was built from.
void DungeonPlans::HoldBlocks(StagePlan& plan, std::shared_ptr<const DungeonBlockCatalog> blocks) {
  if (!plan.Generation.Layout) return;
  struct Held {
    std::shared_ptr<const Layout> Layout;
    std::shared_ptr<const DungeonBlockCatalog> Blocks;
  };
  const auto held = std::make_shared<const Held>(plan.Generation.Layout, std::move(blocks));
  // Shares ownership of `held` but points to the layout in it. A copy of this pointer therefore
  // keeps both the layout and the catalog.
  plan.Generation.Layout = {held, held->Layout.get()};
  // The prediction must get the same pointer, or its layout could outlive the catalog.
  plan.Prediction.Layout = plan.Generation.Layout;
}

StagePlan DungeonPlans::Fallback(Ref<DungeonSettings> dungeon, Ref<DungeonLevelStageSettings> stage,
                                 const StagePlan& failed) {
  const auto blocks = CatalogOf(dungeon);
  const auto settings = stage->GenerationSettings.Load().WaitNow();
  // Both exist once the dungeon has been planned, so a failed plan must come from GetDayPlanAsync
  // and not be made up.
  if (!blocks || !settings) throw std::logic_error("a stage is planned again that never was");
  const GenerationRules rules = settings->ToRules(failed.Key);
  for (int i = 1; i <= FallbackSeeds; ++i) {
    // Derived from the failed seed and the number of the try, not from chance: the same failed
    // plan with the same content leads to the same replacement each time.
    const uint64_t seed = Hash64::Of(failed.StageSeed, "fallback", i);
    // Keeps the key, the previous rooms and the arrival of the failed plan, so that the new one
    // can take its place among the other stages.
    StagePlan plan =
        DayPlanBuilder::BuildStage(failed.Key, seed, rules, *blocks, {}, failed.PreviousRooms, failed.Arrival);
    if (!plan.Generation.Success()) continue;
    HoldBlocks(plan, blocks);
    return plan;
  }
  // If no seed works, the failed plan itself is returned, so callers must still check Success.
  return failed;
}

Task<std::string> DungeonPlans::ContentHashAsync(Ref<DungeonSettings> dungeon) {
  constexpr int PlannerVersion = 6;  // to be raised whenever the same content is planned differently
  if (!dungeon) co_return {};
  if (const std::string* known = _contentHashes.Find(dungeon)) co_return *known;

  std::string text = fmt::format("{}|{}", Application::Version, PlannerVersion);
  // Ordered by guid and without duplicates: a block used by three stages is written once, and the
  // order of the stages doesn't affect this part of the text.
  std::map<std::string, Ref<DungeonBlockMetadata>> blocks;
  for (const auto& stage : co_await LoadStages(dungeon)) {
    const auto settings = co_await LoadSettingsAsync(stage);
    text += TextOf(settings->ToRules(KeyFor(stage)));
    for (const auto& block : settings->AllBlocks())
      if (auto known = block->Find<DungeonBlockMetadata>(); known && !known->PrefabGuid().empty())
        blocks[known->PrefabGuid()] = known;
  }
  for (const auto& [guid, block] : blocks) text += "\n" + Assets::ToText(*block);
  // Always 16 hex digits: a hash of 0xab becomes 00000000000000ab. It is kept until ClearCache, so
  // content changed meanwhile isn't noticed.
  co_return _contentHashes[dungeon] = fmt::format("{:016x}", Hash64::Fnv1a(text));
}

void DungeonPlans::SetCurrent(std::shared_ptr<StagePlan> plan, std::span<const Ref<DungeonBlock>> instances) {
  _currentStage = std::move(plan);
  // The old entries point into the layout of the previous plan, which may be gone by now, so they
  // are cleared even if there is no new plan.
  _placed.Clear();
  const Layout* layout = _currentStage ? _currentStage->Layout() : nullptr;
  if (!layout) return;
  // The instances must be in the order of the layout's blocks, since they are matched by index.
  // Surplus ones on either side are ignored, and an empty instance leaves its block without an
  // entry.
  for (size_t i = 0; i < std::min(instances.size(), layout->Blocks.size()); ++i)
    if (instances[i]) _placed[instances[i]] = &layout->Blocks[i];
}

// The result points into the current plan, so it mustn't be kept beyond the next SetCurrent. It is
// nullptr for a block that isn't part of that plan.
const PlacedBlock* DungeonPlans::TryGetPlaced(Ref<DungeonBlock> block) const {
  const auto* placed = block ? _placed.Find(block) : nullptr;
  return placed ? *placed : nullptr;
}
