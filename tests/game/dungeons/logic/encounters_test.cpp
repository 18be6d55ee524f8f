#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/rooms/ambush_plan.hpp"
#include "game/dungeons/logic/rooms/commanders.hpp"
#include "game/dungeons/logic/rooms/defend_waves.hpp"
#include "game/dungeons/logic/rooms/floor_gate.hpp"
#include "game/dungeons/logic/rooms/room_cast.hpp"
#include "game/dungeons/logic/rooms/turret_plan.hpp"
#include "game/dungeons/logic/run/resurrection_state.hpp"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

// The rolls expected here were worked out by a second implementation.
namespace {
const Guid FightBlock = *Guid::Parse("6f0c1d5e-03ab-4c21-9b7d-0123456789ef");
}

TEST(AmbushPlan, RollsItsStatuesAndThenWaveAfterWave) {
  AmbushPlan plan = AmbushPlan::Roll(FightBlock, "puzzle", 7);
  EXPECT_EQ(plan.StatueOffset(0), 135);
  EXPECT_EQ(plan.StatueOffset(1), 225);
  ASSERT_EQ(plan.Waves(), 3);
  EXPECT_THAT(plan.Wave(1), ElementsAre(AmbushSpawn{0, AmbushSlot::Melee, 0.7429915428835029, 0.1725512421564217},
                                        AmbushSpawn{1, AmbushSlot::Ranged, 0.7292884596824879, 0.7330197187218175},
                                        AmbushSpawn{2, AmbushSlot::Mage, 0.8820038922748099, 0.9066697796230426},
                                        AmbushSpawn{1, AmbushSlot::Melee, 0.9047223612702402, 0.03546995804333786}));
  EXPECT_EQ(plan.Wave(2)[3], (AmbushSpawn{0, AmbushSlot::Ranged, 0.33750023400476015, 0.26653878040245804}));
  EXPECT_THROW(plan.Wave(3), std::out_of_range);

  for (auto [floor, waves, size] : {std::tuple{4, 2, 3}, {5, 3, 3}, {7, 3, 4}}) {
    plan = AmbushPlan::Roll(FightBlock, "other", floor);
    EXPECT_EQ(plan.Waves(), waves) << floor;
    EXPECT_EQ(plan.Wave(0).size(), size_t(size)) << floor;
  }
  EXPECT_TRUE(AmbushPlan::CanSpawn(2, 3));
  EXPECT_FALSE(AmbushPlan::CanSpawn(3, 3));
}

TEST(GalleryPlan, RollsTheKeyStatueFirst) {
  GalleryPlan plan = GalleryPlan::Roll(FightBlock, "puzzle");
  EXPECT_EQ(plan.Key(), 1);
  EXPECT_EQ(plan.StartOffset(0), 270);
  EXPECT_EQ(plan.StartOffset(1), 90);
  EXPECT_EQ(plan.StartOffset(2), 180);
}

TEST(TurretPlan, RollsAnElementOfItsFloor) {
  TurretPlan plan = TurretPlan::Roll(FightBlock, "b", 6);
  EXPECT_EQ(plan.Element, DungeonElement::Earth);
  EXPECT_EQ(plan.StartYaw, 45);
  EXPECT_EQ(plan.Spin, -1);
  EXPECT_EQ(TurretPlan::ElementFor(6, FightBlock, "d"), DungeonElement::Lightning);
  for (auto [floor, elements] : {std::pair{3, 2}, {4, 3}, {5, 3}, {6, 6}})
    EXPECT_EQ(TurretPlan::ElementsFor(floor).size(), size_t(elements)) << floor;
  EXPECT_EQ(TurretPlan::DamageScale(0), 1);
  EXPECT_EQ(TurretPlan::DamageScale(2), 1.15);
  EXPECT_EQ(TurretPlan::DamageScale(20), 2.05);
}

TEST(TurretPlan, TurnsOnceRoundToTheNextAimAndHoldsIt) {
  TurretPlan plan{.StartYaw = 45, .Spin = -1};
  for (auto [volley, yaw] : {std::pair{-1, 45}, {0, 45}, {1, 0}, {2, 35}, {3, 350}})
    EXPECT_EQ(plan.VolleyYaw(volley), yaw) << volley;

  EXPECT_EQ(plan.HeadYaw(-1, 0, 370), 10);
  EXPECT_EQ(plan.HeadYaw(0, 0, 100), 100);
  // Half way through the spin, the head has turned by half of a full turn and half of the 55 degrees from 100 to 45.
  EXPECT_NEAR(plan.HeadYaw(0.4, 0, 100), 100 - (360 + 55) / 2.0 + 360, 1e-9);
  EXPECT_EQ(plan.HeadYaw(0.8, 0, 100), 45);
  EXPECT_EQ(plan.HeadYaw(2.8, 0, 100), 45);
  EXPECT_EQ(plan.HeadYaw(2.8 + 0.9, 0, 100), 0);
  EXPECT_EQ(plan.HeadYaw(1, 3, 100), 350);
  EXPECT_EQ(TurretPlan::Normalize(-1e-20), 0);

  EXPECT_EQ(TurretPlan::PhaseAt(-1), (TurretMoment{0, TurretPhase::Spinning}));
  EXPECT_EQ(TurretPlan::PhaseAt(0.8), (TurretMoment{0, TurretPhase::Charging}));
  EXPECT_EQ(TurretPlan::PhaseAt(2.7), (TurretMoment{0, TurretPhase::Cooling}));
  EXPECT_EQ(TurretPlan::PhaseAt(6), (TurretMoment{2, TurretPhase::Spinning}));
  for (auto [seconds, volleys] : {std::pair{1.59, 0}, {1.6, 1}, {4.3, 1}, {4.5, 2}})
    EXPECT_EQ(TurretPlan::VolleysFiredBy(seconds), volleys) << seconds;
}

