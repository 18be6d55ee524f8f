/*
 * Plays runs against ObjectiveRun by calling its event methods directly, and checks the progress,
 * the state and the stars that follow. TestRun starts a run with the picked objectives. A test
 * then sends events and, where an objective is decided only at the end, OnClearReached. Later
 * tests fill the context from a predicted stage, and the last one commits the stars of a run to
 * stored progress. Progress builds up within a run, so the order of events is part of what is
 * tested.
 */
#include <gtest/gtest.h>

#include "game/dungeons/logic/week/stage_clear.hpp"
#include "tests/game/dungeons/logic/memory_progress.hpp"

using enum ObjectiveSlot;
using enum ObjectiveKind;
using enum ObjectiveState;

namespace {
// The same number gives the same Guid, so an event can name a block, slot or chest of the context
// by its number. Id(0) is a real Guid, unlike an empty Guid().
Guid Id(int number) { return Guid::FromText(std::to_string(number)); }

// These picks can fail unless a test turns that off.
PickedObjective Pick(ObjectiveKind kind, int target, WinMoment winsAt = WinMoment::WhenReached, int second = 0) {
  return {.Id = "test", .Kind = kind, .Target = target, .Second = second, .CanFail = true, .WinsAt = winsAt};
}
// For limits that hold from the start. They stay in progress until the clear, even while they are
// met.
PickedObjective AtClear(ObjectiveKind kind, int target = 0) { return Pick(kind, target, WinMoment::AtClear); }

// Slot 0 gives an enemy without a slot. Such kills can't be told apart, so each one counts as a
// new enemy.
EnemyKilled Kill(double time, int slot = 0, KillerClass killer = KillerClass::Player) {
  return {.Time = time, .SlotGuid = slot ? Id(slot) : Guid(), .Killer = killer};
}

// A run with one exploration objective, and a trial objective if one is given.
struct TestRun : ObjectiveRun {
  explicit TestRun(PickedObjective exploration, PickedObjective trial = {}, ObjectiveRunContext context = {})
      : ObjectiveRun(With(std::move(context), {{2, 1}, {}, std::move(exploration), std::move(trial)})) {
    // The stage begins at time 100, so a clear at 160 comes after 60 seconds. The 200 health
    // points make one point half a percent.
    OnRunStarted({.Time = 100, .PlayerMaxHp = 200});
  }

  // Static, because it runs before the base class exists. It sets the stage in both places from
  // one value, so they can't disagree.
  static ObjectiveRunContext With(ObjectiveRunContext context, StageObjectives objectives) {
    context.Stage = objectives.Stage;
    context.Objectives = std::move(objectives);
    return context;
  }
  int Current(ObjectiveSlot slot = Exploration) const { return GetProgress(slot).Current; }
  ObjectiveState State(ObjectiveSlot slot = Exploration) const { return GetProgress(slot).State; }
};
}  // namespace

TEST(ObjectiveRun, WithoutObjectivesOnlyTheLastDoorCounts) {
  ObjectiveRun run({.Stage = {1, 1}, .ExitBlockGuid = Id(9)});
  run.OnBlockEntered({1, Id(1)});
  EXPECT_FALSE(run.IsCleared());
  run.OnBlockEntered({2, Id(9)});
  EXPECT_TRUE(run.IsCleared());
  EXPECT_EQ(run.WonThisRun(), StarMask::Clear);
  EXPECT_EQ(run.GetPick(Clear).Id, "clear.open_last_door");

  // Reaching the goal gives two changes: first the progress, still in progress, then the win.
  // Draining hands them over once.
  ObjectiveProgress won{Clear, 1, 0, Won};
  std::vector<ObjectiveChange> changes{{Clear, ObjectiveChangeKind::Progress, {Clear, 1, 0, InProgress}},
                                       {Clear, ObjectiveChangeKind::Won, won}};
  EXPECT_EQ(run.DrainChanges(), changes);
  EXPECT_TRUE(run.DrainChanges().empty());
  // There are three slots, 0 to 2.
  EXPECT_THROW(run.GetPick(ObjectiveSlot(3)), std::out_of_range);
}

