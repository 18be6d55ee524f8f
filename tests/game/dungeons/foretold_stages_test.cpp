// Plans predict what a stage contains. Here the stages are built and compared with their plans.
#include <gmock/gmock.h>

#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/chests/dungeon_champion_arena.hpp"
#include "game/dungeons/echoes/windlass/echoes_causeway.hpp"
#include "game/dungeons/launcher/dungeon_exit_door.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"
#include "game/dungeons/traps/dungeon_trap_spot.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/world/breakables/destructible.hpp"
#include "game/world/gates/gates.hpp"
#include "tests/game/dungeons/traps_that_work.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
using testing::UnorderedElementsAreArray;

// A block whose scene is not loaded gives an empty list, which looks the same as a scene without
// such pieces. ExpectAsForetold therefore asserts that the scene is there before it counts.
template <class T> std::vector<Ref<T>> AllIn(const DungeonBlock& block) {
  std::vector<Ref<T>> all;
  if (auto scene = block.LoadedScene())
    for (auto root : scene->Roots())
      for (auto piece : root->FindAllBelow<T>(true)) all.push_back(piece);
  return all;
}

// A store for a player who has already opened each chest that he is asked about. It has no day and
// ignores changes, so the answer stays the same through the whole run.
struct AllOpened : IDailyChestStore {
  bool IsOpened(const Guid&) const override { return true; }
  std::optional<DungeonDate> Day() const override { return {}; }
  void SetDay(DungeonDate) override {}
  void ClearOpened() override {}
};

// Each stage goes through Build, then the expectations, then Leave. They all work on Stage, which
// holds the generator of the stage that stands at the moment.
struct ForetoldStages : GameTest {
  Ref<DungeonGenerator> Stage;

  void Build(Ref<DungeonLevelStageSettings> settings) {
    Stage = &Create("Stage").Add<DungeonGenerator>();
    Finish(Stage->GenerateAsync(settings), 60);
    // All scenes are woken first and waited for together, since IsLoading is asked of the class
    // and not of one block.
    for (auto block : Stage->Instances()) block->WakeUpScene();
    ASSERT_TRUE(StepUntil([] { return !DungeonBlock::IsLoading(); }, 14)) << "before the first would go again";
    Step(0.2);  // spawned objects come later
  }
  void Leave() {
    Stage->Object().DestroyNow();
    Step(0.2);
  }

  // Uses the same rule as the plan's active slots: a template must be set, and the slots of
  // champion arenas do not count.
  static std::vector<Guid> EnemySlots(const DungeonBlock& block) {
    std::vector<Guid> slots;
    for (auto slot : AllIn<DungeonEnemyAsyncSpawner>(block))
      if (slot->Spawner()->Template.IsSet() && !slot->FindAbove<DungeonChampionArena>(true))
        slots.push_back(slot->Spawner()->Guid);
    return slots;
  }
  static std::vector<Guid> Chests(const DungeonBlock& block) {
    std::vector<Guid> chests;
    for (auto chest : AllIn<LootChest>(block)) chests.push_back(chest->Guid());
    return chests;
  }

  // A marker counts only if the probability roll keeps it, its spot allows it and its trap works.
  // The first two depend on the block's guid, the third on the trap itself.
  static int Traps(const DungeonBlock& block) {
    return int(std::ranges::count_if(AllIn<DungeonTrapMarker>(block), [&](auto trap) {
      return DungeonDeactivateProbability::KeptInBlock(trap->Tf(), block.Guid) &&
             DungeonTrapSpot::Allows(*trap, block.Guid) && IsTrapThatWorks(*trap);
    }));
  }
  // Counts the slots where a commander really stands. It is not enough that the guid is among the
  // block's commander slots: the spawner must also have the "champion" override and the height
  // scale of the group's commander.
  static size_t Commanders(const DungeonBlock& block) {
    const auto commander = block.EnemyGroup()->Commander;
    return size_t(std::ranges::count_if(AllIn<DungeonEnemyAsyncSpawner>(block), [&](auto slot) {
      const AsyncObjectSpawner& spawner = *slot->Spawner();
      // The test for a commander comes first, because the last condition reads its RootScale. A
      // group without one gives 0 for the whole block.
      return commander && block.CommanderSlots.contains(spawner.Guid) && spawner.Overrides.Find("champion") &&
             spawner.Tf().Scale().Y == commander->RootScale.Y;
    }));
  }

