// Which objectives stages have, what of that is stored on the device, and how a run reports them.
#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/objectives/dungeon_objectives_cache.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
constexpr DungeonDate Monday{2026, 3, 2};
constexpr std::string_view SomeDungeon = "0123456789abcdef0123456789abcdef";

// Makes a stage of which just the exploration objective is filled in. Its id tells the tests which
// save an answer came from, and the other two picks keep their defaults.
StageObjectives Asking(int floor, std::string id) {
  return {.Stage = {floor, 1},
          .Exploration = {.Id = id, .Slot = ObjectiveSlot::Exploration, .Kind = ObjectiveKind::Relics, .Target = 2}};
}

// Looks up Instance on each call, so that tests also reach the right service after
// StaticInitialize.
DungeonObjectivesService& Service() { return *DungeonObjectivesService::Instance; }

// The cache of objectives

using DungeonObjectivesCacheTest = GameTest;

// A dungeon has one stored record with a day, a content hash and a list of floors. Floors of the
// same day and hash gather in it, and a save with another hash starts it afresh.
TEST_F(DungeonObjectivesCacheTest, KeepsTheFloorsOfOneDayAndContent) {
  using namespace DungeonObjectivesCache;
  auto save = [](std::string_view hash, int floor, std::string id) {
    Save(SomeDungeon, Monday, hash, floor, std::vector{Asking(floor, std::move(id))});
  };
  auto idOf = [](std::string_view hash, int floor) {
    const auto stored = TryLoad(SomeDungeon, Monday, hash, floor);
    return stored ? stored->front().Exploration.Id : "none";
  };
  save("a", 1, "first");
  save("a", 2, "second");
  save("a", 1, "changed");
  EXPECT_EQ(idOf("a", 1), "changed");
  EXPECT_EQ(idOf("a", 2), "second");
  // Saving a floor again replaces it and moves it to the end: after writing 1, 2 and 1 the order
  // is 2, 1.
  EXPECT_EQ(Read(SomeDungeon)->Floors.back().Number, 1);
  // An objective that was not filled in must come back equal to a default one, not as a
  // half-filled pick.
  EXPECT_EQ(TryLoad(SomeDungeon, Monday, "a", 1)->front().Clear, PickedObjective());
  EXPECT_FALSE(TryLoad(SomeDungeon, Monday.AddDays(7), "a", 1));

  save("b", 3, "third");
  EXPECT_EQ(idOf("b", 3), "third");
  // Saving floor 3 under "b" dropped the floors of "a" as well, so floor 1 is gone and not merely
  // hidden.
  EXPECT_FALSE(TryLoad(SomeDungeon, Monday, "b", 1)) << "picked from other content";

  // TryPeek is for callers that do not know the hash yet: it returns the one under which the floor
  // is stored. With nothing to compare, it relies on the application's version, whereas TryLoad
  // compares the hash and still answers after the version has changed.
  EXPECT_EQ(TryPeek(SomeDungeon, Monday, 3), "b");
  Application::Version += ".1";
  EXPECT_FALSE(TryPeek(SomeDungeon, Monday, 3)) << "unverified, and of another version";
  EXPECT_EQ(idOf("b", 3), "third");
}

TEST_F(DungeonObjectivesCacheTest, ReadsNothingFromForeignTexts) {
  using namespace DungeonObjectivesCache;
  Preferences& prefs = Facade::Host->Prefs;
  // This text is well-formed JSON and the next one breaks off, yet both must read as nothing.
  // Together they leave one reported error.
  prefs.Set(KeyOf(SomeDungeon), R"({"Version": 5, "AppVersion": "1", "Date": 20260302, "Hash": "a", "Floors": []})");
  EXPECT_FALSE(Read(SomeDungeon));
  prefs.Set(KeyOf(SomeDungeon), "{");
  EXPECT_FALSE(Read(SomeDungeon));
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_FALSE(Read(""));
}

// The objectives of stages

struct DungeonObjectivesServiceTest : GameTest {
  Ptr<DungeonSettings> Crypt;
  void SetUp() override {
    GameTest::SetUp();
    Crypt = Load<DungeonSettings>("Dungeon-Crypt");
  }
  // Waits up to 60 seconds, since a floor that is not cached may first need the dungeon to be
  // planned.
  std::vector<StageObjectives> Floor(int floor) const { return Finish(Service().GetFloorAsync(Crypt, floor), 60); }
};

