// The sunken causeway, and what turns, tips and breathes in the quarry.
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/echoes/traps/echoes_boom_sway.hpp"
#include "game/dungeons/echoes/traps/echoes_breath.hpp"
#include "game/dungeons/echoes/traps/echoes_roller_block.hpp"
#include "game/dungeons/echoes/traps/echoes_turning_boom.hpp"
#include "game/dungeons/echoes/windlass/echoes_cache_slab.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_ambush_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_breath_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_causeway_rite.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
TEST(EchoesCauseways, CallTheirWavesWhileTheyAreWound) {
  auto wavesOf = [](int floor) {
    EchoesCausewayRite rite(floor);
    std::vector<int> waves;
    for (const int windlass : {0, 2, 1}) {
      EXPECT_EQ(rite.NextWave(windlass), -1) << "it hasn't turned yet";
      for (CausewayWind turned = CausewayWind::Winding; turned == CausewayWind::Winding;) {
        turned = rite.Wind(windlass, 0.1f);
        for (int wave; (wave = rite.NextWave(windlass)) >= 0;) waves.push_back(wave);
      }
    }
    EXPECT_TRUE(rite.IsSolved());
    return waves;
  };
  EXPECT_EQ(wavesOf(5), (std::vector{0, 2, 1}));
  EXPECT_EQ(wavesOf(6), (std::vector{0, 1, 4, 5, 2, 3}));
  for (const int floor : {6, 7})
    for (int wave = 0; wave < 6; ++wave)
      EXPECT_EQ(EchoesCausewayRite(floor).StormLeads(wave), floor == 7 && wave == 5) << floor << " " << wave;
  for (const auto& [alive, divers] : {std::pair{0, 2}, {2, 2}, {3, 1}, {4, 0}, {6, 0}})
    EXPECT_EQ(EchoesCausewayRite::Divers(alive), divers);
}

TEST(EchoesCauseways, KeepWhatWasWound) {
  EchoesCausewayRite rite(1);
  EXPECT_EQ(rite.Wind(1, 2.4f), CausewayWind::Winding);
  EXPECT_NEAR(rite.SpanDepth(1), 4.68f, 0.001f);
  EXPECT_EQ(rite.Wind(1, -3), CausewayWind::Winding);
  EXPECT_EQ(rite.Wind(1, 9), CausewayWind::Raised);
  EXPECT_EQ(rite.SpanDepth(1), 0);
  EXPECT_EQ(rite.Wind(1, 1), CausewayWind::Ignored);
  EXPECT_EQ(rite.Wind(3, 1), CausewayWind::Ignored);
  EXPECT_EQ(rite.SpanDepth(3), 9) << "a fourth span never comes up";
  rite.Wind(0, 5);
  EXPECT_EQ(rite.Wind(2, 5), CausewayWind::Solved);

  EchoesCausewayRite earlier(7);
  earlier.Solve();
  EXPECT_TRUE(earlier.IsSolved() && earlier.IsRaised(0));
  EXPECT_EQ(earlier.NextWave(0), -1);
}

TEST(EchoesAmbushes, LandOnBothHandsOfTheHero) {
  const struct {
    int Index;
    float Degrees, Distance;
  } drops[] = {{0, 17.5f, 3}, {1, -17.5f, 3}, {2, 35, 2.6f}, {5, -52.5f, 2.2f}, {6, 70, 2}};
  const Vec3 hero{4, 1, 4};
  for (const Vec3 perch : {hero + Vec3(0, 3, 8), hero + Vec3(0, 3, 0)})  // even from right above the hero
    for (const auto& [index, degrees, distance] : drops) {
      const Vec3 offset = EchoesAmbushRules::DropTarget(hero, perch, index) - hero;
      EXPECT_NEAR(Length(offset), distance, 0.001f) << index;
      EXPECT_NEAR(SignedAngle(Vec3::Forward, offset, Vec3::Up), degrees, 0.01f) << index;
    }
}

TEST(EchoesShares, AreRoundedUpOnlyIfTheyMust) {
  const struct {
    int Life;
    float Share;
    int Damage;
  } hits[] = {{100, 0.3f, 30}, {250, 0.35f, 88}, {1000, 0.4f, 400}, {101, 0.3f, 31}, {8000, 0.3f, 2400}};
  for (const auto& [life, share, damage] : hits)
    EXPECT_EQ(EchoesTrapRules::ShareOfLife(life, share), damage) << life << " " << share;
}

