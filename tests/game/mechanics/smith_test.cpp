// The smith's hammers: sparks hit enemies beside the victim, walls serve as anvils, and a tired hero strikes harder.
#include "game/combat/health/stamina.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Compares blows struck under different conditions, with a wall or without, rested or tired, and
// expects fixed ratios between them. The bonus is read from the modified damage or from lost
// health, so the plain blow has to be measured first. Enemies get 2000 health to survive repeated
// blows, and walls are boxes built for the case.
class SmithHammers : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position, std::string_view address = "Enemy-Satyr") {
    AI& enemy = Statue(address, position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  // Names the left hammer as the source and the hero as its owner, so the hammer's power applies
  // without a swing or its animation.
  static int StrikeWithLeft(AI& enemy, int damage) {
    SceneObject& hammer = Hero().Equipment().LeftArm().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&hammer, &Hero().Object()}, {DamageType::Strike})->ModifiedDamage;
  }
};

TEST_F(SmithHammers, SparksReachOnlyWhoStandsBesideTheStruck) {
  Wear("Item-ElderHammer");
  // The second stands 1.7 from the struck one and the third 5 away, which is out of the sparks'
  // reach.
  AI &struck = Sturdy({0, 0, 1.5f}), &beside = Sturdy({0, 0, 3.2f}), &away = Sturdy({0, 0, 6.5f});
  struck.Health()->SetValue(1);
  Swing(LightAttack);
  EXPECT_FALSE(struck.Health()->IsAlive());
  const int damage = RightHand().HeldWeaponData()->BaseDamage().front().Value;
  EXPECT_NEAR(Lost(beside), 0.3f * float(damage), 2) << "also from who dies of the blow";
  EXPECT_EQ(Lost(away), 0);
}

TEST_F(SmithHammers, AWallBehindAnEnemyIsAnAnvil) {
  Wear("Item-ElderHammer");
  Wear("Item-YoungerHammer");
  struct Case {
    const char* What;
    float WallAt, WallHeight;
    bool Slams;
  };
  // Filled by the case in the open, which must therefore stay first in the list: the wall case
  // multiplies it by 1.4.
  int plain = 0;
  for (const auto& [what, wallAt, wallHeight, slams] :
       {Case{"in the open", 30, 3, false}, Case{"before a wall", 4.4f, 3, true},
        Case{"before a step", 4.4f, 0.5f, false}}) {
    SCOPED_TRACE(what);
    Hero().Tf().SetPosition({});
    // The box is 1 deep and centred 0.5 behind WallAt, so its near face lies exactly there. Half
    // the height puts its foot on the ground.
    SceneObject& wall = Box({0, wallHeight / 2, wallAt + 0.5f}, {6, wallHeight, 1});
    AI& enemy = Sturdy({0, 0, 1.6f});
    const int lost = Strike(enemy, 50);
    if (!slams) plain = lost;
    EXPECT_EQ(lost, slams ? RoundToInt(1.4f * float(plain)) : plain);
    Swing(LightAttack);
    EXPECT_EQ(enemy.Tf().Position().Z > 3.4f, slams);
    EXPECT_EQ(enemy.IsKnockedDown() || enemy.IsReeling(), slams);
    enemy.Object().Destroy();
    wall.Destroy();
    Step(0.5);
  }
}

TEST_F(SmithHammers, TheYoungerBrotherLikesATiredHero) {
  Wear("Item-YoungerHammer");
  AI& enemy = Sturdy({0, 0, 5});
  Stamina& stamina = Hero().Stamina();
  auto struck = [&](float share) {
    stamina.SetValue(RoundToInt(share * float(stamina.MaxValue())));
    // Gives the power a frame to notice the new stamina.
    Step();
    return StrikeWithLeft(enemy, 50);
  };
  const int fresh = struck(1);
  EXPECT_EQ(struck(0.5f), fresh);
  // The bonus begins somewhere between half and a fifth of the stamina.
  EXPECT_EQ(struck(0.2f), RoundToInt(1.4f * float(fresh)));
  EXPECT_EQ(Lit(), 1);
  Hero().Exhaustion().Exhaust();
  Step();
  ASSERT_TRUE(Hero().Exhaustion().IsExhausted());
  // Exhaustion replaces the tired bonus: 3 times the fresh blow, not 3 times 1.4.
  EXPECT_EQ(StrikeWithLeft(enemy, 50), 3 * fresh);
}

TEST_F(SmithHammers, AnExhaustedHeroFellsWhoHidesBehindAShield) {
  Wear("Item-YoungerHammer");
  AI& enemy = Sturdy({0, 0, 1.6f});
  enemy.Equipment()->LeftArm().Equip(Load<WeaponData>("Item-WickerShield"));
  // Played directly, so the test needn't wait for the enemy to raise its shield.
  enemy.Animator()->Play("Armed-Shield-Block", 1);
  Step(0.5);
  Hero().Exhaustion().Exhaust();
  Tap(LightAttack);
  EXPECT_TRUE(StepUntil([&] { return enemy.IsKnockedDown(); }, 2));
}
}  // namespace