TEST(ObjectiveRun, HealthMayNotFallBelowTheFloor) {
  // Both targets are percentages of the full health: at least 50 must remain, and at most 30 may
  // be lost.
  TestRun run(AtClear(HpFloor, 50), AtClear(DamageBudget, 30));
  EXPECT_EQ(run.Current(), 100);
  run.OnPlayerDamaged({.HpLost = 58, .HpAfter = 142, .MaxHp = 200});
  // 142 of 200 is 71%. The lowest value counts, so the 90% after the potion doesn't raise it.
  EXPECT_EQ(run.Current(), 71);
  EXPECT_EQ(run.Current(Trial), 29);                                 // exactly 29%, so it isn't rounded up
  run.OnPlayerDamaged({.HpLost = 2, .HpAfter = 180, .MaxHp = 200});  // after a potion
  EXPECT_EQ(run.Current(), 71);
  // 58 + 2 is 60 of 200, exactly 30%, and a budget that is just used up isn't lost yet.
  EXPECT_EQ(run.State(Trial), InProgress);
  // Both are rounded against the player: 99.2 of 200 is 49.6% and shows as 49, while 60.5 of 200
  // is 30.25% and shows as 31.
  run.OnPlayerDamaged({.HpLost = 0.5, .HpAfter = 99.2, .MaxHp = 200});
  EXPECT_EQ(run.GetProgress(Exploration), (ObjectiveProgress{Exploration, 49, 50, Failed}));
  EXPECT_EQ(run.GetProgress(Trial), (ObjectiveProgress{Trial, 31, 30, Failed}));

  run.OnPlayerDamaged({.HpLost = 50, .HpAfter = 0, .MaxHp = 200, .Died = true});
  run.OnClearReached({200, 100});
  EXPECT_EQ(run.Current(), 49);  // a lost objective doesn't change any more
  EXPECT_EQ(run.WonThisRun(), StarMask::None);
}

TEST(ObjectiveRun, ForbiddenThingsLoseOnlyWhatCanBeLost) {
  // Uses a new run for each event, so that one loss can't hide the next, and goes through the bus
  // to check that events of this type reach the run.
  auto stateAfter = [](PickedObjective pick, auto event) {
    TestRun run(std::move(pick));
    DungeonRunEventBus bus;
    // The deleter does nothing because run lives on the stack. The bus is declared after it and so
    // is gone first.
    bus.Subscribe({&run, [](auto*) {}});
    bus.Raise(event);
    return run.State();
  };
  PlayerDamaged byTrap{.HpLost = 1, .Source = DamageSourceClass::Trap};
  EXPECT_EQ(stateAfter(AtClear(NoTrapDamage), byTrap), Failed);
  byTrap.ByEndChallenge = true;
  EXPECT_EQ(stateAfter(AtClear(NoTrapDamage), byTrap), InProgress);
  EXPECT_EQ(stateAfter(AtClear(NoPlates), TrapTriggered{.ByPlayer = true}), Failed);
  EXPECT_EQ(stateAfter(AtClear(NoPlates), TrapTriggered{.ByPlayer = false}), InProgress);
  EXPECT_EQ(stateAfter(AtClear(NoPlates), TrapTriggered{.ByPlayer = true, .IsEndChallenge = true}), InProgress);
  EXPECT_EQ(stateAfter(AtClear(NoPotions), PotionUsed{}), Failed);
  PickedObjective safe = AtClear(NoPotions);
  safe.CanFail = false;
  EXPECT_EQ(stateAfter(safe, PotionUsed{}), InProgress);
}

TEST(ObjectiveRun, EachEnemyCountsOnce) {
  // The run shares this set and doesn't copy it, so a slot that is held back later still counts as
  // held.
  auto held = std::make_shared<std::set<Guid>>();
  TestRun run(Pick(SlayAll, 4), Pick(Kills, 99),
              {.SlotGuids = std::set{Id(1), Id(2), Id(3), Id(4)}, .HeldSlotGuids = held});
  held->insert(Id(4));                      // after the run began
  run.OnEnemyKilled(Kill(1, 1));            // planned
  run.OnSlotResolved({.SlotGuid = Id(1)});  // again
  run.OnSlotResolved({.SlotGuid = Id(2)});  // without a kill
  run.OnSlotResolved({.SlotGuid = Id(7)});  // not planned
  run.OnEnemyKilled(Kill(1, 4));            // held back
  // Slots 1 and 2 count for SlayAll, one killed and one only resolved. Kills counts the enemies 1
  // and 4, since being held back matters only to SlayAll.
  EXPECT_EQ(run.Current(), 2);
  EXPECT_EQ(run.Current(Trial), 2);

  EnemyKilled guard = Kill(1, 8);
  guard.Origin = EnemyOrigin::ChestGuard;
  run.OnEnemyKilled(guard);
  run.OnEnemyKilled(guard);
  run.OnEnemyKilled(Kill(1, 9));  // neither planned nor a guard
  // A chest guard counts for SlayAll although its slot isn't planned, but only once. Enemy 9
  // counts for Kills alone.
  EXPECT_EQ(run.Current(), 3);
  EXPECT_EQ(run.Current(Trial), 4);
  run.OnEnemyKilled(Kill(1));
  run.OnEnemyKilled(Kill(1));
  EXPECT_EQ(run.Current(), 3);
  EXPECT_EQ(run.Current(Trial), 6);
  run.OnEnemyKilled(Kill(1, 3));
  EXPECT_EQ(run.State(), Won);
}