TEST(EchoesBreaths, HurtByAShareOfLifeAndLetNobodyReviveInThem) {
  for (const auto& [life, damage] : {std::pair{100, 3}, {10, 1}, {50, 2}, {1000, 30}})
    EXPECT_EQ(EchoesBreathRules::Damage(life, 0.5f), damage) << life;
  EXPECT_NEAR(EchoesBreathRules::Rest(6), 3.4f, 0.001f);
  EXPECT_NEAR(EchoesBreathRules::Rest(7), 1.4f, 0.001f);
  const struct {
    Vec3 Offset;
    bool IsExcluded;
  } points[] = {{{0, -1.9f, 0}, true},
                {{0, -2.1f, 0}, false},
                {{0, 1.1f, 0}, false},
                {{2.4f, 0, -2.4f}, true},
                {{2.6f, 0, 0}, false}};
  for (const auto& [offset, isExcluded] : points)
    EXPECT_EQ(EchoesBreathRules::InReviveExclusion(offset, {2, 1, 2}), isExcluded) << offset.X << " " << offset.Y;
}

TEST(TurnedBoxes, TouchAlongTheirFaces) {
  auto box = [](Vec3 centre, float yaw) {
    const Quat turn = Quat::Euler(0, yaw, 0);
    return TurnedBox{centre, {turn * Vec3(2, 0, 0), turn * Vec3(0, 1, 0), turn * Vec3(0, 0, 1)}};
  };
  const TurnedBox stone = box({}, 0);
  const struct {
    Vec3 Centre;
    float Yaw, Margin;
    bool Overlaps;
  } others[] = {{{}, 0, 0, true},
                {{3.9f, 0, 0}, 0, 0, true},
                {{4.1f, 0, 0}, 0, 0, false},
                {{4.1f, 0, 0}, 0, 0.2f, true},
                {{3.9f, 0, 0}, 0, -0.2f, false},
                {{3.5f, 0, 0}, 90, 0, false},
                {{0, 0, 2.9f}, 90, 0, true}};
  for (const auto& [centre, yaw, margin, overlaps] : others)
    EXPECT_EQ(stone.Overlaps(box(centre, yaw), margin), overlaps) << centre.X << " " << yaw << " " << margin;
  EXPECT_TRUE(stone.Overlaps({{1, 0, 0}, {}}, 0)) << "a point";
  EXPECT_NEAR(box({}, 45).Around().Max.X, 3 / std::sqrt(2.f), 0.001f);
}

struct EchoesTraps : DungeonHeroTest {
  SceneObject& EnterCache(DungeonBlock& block) {
    SceneObject& cache = Spawn("Echoes-SealedCache", {20, 0, 0});
    Initialize(cache, block);
    Step();
    return cache;
  }
};

TEST_F(EchoesTraps, ABlockThatFallsCrushesAndBreaksTheSlabForTheWholeRun) {
  DungeonBlock& block = PlaceBlock();
  SceneObject& cache = EnterCache(block);
  auto& roller = *cache.FindBelow<EchoesRollerBlock>();
  auto& slab = *cache.FindBelow<EchoesCacheSlab>();
  Health& dummy = Dummy({21, 0, 2.2f});
  EXPECT_TRUE(slab.HasTask());
  int landings = 0;
  roller.Landed.Add(&roller, [&](EchoesRollerBlock& landed) { landings += landed.IsLanded(); });
  roller.Tf().SetPosition({20, 2.5f, 0.1f});
  Step(1);
  EXPECT_EQ(landings, 1);
  EXPECT_LT(dummy.Value(), dummy.MaxValue());
  EXPECT_TRUE(slab.IsOpen());

  cache.DestroyNow();
  SceneObject& later = EnterCache(block);
  EXPECT_TRUE(later.FindBelow<EchoesCacheSlab>()->IsOpen());
  EXPECT_FALSE(later.FindBelow<EchoesRollerBlock>(true)->Object().ActiveSelf());
}

