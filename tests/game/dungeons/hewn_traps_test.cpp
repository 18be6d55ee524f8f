// What the hewn cave's traps do with the real hero in them.
#include "game/combat/character/character_base.hpp"
#include "game/dungeons/cave/hewn_cave_geyser.hpp"
#include "game/dungeons/cave/hewn_cave_horn_alarm.hpp"
#include "game/dungeons/cave/hewn_cave_oracle.hpp"
#include "game/dungeons/cave/hewn_cave_sinking_stone.hpp"
#include "game/dungeons/cave/hewn_cave_stalactite.hpp"
#include "game/dungeons/cave/hewn_cave_stone_crossing.hpp"
#include "game/dungeons/cave/hewn_cave_vent_wave.hpp"
#include "game/dungeons/cave/vines.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
struct HewnTraps : DungeonHeroTest {
  // Creates the piece as when its room is loaded, by default away from the hero.
  SceneObject& Put(std::string_view piece, DungeonBlock& block, Vec3 at = {20, 0, 0}) {
    return Clone(Load<Template>(piece)->Root(), Place::At(at), [&](SceneObject& made) { Initialize(made, block); });
  }
  static void WarpTo(Vec3 point) { Hero().Mover().Warp(point); }
  static int Life() { return Hero().Health()->Value(); }
};
}  // namespace

// The number of armed stones grows with the floor: 2 on floors 1 and 4, 3 on floors 5 and 8. Which
// ones they are must not change when the crossing is loaded again in the same visit.
TEST_F(HewnTraps, AFewStonesOfACrossingSinkAndAlwaysTheSame) {
  PlayedStage played;
  auto& block = PlaceBlock();
  auto armed = [&] {
    SceneObject& placed = Put("Hewn-StoneCrossing", block);
    std::string stones;
    // One character for each stone, as in "..x.x", so that the number and the places can both be
    // compared.
    for (const auto& stone : placed.Find<HewnCaveStoneCrossing>()->Seeded()) stones += stone->Armed ? 'x' : '.';
    placed.DestroyNow();
    return stones;
  };
  for (const auto& [floor, sinking] : {std::pair{1, 2}, {4, 2}, {5, 3}, {8, 3}}) {
    played.Enter({.Key = {floor, 1}});
    const std::string stones = armed();
    EXPECT_EQ(std::ranges::count(stones, 'x'), sinking) << "floor " << floor;
    EXPECT_EQ(armed(), stones);
  }
}

TEST_F(HewnTraps, AStoneSinksUnderTheHeroAloneAndComesBack) {
  SceneObject& placed = Put("Hewn-StoneCrossing", PlaceBlock());
  const auto stone = placed.Find<HewnCaveStoneCrossing>()->AlwaysSinking().front();
  const Vec3 rest = stone->Tf().Position();
  auto depth = [&] { return rest.Y - stone->Tf().Position().Y; };
  // The two points lie on either side of a radius of 1.4, within which nobody is revived around a
  // stone that sinks.
  EXPECT_TRUE(DungeonRevivePoint::Zones.Any(rest + Vec3::Right * 1.39f));
  EXPECT_FALSE(DungeonRevivePoint::Zones.Any(rest + Vec3::Right * 1.41f));

  // An enemy stands on the stone for longer than the hero needs to sink it, and nothing happens.
  SceneObject& satyr = Spawn("Enemy-Satyr", rest);
  Step(1.5);
  EXPECT_NEAR(depth(), 0, 0.01f);
  satyr.DestroyNow();

  WarpTo(rest + Vec3::Up * 0.1f);
  Step(0.7);
  EXPECT_LT(depth(), 0.1f) << "he can still run on";
  // The hero is gone before the stone has sunk, but once set off it goes all the way down to 1.6.
  // It is back at rest less than 5 seconds later.
  WarpTo({});
  Step(0.7);
  EXPECT_NEAR(depth(), 1.6f, 0.01f);
  Step(4.8);
  EXPECT_NEAR(depth(), 0, 0.01f);
}