  void ExpectAsForetold() {
    size_t commanders = 0;
    // The prediction's blocks and the stage's instances are paired by index, so both lists must
    // keep the order of the layout.
    const auto& foretold = Stage->Plan()->Prediction.Blocks;
    for (size_t i = 0; i < foretold.size(); ++i) {
      const DungeonBlock& block = *Stage->Instances()[i];
      SCOPED_TRACE(block.Object().Name);
      ASSERT_TRUE(block.LoadedScene());
      // The order of slots in a scene means nothing here, but duplicates do: a guid that turns up
      // twice in the scene and once in the plan fails.
      EXPECT_THAT(EnemySlots(block), UnorderedElementsAreArray(foretold[i].ActiveSlotGuids));
      EXPECT_THAT(Chests(block), UnorderedElementsAreArray(foretold[i].LootChestGuids));
      EXPECT_EQ(Traps(block), foretold[i].ActiveTrapDevices);
      commanders += Commanders(block);
    }
    // Commanders are summed over all blocks and compared once, with the slots that the start block
    // knows. A commander missing in one room therefore shows up here and not under that room's
    // trace.
    EXPECT_EQ(commanders, Stage->StartBlock()->CommanderSlots.size());
  }

  // Expects three stars for a player who does everything in the stage, both on his first visit and on a later one.
  void ExpectGoalsInReach(const StageObjectives& goals) {
    // Activate gets a copy of the plan, so the stage keeps its own plan object. The run below
    // points into this copy, which must outlive it.
    const auto plan = std::make_shared<StagePlan>(*Stage->Plan());
    DungeonObjectiveContent::Activate(plan, goals);
    for (const bool isLater : {false, true}) {
      SCOPED_TRACE(isLater ? "a later visit" : "the first visit");
      // The two visits differ in two things: on the later one the store says that the chests are
      // opened, and the end trial counts as done.
      ObjectiveRun run({.Stage = goals.Stage,
                        .Objectives = goals,
                        .DailyChests = isLater ? std::make_shared<AllOpened>() : nullptr,
                        .EndTrialDone = isLater},
                       &plan->Prediction);
      run.OnRunStarted({.PlayerMaxHp = 100});
      // Goals that count kills must begin at nothing, or the stars won below would prove less.
      // Other kinds are not checked, as they need not begin at 0.
      for (const ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Trial})
        if (const auto kind = run.GetPick(slot).Kind; kind == ObjectiveKind::Kills || kind == ObjectiveKind::SlayAll)
          EXPECT_EQ(run.GetProgress(slot).Current, 0);
      DoAll(run, *plan, isLater);
      EXPECT_EQ(run.WonThisRun(), StarMask::Clear | StarMask::Exploration | StarMask::Trial)
          << fmt::format("{} {}, {} {}, {} {}", goals.Clear.Id, run.GetProgress(ObjectiveSlot::Clear).Current,
                         goals.Exploration.Id, run.GetProgress(ObjectiveSlot::Exploration).Current, goals.Trial.Id,
                         run.GetProgress(ObjectiveSlot::Trial).Current);
    }
  }
  // Reports the deeds of a thorough player straight to the run, without a hero playing them: first
  // block by block, then the pickups of the plan, and the clear at the very end.
  void DoAll(ObjectiveRun& run, const StagePlan& plan, bool isLater) {
    for (size_t i = 0; i < Stage->Instances().size(); ++i) {
      const DungeonBlock& block = *Stage->Instances()[i];
      const BlockRole role = plan.Layout()->Blocks[i].Role;
      // The exit block is never entered, so goals must be within reach without it.
      if (role == BlockRole::Exit) continue;
      run.OnBlockEntered({0, block.Guid});
      // On a later visit the end trial is already done, so the enemies of the End block are not
      // there to be counted.
      if (!isLater || role != BlockRole::End) SlayAll(run, block);
      for (const Guid& chest : Chests(block))
        if (!isLater) run.OnChestOpened({.ChestGuid = chest, .Kind = KindIn(role)});
      // Each prop is reported under a new guid, so that no two of them can be taken for the same
      // one. Props without a kind are passed over.
      for (auto prop : AllIn<Destructible>(block))
        if (const auto kind = DungeonDestructibleKinds::Of(*prop))
          run.OnDestructibleBroken({.DestructibleGuid = Guid::New(), .Kind = *kind});
      // A working turret can be broken and is reported as a Mechanism. Traps of other kinds give
      // nothing here.
      for (auto trap : AllIn<DungeonTrapMarker>(block))
        if (trap->Kind() == TrapKind::Turret && IsTrapThatWorks(*trap))
          run.OnDestructibleBroken({.DestructibleGuid = trap->Guid(), .Kind = DestructibleKind::Mechanism});
    }
    // Only the number of relics, shrines and inscriptions comes from the plan. The guids are new,
    // as the placed objects themselves are not looked up.
    for (size_t i = 0; i < plan.Relics.size(); ++i) run.OnPickupCollected({0, Guid::New(), "relic"});
    for (size_t i = 0; i < plan.Shrines.size(); ++i) run.OnShrineActivated({0, Guid::New()});
    for (size_t i = 0; i < plan.Inscriptions.size(); ++i) run.OnInscriptionRead({0, Guid::New()});
    // This must stay last: the deeds above have to be known to the run when the clear is reached.
    run.OnClearReached({});
  }
  // Kills in the way that the run's trial asks for. If it wants trap kills, a trap is the killer
  // of each enemy, otherwise the player is; the element is always the trial's, and a block is
  // reported before each kill.
  static void SlayAll(ObjectiveRun& run, const DungeonBlock& block) {
    const PickedObjective& trial = run.GetPick(ObjectiveSlot::Trial);
    const auto killer = trial.Kind == ObjectiveKind::TrapKills ? KillerClass::Trap : KillerClass::Player;
    for (const Guid& enemy : EnemySlots(block)) {
      run.OnPlayerBlocked({});
      run.OnEnemyKilled({.SlotGuid = enemy, .Killer = killer, .Element = trial.Element});
    }
  }
  static ChestKind KindIn(BlockRole role) { return role == BlockRole::Vault ? ChestKind::Vault : ChestKind::Placed; }

  // Expects a path to the exit once the hero has opened all gates and raised all causeways.
  void ExpectAWayOut() {
    Ref<DungeonExitDoor> exit;
    for (auto block : Stage->Instances()) {
      for (auto gates : AllIn<Gates>(*block)) gates->ShowOpened();
      // A raised causeway is imitated by switching off the obstacles in its gaps; the puzzle
      // itself is not played.
      for (auto causeway : AllIn<EchoesCauseway>(*block))
        for (auto gap : causeway->FindAllBelow<NavObstacle>()) gap->SetEnabled(false);
      for (auto door : AllIn<DungeonExitDoor>(*block)) exit = door;
    }
    ASSERT_TRUE(exit);
    // The navigation gets half a second to take in the opened gates and gaps before it is asked
    // for a path.
    Step(0.5);
    const Transform& doorway = Stage->StartBlock()->Connectors().front()->Tf();
    // Starts one unit behind the first connector, against its forward direction: a doorway at z 0
    // that faces +z gives a start near z -1. The end is found likewise, 1.5 units behind the exit
    // door.
    const auto start = Nav::Nearest(doorway.Position() - doorway.Forward(), 2);
    const auto end = Nav::Nearest(exit->Tf().Position() - exit->Tf().Forward() * 1.5f, 2);
    ASSERT_TRUE(start && end);
    NavPath path;
    // Only a complete path will do; one that ends on the near side of a closed gap is a failure.
    EXPECT_EQ(Nav::FindPath(*start, *end, NavAreas::All, path), PathStatus::Complete);
  }
};

TEST_F(ForetoldStages, EveryStageOfAWeekHoldsWhatItsPlanSays) {
  Facade::GameMode = Facade::DungeonMode;
  for (const char* name : {"Dungeon-Crypt", "Dungeon-Echoes", "Dungeon-HewnCave"}) {
    const auto dungeon = Load<DungeonSettings>(name);
    const bool hasRafts = name == std::string_view("Dungeon-HewnCave");  // no path leads over its water
    for (auto& floor : dungeon->Levels) {
      // The goals are fetched once for a floor and cover its stages, so each stage below must find
      // its entry among them.
      const auto goals = Finish(DungeonObjectivesService::Instance->GetFloorAsync(dungeon, floor->Level), 60);
      for (auto& stage : floor->Stages) {
        SCOPED_TRACE(stage->AssetName());
        Build(stage);
        ExpectAsForetold();
        ExpectGoalsInReach(*std::ranges::find(goals, stage->Stage, [](auto& one) { return one.Stage.Stage; }));
        if (!hasRafts) ExpectAWayOut();
        // The stage must be gone before the next Build puts another generator into Stage, or two
        // stages would stand in the same place.
        Leave();
      }
    }
  }
}
}  // namespace
