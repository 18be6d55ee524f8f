// Enemies of a run have the strength of their level. Those that fall through the floor, or stand where nobody can walk,
// are removed.
#include "engine/navigation/nav_agent.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/enemies/dungeon_enemy_guard.hpp"
#include "game/dungeons/run/enemies/dungeon_water_rules.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/enemies/framework/equipment/spawned_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
using DungeonEnemies = DungeonHeroTest;

TEST_F(DungeonEnemies, HaveTheStrengthOfTheirLevel) {
  const auto bite = Assets::Create<WeaponData>("bite");
  Configure(*bite, R"({"baseDamage": [{"type": "Pierce", "value": 30}, {"type": "Fire", "value": 99}]})");
  const auto preset = Assets::Create<EquipmentPreset>("preset");
  preset->RightArm_Items.Items = {{bite, 1}};
  preset->HealthScale = preset->ExperienceScale = Curve({{1, 1}, {4, 4}});

  const auto spawn = [&](AI& enemy, int level, bool fixedHealth) -> AI& {
    auto& spawner = Create("spawner").Add<AsyncObjectSpawner>();
    spawner.Overrides.Set({.Name = "dungeon-level-scaling"});
    spawner.Overrides.Set({.Name = "preset", .Object = preset.Get()});
    if (level > 0) spawner.Overrides.Set({.Name = "level", .Int = level});
    if (fixedHealth) spawner.Overrides.Set({.Name = "fixed-health"});
    DungeonHooks::RaiseEnemySpawned(spawner, enemy.Object());
    return enemy;
  };
  const auto plain = [] -> AI& {  // an enemy without RandomEquipment, which would scale its health itself
    SceneObject& spider = Spawn("Enemy-Spider", {0, 0, 9});
    spider.Find<RandomEquipment>()->Destroy();
    Step();
    spider.Find<Health>()->SetMaxValue(50);
    spider.Find<Health>()->Restore();
    return *spider.Find<AI>();
  };
  EXPECT_EQ(spawn(plain(), 0, false).Health()->Value(), 50);
  EXPECT_EQ(spawn(plain(), 4, false).Health()->Value(), 200);
  const AI& fixed = spawn(plain(), 4, true);
  EXPECT_EQ(fixed.Health()->Value(), 50);
  EXPECT_EQ(fixed.ExpScale.Multiplier(), 4);

  AI& spider = *Spawn("Enemy-Spider", {0, 0, 9}).Find<AI>();
  auto& damages = spider.FindBelow<MeleeAttacker>()->Damages;
  damages = {{DamageType::Pierce, 10}, {DamageType::Fire, 5}};
  spawn(spider, 4, false);
  EXPECT_EQ(damages[0].Value, 30);
  EXPECT_EQ(damages[1].Value, 15) << "in its old share";
}

TEST_F(DungeonEnemies, AreRemovedWhereNobodyGetsTo) {
  PlaceRoom("Crypt-Nave", {0, 0, 100});
  StartRun();
  ASSERT_GT(DungeonRunEvents::Layout().LowestY, -3);
  SpawnHero({36, 0, 0});  // near enough for the stranded enemy to be awake
  Box({49, -0.5f, 0}, {6, 1, 6}).SetLayer(Layers::Index("skip-navmesh"));
  AI &here = *Spawn("Enemy-Zombie", {0, 0, 6}).Find<AI>(), &stranded = *Spawn("Enemy-Zombie", {49, 0, 0}).Find<AI>(),
     &fallen = *Spawn("Enemy-Zombie", {30, -20, 0}).Find<AI>(),
     &thrown = *Spawn("Enemy-Zombie", {26, -20, 0}).Find<AI>();
  DungeonWaterRules::AddSkipKillTrigger(thrown.Object());
  Step(1.5);
  EXPECT_FALSE(fallen.Health()->IsAlive());
  EXPECT_TRUE(thrown.Health()->IsAlive()) << "it is its room that has thrown it down";
  EXPECT_TRUE(stranded.Health()->IsAlive());
  Step(5);
  EXPECT_FALSE(stranded.Health()->IsAlive());
  EXPECT_TRUE(here.Health()->IsAlive());
  EXPECT_EQ(DungeonEnemyGuard::Removed, 2);
}

TEST_F(DungeonEnemies, KeepOutOfDeepWater) {
  SceneObject& zombie = Spawn("Enemy-Zombie", {0, 0, 6});
  DungeonHooks::RaiseEnemySpawned(Create("spawner").Add<AsyncObjectSpawner>(), zombie);
  EXPECT_EQ(zombie.Find<AI>()->Mover()->Areas, DungeonNavAreas::Ground());
  EXPECT_NE(DungeonNavAreas::Ground(), NavAreas::All);
  auto& spared = DungeonWaterRules::AddSkipKillTrigger(zombie);
  EXPECT_EQ(&DungeonWaterRules::AddSkipKillTrigger(zombie), &spared);
  EXPECT_EQ(&spared.Object(), &zombie.Find<AI>()->Health()->Object());
}
}  // namespace
