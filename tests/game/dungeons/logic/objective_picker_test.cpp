/*
 * Checks how objectives are chosen for the stages of a floor. Evaluate decides whether an
 * objective suits a stage and how high its target is, Make turns it into a picked one, and
 * FallbackClear supplies a clear objective when the pool has none to offer. PickFloor brings this
 * together for three stages and avoids repeats among them. The first tests use single specs with
 * made-up facts, the later ones a small pool whose groups overlap on purpose.
 */
#include "game/dungeons/logic/plan/objective_picker.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(ObjectivePicker, ScalesTargetsWithFloorAndFacts) {
  StageFacts facts;
  facts.Blocks = 5;
  facts.Slots = 7;
  facts.Urns = 9;
  auto target = [&](ObjectiveSpec spec, int floor = 1) {
    EligibilityResult result = ObjectivePicker::Evaluate(spec, facts, floor);
    // -1 stands for an objective that doesn't suit the stage.
    return result.Eligible ? result.Target : -1;
  };
  using enum StageFact;

  ObjectiveSpec byFloor{.Target = {2, 3, 5}};
  // The list has one target per floor, and floors beyond its end use the last one. Floor 0 is no
  // floor.
  for (auto [floor, expected] : {std::pair{0, -1}, {1, 2}, {3, 5}, {8, 5}}) EXPECT_EQ(target(byFloor, floor), expected);
  EXPECT_EQ(target({.MinFloor = 3, .Target = {2}}, 2), -1);

  ObjectiveSpec time{
      .Factor = {1.2}, .RoundTo = 15, .MinValue = 120, .MaxValue = 900, .TimeFromCount = {Slots, 60, 10}};
  // 60 + 7 slots * 10 = 130, times 1.2 is 156, and the next multiple of 15 is 165.
  EXPECT_EQ(target(time), 165);
  time.MinValue = 200;
  EXPECT_EQ(target(time), 200);
  time.MaxValue = 180;
  // The upper limit wins over a higher lower limit, and neither is rounded.
  EXPECT_EQ(target(time), 180);

  EXPECT_EQ(target({.TargetFact = Urns}), 9);
  // Half of 9 urns is 4.5, which is rounded up to 5, or to 8 in steps of 4.
  EXPECT_EQ(target({.TargetFact = Urns, .Factor = {0.5}}), 5);
  EXPECT_EQ(target({.TargetFact = Urns, .Factor = {0.5}, .RoundTo = 4}), 8);
  EXPECT_EQ(target({.Target = {3}, .TargetFact = Urns, .Factor = {0.5}, .RoundTo = 1}), 5);
  // With a Target of its own the same 4.5 ends at 4 instead of 8. That Target is also the least
  // the result can be, as the 6 below shows.
  EXPECT_EQ(target({.Target = {3}, .TargetFact = Urns, .Factor = {0.5}, .RoundTo = 4}), 4);
  EXPECT_EQ(target({.Target = {6}, .TargetFact = Urns, .Factor = {0.5}}), 6);
  EXPECT_EQ(target({.TargetFact = Urns, .MaxTarget = {8}}), -1);
  EXPECT_EQ(target({.Target = {9}, .MaxTarget = {8}}), 9) << "only a derived target can be too much";

  // Half of 5 blocks is 2.5, so the target of 4 drops to 2. If that is below MinTarget, the
  // objective is ruled out instead.
  EXPECT_EQ(target({.Target = {4}, .Clamp = {Blocks, 0.5}}), 2);
  EXPECT_EQ(target({.Target = {4}, .MinTarget = 3, .Clamp = {Blocks, 0.5}}), -1);
  EXPECT_EQ(target({.Target = {4}, .Requires = {{Blocks, 5, 5}}}), 4);
  EXPECT_EQ(target({.Target = {4}, .Requires = {{Blocks, 6, 99}}}), -1);
  // The stage needs at least 4 + 1 = 5 blocks, which it has; with 2 it would need 6.
  EXPECT_EQ(target({.Target = {4}, .RequiresAboveTarget = {{Blocks, 1}}}), 4);
  EXPECT_EQ(target({.Target = {4}, .RequiresAboveTarget = {{Blocks, 2}}}), -1);
}

TEST(ObjectivePicker, NamesOnlyElementsThatTheStageHas) {
  StageFacts facts;
  facts.OneShotElementSources[size_t(DungeonElement::Fire)] = 2;
  facts.RepeatableElementSources[size_t(DungeonElement::Cold)] = 1;
  ObjectiveSpec spec{.Id = "burn",
                     .Target = {4},
                     .MinTarget = 2,
                     .Elements = {DungeonElement::Fire, DungeonElement::Cold, DungeonElement::Air}};
  EXPECT_THAT(ObjectivePicker::Evaluate(spec, facts, 1).Elements,
              ElementsAre(DungeonElement::Cold, DungeonElement::Fire));
  // A repeatable source can serve the full target of 4 alone. The two fire sources work once each,
  // so fire lowers the target to 2 and drops out when at least 3 are asked for.
  EXPECT_EQ(ObjectivePicker::Make(spec, facts, 1, true).Element, DungeonElement::Cold);
  EXPECT_EQ(ObjectivePicker::Make(spec, facts, 1, true).Target, 4);
  EXPECT_EQ(ObjectivePicker::Make(spec, facts, 1, true, DungeonElement::Fire).Target, 2);
  spec.MinTarget = 3;
  EXPECT_THAT(ObjectivePicker::Evaluate(spec, facts, 1).Elements, ElementsAre(DungeonElement::Cold));
}