TEST_F(HewnTraps, AGeyserWarnsThenHurtsAndSoaksAndRests) {
  auto& geyser = *Put("Hewn-Geyser", PlaceBlock()).Find<HewnCaveGeyser>();
  const int unhurt = Life();
  WarpTo(geyser.Tf().Position());
  // The warning lasts at least 0.9 seconds, and the blow has come by 1.3.
  Step(0.9);
  EXPECT_EQ(Life(), unhurt);
  Step(0.4);
  const int hurt = Life();
  EXPECT_LT(hurt, unhurt);
  EXPECT_TRUE(Hero().Implementation(IWet()).IsActive());
  // Fire is called while the geyser rests and must do nothing. After the 4.2 seconds that follow
  // in all, the same call works again and hurts as before.
  geyser.Fire();
  Step(2);
  EXPECT_EQ(Life(), hurt) << "it rests, and he has never left the plate";
  Step(2.2);
  geyser.Fire();
  Step(1.3);
  EXPECT_LT(Life(), hurt);
}

TEST_F(HewnTraps, VentsHaveAnOrderOfTheirOwnInEachBlock) {
  const Guid here = Guid::FromText("here");
  const std::vector<int> order = HewnCaveVentWave::Order(here, "wave", 8);
  EXPECT_EQ(HewnCaveVentWave::Order(here, "wave", 8), order);
  EXPECT_NE(HewnCaveVentWave::Order(Guid::FromText("there"), "wave", 8), order);
  // Eight different values mean that no vent is left out and none comes twice.
  EXPECT_EQ(std::set(order.begin(), order.end()).size(), 8u);
}

TEST_F(HewnTraps, AStalactiteFallsOnceInAStage) {
  auto& block = PlaceBlock();
  auto place = [&]() -> HewnCaveStalactite& { return *Put("Hewn-Stalactite", block).Find<HewnCaveStalactite>(); };
  auto& first = place();
  const int unhurt = Life();
  WarpTo(first.Tf().Position());
  Step(1.6);
  EXPECT_TRUE(first.IsFallen());
  const int hurt = Life();
  EXPECT_LT(hurt, unhurt);
  WarpTo({});
  // The stalactite is destroyed and placed again in the same block, as when a room is loaded anew.
  // The block's second one must do no harm, although the hero stands below it just as long.
  first.Object().DestroyNow();

  auto& again = place();
  WarpTo(again.Tf().Position());
  Step(1.6);
  EXPECT_EQ(Life(), hurt);
}

TEST_F(HewnTraps, TheHornCallsUntilItsBlowerDies) {
  const std::array<std::array<int, 4>, 4> cases{{{0, 2, 4, 2}, {3, 2, 4, 1}, {4, 2, 4, 0}, {6, 2, 4, 0}}};
  // A call brings perCall enemies, but no more than there is room for, and never fewer than 0.
  // With 3 alive of at most 4, a call for 2 brings 1; with 6 alive it brings 0.
  for (auto [alive, perCall, maxAlive, comers] : cases)
    EXPECT_EQ(HewnCaveHornAlarm::CallSize(alive, perCall, maxAlive), comers) << alive;

  auto& block = PlaceBlock();
  auto comers = [](SceneObject& alarm) { return alarm.FindAllBelow<AI>().size(); };
  block.SetEnemyGroup(Load<DungeonEnemyGroupSettings>("Hewn-Fishmen"));
  SceneObject& deaf = Put("Hewn-HornAlarm", block);
  Step(0.5);
  EXPECT_EQ(comers(deaf), 0u) << "others live here";
  deaf.DestroyNow();

  block.SetEnemyGroup(Load<DungeonEnemyGroupSettings>("Hewn-Satyrs"));
  SceneObject& alarm = Put("Hewn-HornAlarm", block);
  ASSERT_TRUE(StepUntil([&] { return comers(alarm) == 1; }));
  // The hero has to stand beside the alarm until the call is answered, and must not die of it.
  Hero().Health()->SetInvulnerable(true);
  WarpTo(alarm.Tf().Position());
  // The blower and the two that he calls make 3.
  ASSERT_TRUE(StepUntil([&] { return comers(alarm) == 3; }));
  // The first AI below the alarm is taken for the blower, which holds as long as the called ones
  // are placed after him.
  const Ref<AI> blower = alarm.FindBelow<AI>();
  for (const auto& one : alarm.FindAllBelow<AI>())
    if (one != blower) one->Health()->Kill();
  alarm.DestroyNow();

  SceneObject& again = Put("Hewn-HornAlarm", block);
  // Those killed above are there again: the alarm remembers that the call was made, but not who
  // died of those who came.
  ASSERT_TRUE(StepUntil([&] { return comers(again) == 3; })) << "whoever had come to his first call";
  again.FindBelow<AI>()->Health()->Kill();
  // Long enough for further calls, none of which may come once the blower is dead.
  Step(16);
  EXPECT_LE(comers(again), 3u);
  again.DestroyNow();
  // The blower's death is remembered for the block, so an alarm placed there again stays empty.
  SceneObject& silent = Put("Hewn-HornAlarm", block);
  Step(0.5);
  EXPECT_EQ(comers(silent), 0u);
}