TEST(ObjectiveRun, KillsInARowAndAtOnceAreTheBestOfTheRun) {
  TestRun run(Pick(KillStreak, 9), Pick(Multikill, 3));
  // The kills at 0 and 1 count as made at once; 7.5 is too late to join both.
  for (double time : {0.0, 1.0, 7.5}) run.OnEnemyKilled(Kill(time));
  EXPECT_EQ(run.Current(), 3);
  EXPECT_EQ(run.Current(Trial), 2);
  // A hit that costs no health doesn't end the row. A kill by a trap continues it, and one by
  // something else neither adds to it nor ends it.
  run.OnPlayerDamaged({.HpLost = 0});
  run.OnEnemyKilled(Kill(8, 0, KillerClass::Other));
  run.OnEnemyKilled(Kill(8, 0, KillerClass::Trap));
  EXPECT_EQ(run.Current(), 4);
  run.OnPlayerDamaged({.HpLost = 1});
  // The hit before this began a new row, but the best one of 4 stays. Kills at once don't care
  // about hits, and the 6 seconds from 7.5 to 13.5 are still close enough.
  run.OnEnemyKilled(Kill(13.5));
  EXPECT_EQ(run.Current(), 4);
  EXPECT_EQ(run.State(Trial), Won);  // by the kills at 7.5, 8 and 13.5

  // Kills at once are counted up to 32, so a target of 40 isn't reached even with 50.
  TestRun many(Pick(Multikill, 40), {});
  for (int i = 0; i < 50; ++i) many.OnEnemyKilled(Kill(0));
  EXPECT_EQ(many.Current(), 32);
}

TEST(ObjectiveRun, KillsCountByHowTheyWereMade) {
  TestRun blocks(Pick(BlockKills, 9), Pick(BlockKills, 9, WinMoment::WhenReached, 60));
  blocks.OnEnemyKilled(Kill(1));
  blocks.OnPlayerBlocked({10});
  // A kill counts up to 4 seconds after the block, with 14.0 included and 14.01 too late. Traps
  // don't count.
  for (double time : {10.0, 14.0, 14.01}) blocks.OnEnemyKilled(Kill(time));
  blocks.OnEnemyKilled(Kill(11, 0, KillerClass::Trap));
  EXPECT_EQ(blocks.Current(), 2);
  EXPECT_EQ(blocks.Current(Trial), 0);  // of two objectives of one kind only the first counts

  PickedObjective fire = Pick(ElementKills, 9);
  fire.Element = DungeonElement::Fire;
  TestRun elements(fire, Pick(TrapKills, 9));
  EnemyKilled kill = Kill(1, 0, KillerClass::Trap);
  elements.OnEnemyKilled(kill);
  // The element may come from a status on the enemy or from the killing blow. Of the four kills
  // the second counts by its status and the fourth by its blow, while all four count as trap
  // kills.
  kill.StatusElementsMask = 1 << int(DungeonElement::Fire);
  elements.OnEnemyKilled(kill);
  kill.StatusElementsMask = 1 << int(DungeonElement::Cold);
  elements.OnEnemyKilled(kill);
  kill.Element = DungeonElement::Fire;
  elements.OnEnemyKilled(kill);
  EXPECT_EQ(elements.Current(), 2);
  EXPECT_EQ(elements.Current(Trial), 4);
}