// The service answers from the stored floors before it knows the hash of the present content. It
// checks the hash afterwards, and if that differs it drops the floors and raises
// FloorsInvalidated, so listeners have to ask again.
TEST_F(DungeonObjectivesServiceTest, AnswersFromTheLastStartUntilTheContentProvesToBeAnother) {
  const std::string guid = Crypt->Guid.ToDigits();
  EXPECT_FALSE(Service().HasCachedFloor(Crypt, 1));
  // Today's date makes the service accept this floor, and the hash "old" makes the later check
  // fail.
  DungeonObjectivesCache::Save(guid, DungeonObjectivesService::Today(), "old", 1, std::vector{Asking(1, "old")});
  EXPECT_TRUE(Service().HasCachedFloor(Crypt, 1));
  int invalidated = 0;
  Service().FloorsInvalidated.Add(Crypt.Get(), [&](Ref<DungeonSettings>) { ++invalidated; });

  const Task<std::vector<StageObjectives>> first = Service().GetFloorAsync(Crypt, 1);
  // No frame has passed since the call, so the answer can come from the stored floor alone.
  ASSERT_TRUE(first.Done()) << "it should need no plan";
  EXPECT_EQ(first.Result().front().Exploration.Id, "old");
  EXPECT_TRUE(StepUntil([&] { return invalidated == 1; }, 60));
  EXPECT_FALSE(Service().HasCachedFloor(Crypt, 1));

  // With the old floor dropped, this call picks anew and stores the result under the real hash.
  const auto picked = Floor(1);
  ASSERT_EQ(picked.size(), 3u);
  EXPECT_NE(picked[0].Exploration.Id, "old");
  EXPECT_NE(DungeonObjectivesCache::Read(guid)->Hash, "old");
  // A floor has three stages, so the fourth yields an empty answer and no error.
  EXPECT_FALSE(Finish(Service().GetObjectivesAsync(Crypt, {1, 4})));
  // Stages count from 1 and the vector from 0, so stage 2 is picked[1].
  EXPECT_EQ(Service().TryGetCached(Crypt, {1, 2})->Trial, picked[1].Trial);

  DungeonObjectivesService::StaticInitialize();  // as after a restart
  const auto again = Service().GetFloorAsync(Crypt, 1);
  // The service has lost what it held in memory, so an immediate answer shows that the new picks
  // were stored, and equal picks show that they were stored whole.
  ASSERT_TRUE(again.Done());
  EXPECT_EQ(again.Result()[2].Clear, picked[2].Clear);
  EXPECT_EQ(invalidated, 1);
}

TEST_F(DungeonObjectivesServiceTest, EveryStageHasThreeThatItCanMeet) {
  for (int floor = 1; floor <= StageKey::Floors; ++floor)
    for (const StageObjectives& stage : Floor(floor))
      for (const PickedObjective* pick : {&stage.Clear, &stage.Exploration, &stage.Trial}) {
        EXPECT_TRUE(*pick) << stage.Stage.ToString();
        EXPECT_GE(pick->Target, 1) << stage.Stage.ToString() << " " << pick->Id;
        // A fallback counts as a failure here: the Crypt's pool has to offer something fitting for
        // each slot of each stage.
        EXPECT_FALSE(pick->IsFallback) << stage.Stage.ToString() << " " << pick->Id;
      }
}

TEST_F(DungeonObjectivesServiceTest, ThePoolIsKnownByItsContent) {
  const auto& pool = Crypt->Objectives;
  const std::string hash = pool->ContentHash();
  EXPECT_EQ(pool->ContentHash(), hash);
  const auto relics = Load<DungeonObjectiveDefinition>("Objective-Relics");
  // Find below returns this very object, so the change reaches the pool. The title alone must
  // alter the hash, which therefore may not be kept from an earlier call.
  relics->Title = LocString("Master", "Relic");
  EXPECT_NE(pool->ContentHash(), hash);
  EXPECT_EQ(pool->Find("exploration.relics"), Ref<const DungeonObjectiveDefinition>(relics));
  EXPECT_FALSE(pool->Find("no such"));
  // A maximum of INT_MAX leaves the requirement without an upper limit.
  EXPECT_EQ(Load<DungeonObjectiveDefinition>("Objective-HiddenRoom")->ToSpec().Requires.front().Max, INT_MAX);
}

// Objectives during a run. Its dungeon has no pool of objectives.

using DungeonObjectivesRunTest = DungeonTest;

TEST_F(DungeonObjectivesRunTest, WithoutAPoolAStageAsksForItsLastDoor) {
  ASSERT_TRUE(Service().CurrentRun());
  EXPECT_EQ(Service().CurrentRun()->GetPick(ObjectiveSlot::Clear).Id, "clear.open_last_door");

  std::vector<std::string> won;
  Service().StarWon.Add(Dungeon.Get(), [&](StageKey, const PickedObjective& pick) {
    won.push_back(pick.Id);
    // The first star's listener throws. The second star must be told all the same, and the failure
    // must end up as one reported error instead of leaving EndRun.
    if (won.size() == 1) throw std::runtime_error("a listener fails");
  });
  // A target of 1 lets a single relic win the star.
  Service().Force(ObjectiveSlot::Exploration,
                  {.Id = "relics", .Slot = ObjectiveSlot::Exploration, .Kind = ObjectiveKind::Relics, .Target = 1});
  DungeonRunEvents::PickupCollected(Guid::New(), "relic");
  EXPECT_TRUE(won.empty()) << "they are told once a frame";
  DungeonHooks::RaiseStageCleared(Stage);
  // No frame has passed since the stars were won, so EndRun itself has to tell those still
  // waiting, in the order in which they were won.
  EndRun();
  EXPECT_EQ(won, (std::vector<std::string>{"relics", "clear.open_last_door"}));
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_TRUE(Service().CurrentRun()->IsCleared()) << "a run can be read when it is over";
}

TEST_F(DungeonObjectivesRunTest, ARunThatEndsAtOnceNeverBegins) {
  EndRun();
  // After EndRun alone, CurrentRun would still give the finished run, as the test above uses it.
  // BeginRun without a run going on must leave it empty and not start one that nobody ends.
  Service().BeginRun(Stage);
  EXPECT_FALSE(Service().CurrentRun());
}

TEST_F(DungeonObjectivesRunTest, LoreHasEightLines) {
  EXPECT_EQ(DungeonObjectiveContent::LoreText(-3).Entry, Name("Dungeon Lore 1"));
  EXPECT_EQ(DungeonObjectiveContent::LoreText(12).Entry, Name("Dungeon Lore 8"));
}
}  // namespace