// Each alarm brings its blower only if the floor's enemy group suits it. Exactly one of the three
// must do so on each floor: 0 would leave the horn silent, 2 would mix the groups.
TEST_F(HewnTraps, OnEachFloorWhoLivesThereBlowsTheHorn) {
  for (auto& level : Load<DungeonSettings>("Dungeon-HewnCave")->Levels) {
    auto& block = PlaceBlock();
    block.SetEnemyGroup(level->Stages.front()->BaseEnemyGroup);
    size_t blowers = 0;
    for (auto alarm : {"Hewn-HornAlarm", "Hewn-HornAlarm-Fishmen", "Hewn-HornAlarm-Shoal"}) {
      SceneObject& placed = Put(alarm, block);
      Step(0.3);
      blowers += placed.FindAllBelow<AI>().size();
      // The alarm goes before the next one is placed, so that no blower is there to meet another.
      placed.DestroyNow();
    }
    EXPECT_EQ(blowers, 1u) << "floor " << level->Level;
  }
}

TEST_F(HewnTraps, OneOracleSpeaksInAStage) {
  PlayedStage played;
  played.Enter();
  auto& asked = *Put("Hewn-Oracle", PlaceBlock(), {20, 0, 0}).Find<HewnCaveOracle>();
  // The second oracle needs a block with a guid of its own, as the two stand in different rooms of
  // one stage.
  auto& other =
      *Put("Hewn-Oracle", PlaceBlock("b10c0000-0000-4000-8000-000000000002"), {-20, 0, 0}).Find<HewnCaveOracle>();
  const auto interactor = Hero().FindBelow<PlayerInteractor>();
  EXPECT_EQ(other.Line(), OracleLine::Consult);
  // The oracle is busy while it speaks, so it refuses at once and accepts again 1.5 seconds later.
  // By then the other has fallen silent without having been asked.
  asked.Interact(asked, *interactor);
  EXPECT_FALSE(asked.CanInteract());
  Step(1.5);
  EXPECT_TRUE(asked.CanInteract());
  EXPECT_EQ(asked.Line(), OracleLine::Spoken);
  EXPECT_EQ(other.Line(), OracleLine::Silent);
  // A new visit forgets who has spoken. The same object then offers its counsel again, so its line
  // is worked out when asked for and not kept.
  played.Enter();
  EXPECT_EQ(asked.Line(), OracleLine::Consult);
}

TEST_F(HewnTraps, VinesPrickOnceASecondUntilTheyBurn) {
  const Ref<Vines> vines = Spawn("Hewn-Vines", {0, 0, 1.2f}).Find<Vines>();
  const int unhurt = Life();
  // The hero keeps pushing into the vines, so he stays in touch with them for both pricks.
  Push({0, 1});
  Step(0.8);
  const int pricked = Life();
  EXPECT_LT(pricked, unhurt);
  Step(0.9);
  EXPECT_LT(Life(), pricked);
  // In 0.9 seconds there may be one more prick but not two. If the first took 5 of 100, the life
  // must now be above 95 - 10 = 85, so 90 passes.
  EXPECT_GT(Life(), pricked - 2 * (unhurt - pricked));
  Push({0, 0});
  vines->Ignite();
  Step(5.2);
  EXPECT_FALSE(vines);
}

TEST_F(HewnTraps, StonesFallWhenWhatTheyLieOnBreaks) {
  SceneObject& trestle = Spawn("Hewn-Trestle", {10, 0, 0});
  const auto boulder = trestle.FindBelow<RigidBody>();
  // The boulder must lie still for a while first; otherwise its fall after the kill would prove
  // nothing about the trestle.
  Step(6);
  EXPECT_GT(boulder->Tf().Position().Y, 1.8f);
  trestle.FindBelow<Health>()->Kill();
  Step(2);
  EXPECT_LT(boulder->Tf().Position().Y, 0.6f);
}