TEST(ObjectiveRun, RoomsAndFindsCountOnce) {
  ObjectiveRunContext context{.CountedBlockGuids = std::set{Id(1), Id(2)},
                              .SideChamberGuids = std::set{Id(2)},
                              .SecretBlockGuids = std::set{Id(3)}};
  TestRun rooms(Pick(AllRooms, 9), Pick(SideChambers, 9), context), secret(Pick(HiddenRoom, 1), {}, context);
  for (int block : {1, 2, 2, 3, 4}) {
    rooms.OnBlockEntered({1, Id(block)});
    secret.OnBlockEntered({1, Id(block)});
  }
  rooms.OnBlockEntered({1, Guid()});
  EXPECT_EQ(rooms.Current(), 2);
  EXPECT_EQ(rooms.Current(Trial), 1);
  EXPECT_EQ(secret.State(), Won);

  TestRun finds(Pick(Relics, 9), Pick(Urns, 9)), shrines(Pick(Obelisks, 9), Pick(Inscriptions, 9));
  for (int id : {1, 1, 2}) {
    finds.OnPickupCollected({1, Id(id), "relic"});
    // These have other Guids than the relics, so it is the name, which must match in case, that
    // keeps them out and not a repeated Guid. The crates below work the same way.
    finds.OnPickupCollected({1, Id(id + 5), "Relic"});
    finds.OnDestructibleBroken({1, Id(id), Id(0), DestructibleKind::Urn});
    finds.OnDestructibleBroken({1, Id(id + 5), Id(0), DestructibleKind::Crate});
    shrines.OnShrineActivated({1, Id(id), Id(0)});
    shrines.OnInscriptionRead({1, Id(id), Id(0), 0});
  }
  for (const TestRun* run : {&finds, &shrines}) {
    EXPECT_EQ(run->Current(), 2);
    EXPECT_EQ(run->Current(Trial), 2);
  }
}

TEST(ObjectiveRun, ChestsOfEarlierRunsCountFromTheStart) {
  struct Chests : IDailyChestStore {
    bool IsOpened(const Guid& chestGuid) const override { return chestGuid == Id(1) || chestGuid == Id(7); }
    std::optional<DungeonDate> Day() const override { return {}; }
    void SetDay(DungeonDate) override {}
    void ClearOpened() override {}
  };
  TestRun run(Pick(OpenChests, 2), Pick(Vault, 1),
              {.DailyChests = std::make_shared<Chests>(), .ChestGuids = std::set{Id(1), Id(2), Id(3)}});
  // Chest 1 was opened before and counts at once. Chest 7 was too, but it isn't one of this
  // stage's chests.
  EXPECT_EQ(run.Current(), 1);
  // Already counted at the start, so opening it again adds nothing.
  run.OnChestOpened({1, Id(1), Id(0), ChestKind::Placed});
  run.OnChestOpened({1, Id(8), Id(0), ChestKind::Vault});  // a vault's chest that isn't in ChestGuids
  EXPECT_EQ(run.Current(), 1);
  EXPECT_EQ(run.State(Trial), Won);
  run.OnChestOpened({1, Id(2), Id(0), ChestKind::Placed});
  EXPECT_EQ(run.State(), Won);

  TestRun again(Pick(Vault, 1), {}, {.DailyChests = std::make_shared<Chests>(), .VaultChestGuids = {Id(1)}});
  EXPECT_EQ(again.State(), Won) << "it can't be opened twice in a week";
}

TEST(ObjectiveRun, ClearDecidesWhatWinsOnlyThen) {
  TestRun run(Pick(AllRooms, 5), AtClear(SpeedClear, 60));
  run.OnStageTimer({130.5, 30.5});
  // The 30.5 seconds are shown as 30.
  EXPECT_EQ(run.Current(Trial), 30);
  run.OnClearReached({160, 60});
  EXPECT_EQ(run.GetProgress(Trial), (ObjectiveProgress{Trial, 60, 60, Won}));
  // A goal that wasn't reached isn't lost at the clear; it just isn't won.
  EXPECT_EQ(run.State(), InProgress);

  PickedObjective patient = AtClear(SpeedClear, 60);
  // Since this one can't fail, 70 seconds are too slow to win but leave it in progress.
  patient.CanFail = false;
  TestRun slow(AtClear(VaultTimed), patient);
  slow.OnStageTimer({170, 70});
  slow.OnClearReached({170, 70});
  EXPECT_EQ(slow.WonThisRun(), StarMask::Exploration);
  EXPECT_EQ(slow.State(Trial), InProgress);

  TestRun ended(AtClear(VaultTimed));
  // Once the run has ended, a clear no longer counts.
  ended.OnRunEnded({});
  ended.OnClearReached({});
  EXPECT_FALSE(ended.IsCleared());
  EXPECT_EQ(ended.State(), InProgress);
}