TEST(ChampionArena, StaysLockedWhileAChampionLives) {
  EXPECT_FALSE(ChampionArena::IsLocked(std::vector<bool>{}));
  EXPECT_FALSE(ChampionArena::IsLocked(std::array{true, true}));
  EXPECT_TRUE(ChampionArena::IsLocked(std::array{true, false, true}));
  EXPECT_TRUE(ChampionArena::IsActive(3, 3, false));
  EXPECT_FALSE(ChampionArena::IsActive(3, 2, false));
  EXPECT_TRUE(FloorGate::IsOpen(3, 2, true));
}

TEST(Commanders, AreTheStagesFirstByTheHashOfTheirBlock) {
  auto spawner = [](const char* guid) { return SpawnerSlotMeta{.Guid = guid}; };
  SpawnerSlotMeta ranged = spawner("a"), fixed = spawner("b"), gone = spawner("c");
  ranged.SlotType = EnemySlotType::Ranged;
  fixed.FixedGroup = true;
  gone.KeepChain = {{"link", 0}};
  BlockMetadata room{.HasBlockScene = true, .Spawners = {ranged, fixed, gone, spawner("e"), spawner("d")}};
  BlockMetadata empty{.HasBlockScene = true, .Spawners = {ranged, fixed, gone}};

  Layout layout{.StageSeed = 42};
  std::vector<std::pair<uint64_t, Guid>> expected;
  for (int i = 0; i < 6; ++i) {
    PlacedBlock placed{.Index = i, .Block = i == 1 ? &empty : &room, .TreeAddress = fmt::format("0.{}", i)};
    placed.Guid = BlockGuids::For(42, placed.TreeAddress, "room");
    const char* picked = DungeonRolls::EnemyPick(placed.Guid, "commander", 2) == 0 ? "d" : "e";
    EXPECT_EQ(Commanders::SlotIn(placed), i == 1 ? Guid() : BlockGuids::Scoped(placed.Guid, picked));
    if (i != 1 && i != 2)
      expected.emplace_back(Hash64::Of("42", "commander", placed.TreeAddress), Commanders::SlotIn(placed));
    layout.Blocks.push_back(std::move(placed));
  }
  std::ranges::sort(expected);

  std::vector<bool> allows{true, true, false, true, true, true};
  EXPECT_THAT(Commanders::Pick(layout, allows, 0), IsEmpty());
  EXPECT_EQ(Commanders::Pick(layout, allows, 2), (std::set{expected[0].second, expected[1].second}));
  EXPECT_EQ(Commanders::Pick(layout, allows, 9).size(), 4u);
  EXPECT_EQ(Commanders::Pick(layout, {true}, 9).size(), 1u);
}

TEST(RoomCast, CountsWhatTheRoomMayHave) {
  RoomCast cast;
  EXPECT_TRUE(cast.TryTakeLimited(0));
  EXPECT_TRUE(cast.TryTakeLimited(1));
  EXPECT_FALSE(cast.TryTakeLimited(1));
  EXPECT_FALSE(cast.TryTakeExtra(1));
  EXPECT_FALSE(cast.TryTakeExtra(5)) << "refused once, it isn't asked for again";
  EXPECT_EQ(cast.TakeCompanions(2, 3), 2);
  EXPECT_EQ(cast.TakeCompanions(5, 3), 1);
  EXPECT_EQ(cast.TakeCompanions(5, 3), 0);
  EXPECT_EQ(cast.TakeCompanions(5, 0), 5);
  EXPECT_EQ(cast.TakeCompanions(-1, 0), 0);
  cast.Reset();
  EXPECT_TRUE(cast.TryTakeExtra(1));
  EXPECT_EQ(SpawnScale::LocalAxis(2, 0), 2);
  EXPECT_EQ(SpawnScale::LocalAxis(2, -0.5f), -4);
}

