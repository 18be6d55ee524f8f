// Plans tell what a stage holds before anybody has seen it: here the stages are built, and must agree.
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
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"
#include "game/dungeons/traps/dungeon_trap_spot.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/world/gates/gates.hpp"
#include "tests/game/dungeons/traps_that_work.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
using testing::UnorderedElementsAreArray;

template <class T> std::vector<Ref<T>> AllIn(const DungeonBlock& block) {
  std::vector<Ref<T>> all;
  if (auto scene = block.LoadedScene())
    for (auto root : scene->Roots())
      for (auto piece : root->FindAllBelow<T>(true)) all.push_back(piece);
  return all;
}

struct ForetoldStages : GameTest {
  Ref<DungeonGenerator> Stage;

  void Build(Ref<DungeonLevelStageSettings> settings) {
    Stage = &Create("Stage").Add<DungeonGenerator>();
    Finish(Stage->GenerateAsync(settings), 60);
    for (auto block : Stage->Instances()) block->WakeUpScene();
    ASSERT_TRUE(StepUntil([] { return !DungeonBlock::IsLoading(); }, 14)) << "before the first would go again";
    Step(0.2);  // what is spawned comes later
  }
  void Leave() {
    Stage->Object().DestroyNow();
    Step(0.2);
  }

  static std::vector<Guid> EnemySlots(const DungeonBlock& block) {
    std::vector<Guid> slots;
    for (auto slot : AllIn<DungeonEnemyAsyncSpawner>(block))
      if (!slot->FindAbove<DungeonChampionArena>(true) &&
          DungeonDeactivateProbability::KeptInBlock(slot->Tf(), block.Guid))
        slots.push_back(slot->Spawner()->Guid);
    return slots;
  }
  static std::vector<Guid> Chests(const DungeonBlock& block) {
    std::vector<Guid> chests;
    for (auto chest : AllIn<LootChest>(block)) chests.push_back(chest->Guid());
    return chests;
  }

  static int Traps(const DungeonBlock& block) {
    return int(std::ranges::count_if(AllIn<DungeonTrapMarker>(block), [&](auto trap) {
      return DungeonDeactivateProbability::KeptInBlock(trap->Tf(), block.Guid) &&
             DungeonTrapSpot::Allows(*trap, block.Guid) && IsTrapThatWorks(*trap);
    }));
  }
  static size_t Commanders(const DungeonBlock& block) {
    const auto commander = block.EnemyGroup()->Commander;
    return size_t(std::ranges::count_if(AllIn<DungeonEnemyAsyncSpawner>(block), [&](auto slot) {
      const AsyncObjectSpawner& spawner = *slot->Spawner();
      return commander && block.CommanderSlots.contains(spawner.Guid) && spawner.Overrides.Find("champion") &&
             spawner.Tf().Scale().Y == commander->RootScale.Y;
    }));
  }

  void ExpectAsForetold() {
    size_t commanders = 0;
    const auto& foretold = Stage->Plan()->Prediction.Blocks;
    for (size_t i = 0; i < foretold.size(); ++i) {
      const DungeonBlock& block = *Stage->Instances()[i];
      SCOPED_TRACE(block.Object().Name);
      ASSERT_TRUE(block.LoadedScene());
      EXPECT_THAT(EnemySlots(block), UnorderedElementsAreArray(foretold[i].ActiveSlotGuids));
      EXPECT_THAT(Chests(block), UnorderedElementsAreArray(foretold[i].LootChestGuids));
      EXPECT_EQ(Traps(block), foretold[i].ActiveTrapDevices);
      commanders += Commanders(block);
    }
    EXPECT_EQ(commanders, Stage->StartBlock()->CommanderSlots.size());
  }

  // Once the hero has opened what gates there are, and raised what has sunk.
  void ExpectAWayOut() {
    Ref<DungeonExitDoor> exit;
    for (auto block : Stage->Instances()) {
      for (auto gates : AllIn<Gates>(*block)) gates->ShowOpened();
      for (auto causeway : AllIn<EchoesCauseway>(*block))
        for (auto gap : causeway->FindAllBelow<NavObstacle>()) gap->SetEnabled(false);
      for (auto door : AllIn<DungeonExitDoor>(*block)) exit = door;
    }
    ASSERT_TRUE(exit);
    Step(0.5);
    const Transform& doorway = Stage->StartBlock()->Connectors().front()->Tf();
    const auto start = Nav::Nearest(doorway.Position() - doorway.Forward(), 2);
    const auto end = Nav::Nearest(exit->Tf().Position() - exit->Tf().Forward() * 1.5f, 2);
    ASSERT_TRUE(start && end);
    NavPath path;
    EXPECT_EQ(Nav::FindPath(*start, *end, NavAreas::All, path), PathStatus::Complete);
  }
};

TEST_F(ForetoldStages, EveryStageOfAWeekHoldsWhatItsPlanSays) {
  Facade::GameMode = Facade::DungeonMode;
  for (const char* dungeon : {"Dungeon-Crypt", "Dungeon-Echoes"})
    for (auto& floor : Load<DungeonSettings>(dungeon)->Levels)
      for (auto& stage : floor->Stages) {
        SCOPED_TRACE(stage->AssetName());
        Build(stage);
        ExpectAsForetold();
        ExpectAWayOut();
        Leave();
      }
}
}  // namespace