TEST_F(EchoesTraps, ABlockThatFallsWhileItsRoomIsUnloadedHasBrokenTheSlab) {
  DungeonBlock& block = PlaceBlock();
  SceneObject& cache = EnterCache(block);
  cache.FindBelow<EchoesRollerBlock>()->Tf().SetPosition({20, 2.5f, 0.1f});
  Step(0.2);
  EXPECT_FALSE(cache.FindBelow<EchoesCacheSlab>()->IsOpen());
  cache.DestroyNow();
  SceneObject& later = EnterCache(block);
  Step(0.1);
  EXPECT_TRUE(later.FindBelow<EchoesCacheSlab>()->IsOpen());
}

TEST_F(EchoesTraps, ABlockThatIsShovedOverAnEdgeFallsFromThere) {
  auto& roller = *EnterCache(PlaceBlock()).FindBelow<EchoesRollerBlock>();
  roller.Tf().SetPosition({20, 2.5f, -0.2f});
  roller.ShoveAsync({20, 2.5f, 0.6f}, 1).Detach();
  Step(2);
  EXPECT_TRUE(roller.IsLanded());
  EXPECT_NEAR(Distance(roller.Tf().Position(), {20, 1.6f, 2}), 0, 0.01);
}

TEST_F(EchoesTraps, ABlockIsShovedAlongAndStaysWhereItIsPinned) {
  DungeonBlock& block = PlaceBlock();
  auto enter = [&]() -> EchoesRollerBlock& {
    SceneObject& roller = Spawn("Echoes-RollerBlock", {20, 0, 0});
    Initialize(roller, block);
    Step();
    return *roller.Find<EchoesRollerBlock>();
  };
  EchoesRollerBlock& roller = enter();
  const auto shove = roller.ShoveAsync({23, 0, 0}, 0.5);
  Step(0.2);
  EXPECT_TRUE(roller.IsShoved());
  Step(0.5);
  EXPECT_TRUE(shove.Done() && !roller.IsShoved() && !roller.IsLanded());
  roller.Pin();
  const Vec3 pinned = roller.Tf().Position();
  EXPECT_NEAR(pinned.X, 23, 0.1);
  roller.Object().DestroyNow();

  EchoesRollerBlock& later = enter();
  EXPECT_TRUE(later.IsLanded());
  EXPECT_NEAR(Distance(later.Tf().Position(), pinned), 0, 0.01);
}

TEST_F(EchoesTraps, AVentPoisonsTheLivingAndSparesTheDead) {
  SceneObject& vent = Spawn("Echoes-BreathVent", {});
  Initialize(vent, PlaceBlock());
  const auto skeleton = Spawn("Enemy-Skeleton", {1, 0, 0}).Find<Health>();
  Health& hero = *Hero().Health();
  const auto isExcluded = [&] { return vent.Find<EchoesBreath>()->ExcludesRevive({0, 0.5f, 1}); };
  EXPECT_TRUE(isExcluded());
  Step(4.3);
  const int before = hero.Value(), bones = skeleton->Value();
  Step(1.2);
  EXPECT_TRUE(vent.Find<EchoesBreath>()->IsUp());
  EXPECT_LT(hero.Value(), before);
  EXPECT_EQ(skeleton->Value(), bones);
}

TEST_F(EchoesTraps, TheLoadOfABoomTrailsAndSwingsOnWhenItIsBraked) {
  SceneObject& crane = Spawn("Echoes-TurningBoom", {40, 0, 0});
  auto& boom = *crane.Find<EchoesTurningBoom>();
  auto& sway = *crane.Find<EchoesBoomSway>();
  Step(1);
  EXPECT_NEAR(sway.SwingDegrees().X, -5, 0.2);
  EXPECT_NEAR(sway.SwingDegrees().Y, 2.5, 0.2);

  const auto brake = crane.FindBelow<EchoesRopePost>();
  brake->Pull();
  float farthest = -5;
  for (int i = 0; i < 20; ++i) {
    Step(0.1);
    farthest = std::max(farthest, sway.SwingDegrees().X);
  }
  EXPECT_TRUE(boom.IsBraked() && boom.Speed() == 0);
  EXPECT_GT(farthest, 0);
  Step(6);
  EXPECT_EQ(boom.Speed(), 1);
  EXPECT_FALSE(brake->Armed());
  Step(2);
  EXPECT_TRUE(brake->Armed());
}
}  // namespace