TEST(ObjectivePicker, HasAClearObjectiveForEveryPool) {
  ObjectivePool pool;
  EXPECT_EQ(ObjectivePicker::FallbackClear(nullptr, {}, 1).Id, "clear.open_last_door");
  EXPECT_EQ(ObjectivePicker::FallbackClear(&pool, {}, 1).Id, "clear.open_last_door");
  pool.Clear = {.Id = "clear", .Target = {5}, .CanFail = true};
  // The target of 5 isn't taken over from Clear, but it is from FallbackEasy, which comes first if
  // both are set.
  EXPECT_EQ(ObjectivePicker::FallbackClear(&pool, {}, 1), (PickedObjective{.Id = "clear", .CanFail = true}));
  pool.FallbackEasy = {.Id = "easy", .Target = {5}};
  EXPECT_EQ(ObjectivePicker::FallbackClear(&pool, {}, 1),
            (PickedObjective{.Id = "easy", .Target = 5, .IsFallback = true}));
}

namespace {
struct FloorOfStages : testing::Test {
  std::vector<StagePlan> Stages;
  // "fight" occurs among the easy and the trial objectives, and "loot" among the exploration and
  // the trial ones, so that one stage could get the same group twice.
  ObjectivePool Pool{
      .Easy = {{.Id = "rooms", .Kind = ObjectiveKind::AllRooms, .Group = "walk"},
               {.Id = "kills", .Kind = ObjectiveKind::Kills, .Group = "fight"},
               {.Id = "urns", .Kind = ObjectiveKind::Urns, .Group = "break"}},
      .Exploration = {{.Id = "relics", .Kind = ObjectiveKind::Relics, .Group = "find", .Weight = 3},
                      {.Id = "chests", .Kind = ObjectiveKind::OpenChests, .Group = "loot"},
                      {.Id = "vault", .Kind = ObjectiveKind::Vault, .Group = "loot"}},
      .Trial = {{.Id = "speed", .Kind = ObjectiveKind::SpeedClear, .Group = "time"},
                {.Id = "streak", .Kind = ObjectiveKind::KillStreak, .Group = "fight"},
                {.Id = "thief", .Kind = ObjectiveKind::VaultTimed, .Group = "loot"}},
      .FallbackExploration = ObjectiveSpec{.Id = "any room"},
      .FallbackTrial = ObjectiveSpec{.Id = "any fight"},
  };

  FloorOfStages() {
    for (int stage = 1; stage <= 3; ++stage) Stages.push_back({.Key = {2, stage}, .StageSeed = uint64_t(stage)});
  }
  std::vector<std::string> Picks() {
    std::vector<std::string> ids;
    for (const StageObjectives& stage : ObjectivePicker::PickFloor(2, Stages, Pool))
      ids.push_back(stage.Clear.Id + ", " + stage.Exploration.Id + ", " + stage.Trial.Id);
    return ids;
  }
};
}  // namespace

TEST_F(FloorOfStages, IsPickedAsASecondImplementationDoes) {
  // Stages 2 and 3 share chests and speed: with this few groups the third stage can't always be
  // different.
  EXPECT_THAT(Picks(), ElementsAre("urns, relics, streak", "rooms, chests, speed", "kills, chests, speed"));
  std::ranges::reverse(Pool.Exploration);
  std::ranges::reverse(Pool.Trial);
  EXPECT_THAT(Picks(), ElementsAre("urns, relics, streak", "rooms, chests, speed", "kills, chests, speed"))
      << "whatever the order in the catalogue";
}

TEST_F(FloorOfStages, SharesNothingWhileThereIsAChoice) {
  // Steps of 3 give each of the 20 floors three seeds that no other floor uses.
  for (uint64_t seed = 0; seed < 60; seed += 3) {
    for (int i = 0; i < 3; ++i) Stages[size_t(i)].StageSeed = seed + uint64_t(i);
    auto picks = ObjectivePicker::PickFloor(2, Stages, Pool);
    // Only the first two stages are compared, since the third may have to repeat a group.
    EXPECT_NE(picks[0].Exploration.Group, picks[1].Exploration.Group);
    EXPECT_NE(picks[0].Trial.Group, picks[1].Trial.Group);
    std::set<std::string> clear;
    for (const StageObjectives& stage : picks) {
      EXPECT_NE(stage.Trial.Group, stage.Exploration.Group);
      EXPECT_NE(stage.Clear.Group, stage.Trial.Group);
      // The index operator must return the member itself and not a copy.
      EXPECT_EQ(&stage[ObjectiveSlot::Trial], &stage.Trial);
      clear.insert(stage.Clear.Id);
    }
    EXPECT_GE(clear.size(), 2u);
  }
}

TEST_F(FloorOfStages, FallsBackWhenNothingSuits) {
  Pool.Easy.clear();
  // The floor picked is 2, so this rules out each of these objectives.
  for (auto* specs : {&Pool.Exploration, &Pool.Trial})
    for (ObjectiveSpec& spec : *specs) spec.MinFloor = 3;
  auto picks = ObjectivePicker::PickFloor(2, Stages, Pool);
  EXPECT_EQ(picks[0].Exploration.Id, "any room");
  EXPECT_TRUE(picks[0].Exploration.IsFallback);
  EXPECT_EQ(picks[2].Trial.Id, "any fight");
  // The pool has neither an easy objective nor a clear one now, so the built-in one steps in.
  EXPECT_EQ(picks[2].Clear.Id, "clear.open_last_door");

  Pool.FallbackTrial.reset();
  // A slot that can't be filled is left empty and converts to false.
  EXPECT_FALSE(ObjectivePicker::PickFloor(2, Stages, Pool)[0].Trial) << "a catalogue without a fallback";
}