TEST(ResurrectionState, RaisesTheFallenUntilTheUrnBreaks) {
  ResurrectionState state(4);
  EXPECT_EQ(state.RegisterDeath(0), RiserDeath::RisesLater);
  EXPECT_EQ(state.RegisterDeath(0), RiserDeath::Ignored);
  EXPECT_EQ(state.RegisterDeath(4), RiserDeath::Ignored);
  EXPECT_TRUE(state.TryRise(0));
  EXPECT_FALSE(state.TryRise(0));
  EXPECT_EQ(state.RisesOf(0), 1);
  EXPECT_EQ(state.RegisterDeath(1), RiserDeath::RisesLater);
  EXPECT_EQ(state.RegisterDeath(2), RiserDeath::RisesLater);

  // Enemy 0 stands, 1 and 2 lie, and 3 has never fallen.
  EXPECT_THAT(state.BreakUrn(), ElementsAre(1, 2));
  EXPECT_THAT(state.BreakUrn(), IsEmpty());
  EXPECT_FALSE(state.TryRise(1));
  EXPECT_EQ(state.RegisterDeath(3), RiserDeath::Laid);
  EXPECT_THAT(state.Reload(), ElementsAre(0));
  EXPECT_TRUE(state.TryRise(0));
  EXPECT_EQ(state.RegisterDeath(0), RiserDeath::Laid);
  EXPECT_THAT(state.Reload(), IsEmpty());
  EXPECT_THROW(ResurrectionState(-1), std::out_of_range);

  std::vector<int> hitPoints;
  for (int floor = 0; floor <= 9; ++floor) hitPoints.push_back(ResurrectionState::UrnHitPoints(floor));
  EXPECT_THAT(hitPoints, ElementsAre(60, 60, 69, 78, 87, 96, 105, 114, 123, 123));
}

TEST(DefendWaves, PickDistinctFamiliesAndNeverRepeatOne) {
  constexpr std::array weights{1.0, 3.0, 9.0, -4.0, 2.0, 2.5};
  DefendFight fight = DefendWaves::Fight(FightBlock, 2, weights, 4);
  EXPECT_THAT(fight.Families, ElementsAre(2, 4, 1, 5));
  std::vector<int> families;
  for (int wave = 0; wave < 8; ++wave) families.push_back(DefendWaves::WaveFamily(FightBlock, fight, wave));
  EXPECT_THAT(families, ElementsAre(2, 4, 2, 4, 2, 1, 2, 1));

  EXPECT_EQ(DefendWaves::Fight(FightBlock, 2, weights, 99).Count(), 5) << "all but the one with a negative weight";
  EXPECT_THAT(DefendWaves::Fight(FightBlock, 2, weights, 1).Families, ElementsAre(2));
  EXPECT_THAT(DefendWaves::Fight(FightBlock, 7, {}, 3).Families, ElementsAre(7));
  EXPECT_EQ(DefendWaves::WaveFamily(FightBlock, {{7}}, 5), 7);
  EXPECT_EQ(DefendWaves::WaveFamily(FightBlock, {}, 5), -1);
}

TEST(DefendWaves, MixWithTheWaveBeforeInTheFinale) {
  DefendFight fight{{4, 7, 9}};  // whose waves are 4, 7, 4, 7, 4, 9
  EXPECT_EQ(DefendWaves::EnemyFamily(FightBlock, fight, 5, true, 0.49), 9);
  EXPECT_EQ(DefendWaves::EnemyFamily(FightBlock, fight, 5, true, 0.5), 4);
  EXPECT_EQ(DefendWaves::EnemyFamily(FightBlock, fight, 5, false, 0.5), 9);
  EXPECT_EQ(DefendWaves::EnemyFamily(FightBlock, fight, 0, true, 0.5), 4);
  EXPECT_TRUE(DefendWaves::IsFinale(0.75));
  EXPECT_FALSE(DefendWaves::IsFinale(0.7499));
}

TEST(DefendRolls, DrawAnEnemyInOrder) {
  DefendEnemyRoll roll = DefendRolls::Enemy(FightBlock, 3, 1, 2);
  EXPECT_EQ(roll.GroupUnit, 0.05267568309899684);
  EXPECT_EQ(roll.Slot, DefendEnemySlot::Melee);
  EXPECT_EQ(roll.PickUnit, 0.386612134012022);
  EXPECT_EQ(roll.LevelUnit, 0.18844454057312487);
  EXPECT_EQ(roll.MaxLevelUnit, 0.5378603406239422);
  EXPECT_FALSE(roll.TargetsCrystal);

  for (auto [unit, slot] : {std::pair{0.0499, DefendEnemySlot::MageStaff},
                            {0.05, DefendEnemySlot::MageWand},
                            {0.1, DefendEnemySlot::Ranged},
                            {0.4, DefendEnemySlot::Melee}})
    EXPECT_EQ(DefendRolls::SlotOf(unit), slot) << unit;
  EXPECT_EQ(DefendRolls::EnemyLevel(1, 0.9), 1);
  EXPECT_EQ(DefendRolls::EnemyLevel(5, 0.99), 5);
  EXPECT_EQ(DefendRolls::EnemyLevel(5, 0), 1);
  EXPECT_EQ(DefendRolls::PortalAnimation(FightBlock, 0, 2, 4), 3);
  EXPECT_EQ(DefendRolls::PortalAnimation(FightBlock, 0, 2, 1), 0);
  EXPECT_EQ(DefendRolls::CorpseDelay(FightBlock, 7, 1, 5), 2.694734744518346);
}