// A start, a side chamber, a secret room, the end block with two of the stage's three enemies, the exit and a cap.
static PredictedStage SmallStage() {
  using enum BlockRole;
  // Static, because the layout keeps pointers to them after the function returns.
  static const BlockMetadata room{.HasBlockScene = true}, cap{.IsCap = true};
  auto layout = std::make_shared<Layout>();
  PredictedStage stage;
  // The position in this list is also the block's index and its Guid number, and its chest has
  // that number plus 50. So the end block is Id(3) with chest Id(53).
  for (BlockRole role : {Start, BlockRole::Vault, Secret, End, Exit, DeadEnd}) {
    int index = int(layout->Blocks.size());
    layout->Blocks.push_back(
        {.Index = index, .Block = role == DeadEnd ? &cap : &room, .Guid = Id(index), .Role = role});
    stage.Blocks.push_back(
        {.LayoutIndex = index, .BlockGuid = Id(index), .Role = role, .LootChestGuids = {Id(50 + index)}});
  }
  layout->EndIndex = 3;
  stage.Blocks[1].ActiveSlotGuids = {Id(11)};
  stage.Blocks[3].ActiveSlotGuids = {Id(12), Id(13)};
  stage.SlotSet = {Id(11), Id(12), Id(13)};
  stage.Layout = layout;
  return stage;
}

TEST(ObjectiveRun, PredictionTellsWhatCounts) {
  PredictedStage stage = SmallStage();
  ObjectiveRunContext context;
  context.Fill(stage);
  // The secret room, the exit and the cap don't count as rooms to visit. Of the chests below only
  // the one in the secret room, Id(52), is left out.
  EXPECT_EQ(context.CountedBlockGuids, (std::set{Id(0), Id(1), Id(3)}));
  EXPECT_EQ(context.SideChamberGuids, std::set{Id(1)});
  EXPECT_EQ(context.SecretBlockGuids, std::set{Id(2)});
  EXPECT_EQ(context.ExitBlockGuid, Id(4));
  EXPECT_EQ(context.SlotGuids, stage.SlotSet);
  EXPECT_EQ(context.ChestGuids, (std::set{Id(50), Id(51), Id(53), Id(54), Id(55)}));

  // Fill sets only what was left open. An empty set is a given value, unlike no set, so it isn't
  // replaced.
  ObjectiveRunContext given{
      .ExitBlockGuid = Id(8), .CountedBlockGuids = std::set<Guid>{}, .ChestGuids = std::set<Guid>{}};
  given.Fill(stage);
  EXPECT_EQ(given.ExitBlockGuid, Id(8));
  EXPECT_TRUE(given.CountedBlockGuids->empty() && given.ChestGuids->empty());
}

TEST(ObjectiveRun, EndTrialThatIsDoneAsksForNothing) {
  PredictedStage stage = SmallStage();
  StageObjectives objectives{{2, 1}, {}, Pick(Kills, 3), Pick(TrapKills, 2)};
  ObjectiveRun run(TestRun::With({.EndTrialDone = true}, objectives), &stage);
  // Two of the three enemies stand in the end block, whose trial is done, so the target of 3 falls
  // to the 1 that is left.
  EXPECT_EQ(run.GetPick(Exploration).Target, 1);
  run.OnRunStarted({});
  EXPECT_EQ(run.WonThisRun(), StarMask::Trial);  // won at once, since no trap is left
  run.OnSlotResolved({.SlotGuid = Id(12)});
  EXPECT_EQ(run.GetProgress(Exploration).Current, 0);
  run.OnEnemyKilled(Kill(1, 11));
  EXPECT_EQ(run.GetProgress(Exploration).State, Won);
}

TEST(StageClear, CommitsTheStarsThatAreNew) {
  auto store = std::make_shared<MemoryProgress>();
  DungeonProgress progress(store, std::make_shared<BountyTable>());
  StageKey stage{2, 1};
  store->StarsOf[stage] = StarMask::Clear;

  StageObjectives objectives{stage, {.Id = "clear"}, Pick(AllRooms, 5), AtClear(NoPotions)};
  ObjectiveRun run(TestRun::With({}, objectives));
  // Before the clear, Commit stores nothing and returns no star.
  EXPECT_EQ(StageClear::Commit(progress, run, 40), StarMask::None);
  EXPECT_FALSE(progress.IsCompleted(stage));

  run.OnClearReached({});
  EXPECT_EQ(run.WonThisRun(), StarMask::Clear | StarMask::Trial);
  // Returns only the star that wasn't stored yet, while the stored stars are the union of old and
  // new.
  EXPECT_EQ(StageClear::Commit(progress, run, 40), StarMask::Trial);
  EXPECT_EQ(progress.Stars(stage), StarMask::Clear | StarMask::Trial);
  EXPECT_EQ(progress.Record(stage), (StageRecord{40, StarMask::Clear | StarMask::Trial}));
  EXPECT_TRUE(progress.IsCompleted(stage));
  // A second commit gives no star again, but its 30 seconds still replace the slower 40.
  EXPECT_EQ(StageClear::Commit(progress, run, 30), StarMask::None);
  EXPECT_EQ(progress.Record(stage).BestSeconds, 30);
}
