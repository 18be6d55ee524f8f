#include "engine/render/skinned_renderer.hpp"
#include "game/enemies/framework/execution_target.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/rendering/reveal_glow_feature.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class ExecutionTest : public EnemyTest {
 protected:
  static PlayerExecution& Execution() { return *Hero().Find<PlayerExecution>(); }
  static bool IsVictim(const AI& enemy) { return bool(Execution().VictimOf(enemy.Health(), 3)); }
};

TEST_F(ExecutionTest, OnlyAnOrdinaryFoeWhoCanMoveIsAVictim) {
  struct Crowned : Component, IBoss {};
  const std::pair<const char*, void (*)(AI&)> spared[] = {
      {"far",
       [](AI& satyr) {
         satyr.Teleport({0, 0, 3.2f});
       }},
      {"summoned", [](AI& satyr) { satyr.IsSummoned = true; }},
      {"ally", [](AI& satyr) { satyr.SetFaction(Faction::Humans); }},
      {"boss", [](AI& satyr) { satyr.Object().Add<Crowned>(); }},
      {"unmarked", [](AI& satyr) { satyr.Find<ExecutionTarget>()->Destroy(); }},
      {"stone", [](AI& satyr) { satyr.Implementation(IPetrifiable{}).TryStart(0, 99, 5); }},
  };
  for (const auto& [why, change] : spared) {
    AI& satyr = Statue("Enemy-Satyr", {0, 0, 2});
    ASSERT_TRUE(IsVictim(satyr));
    change(satyr);
    Step();
    EXPECT_FALSE(IsVictim(satyr)) << why;
    satyr.Object().DestroyNow();
  }
}

TEST_F(ExecutionTest, TheHeroIsFreeBeforeHisVictimAndAlsoIfThatVanishes) {
  AI &survivor = Statue("Enemy-Satyr", {0, 0, 2}), &next = Statue("Enemy-Satyr", {2, 0, 0});
  survivor.Health()->SetImmortal(true);
  const Task<> pair = Execution().PlayPair(survivor, {.AttackerState = "Hero-Punch", .Uninterruptible = true});
  EXPECT_FALSE(IsVictim(next));
  Finish(pair);
  EXPECT_FALSE(IsVictim(survivor));
  ASSERT_TRUE(IsVictim(next));

  Execution().Execute(next, nullptr, 0).Detach();
  Step(0.2);
  EXPECT_TRUE(Hero().Invulnerability.IsActive());
  next.Object().Destroy();
  EXPECT_TRUE(StepUntil([] { return !Hero().Invulnerability.IsActive() && !Execution().IsExecuting(); }, 3));
  EXPECT_TRUE(StepUntil([&] { return !Execution().IsPaired(survivor); }, 3));
}

TEST_F(ExecutionTest, WhoWasStabbedStillTakesHisTimeToRiseAfterAJourney) {
  Statue("Enemy-Skeleton", {0, 0, 1}).InitiateRiposte(Hero()).Detach();
  ASSERT_TRUE(StepUntil([] { return Playing() == "core_main_riposte_getup_01"; }, 5));
  ASSERT_TRUE(StepUntil([] { return Playing() == "Movement-Unarmed"; }, 3));
  DebugTeleportPoint::StandUp().Detach();
  Step(0.4);
  EXPECT_EQ(Playing(), "StartPointBehavior_2");
}

TEST_F(ExecutionTest, HeGlowsAsLongAsAnybodyAsks) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 2});
  const SceneObject &backstab = Create("backstab"), &riposte = Create("riposte");
  auto glows = [&] {
    return (satyr.FindBelow<SkinnedRenderer>()->RenderingLayers & RevealGlowFeature::AllGlowLayers) != 0;
  };
  Execution().Glow(backstab, &satyr);
  Execution().Glow(riposte, &satyr);
  Execution().Glow(backstab, nullptr);
  EXPECT_TRUE(glows());
  Execution().Glow(riposte, nullptr);
  EXPECT_FALSE(glows());
}
}  // namespace
