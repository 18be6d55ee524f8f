// The lion hunters' pair: the lion, the tower, and the pounce.
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class LionHunt : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position) {
    AI& enemy = Statue("Enemy-Satyr", position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  static int LostToShotFrom(Vec3 archer) {
    SceneObject& arrow = Scenes::Active().Create("arrow", nullptr, false);
    arrow.Tf().SetPosition(archer);
    arrow.Add<Projectile>().Velocity = Position() - archer;
    Hero().Health()->Restore();
    Hero().Health()->TakeDamage(20, {&arrow, &arrow}, {DamageType::Fire, HitInfo{}});
    Step();
    return Hero().Health()->MaxValue() - Hero().Health()->Value();
  }
};

TEST_F(LionHunt, TheLionTramplesAllInItsWayUpToAWall) {
  Wear("Item-LionAxe");
  AI& struck = Sturdy({0, 0, 1.6f});
  AI& near = Sturdy({0.8f, 0, 3.6f});
  AI& beside = Sturdy({3, 0, 3.6f});
  AI& hidden = Sturdy({0, 0, 7.4f});
  Box({0, 1, 5.4f}, {3, 2, 0.2f});
  Swing(LightAttack);
  EXPECT_EQ(Lost(near), 0);
  const int before = Lost(struck);
  Swing(HeavyAttack);
  Step(0.5);
  const int trampled = Lost(near);
  EXPECT_GT(trampled, 0);
  EXPECT_EQ(Lost(struck) - before, 2 * trampled) << "the blow, and the lion";
  EXPECT_EQ(Lost(beside), 0);
  EXPECT_EQ(Lost(hidden), 0);
}

TEST_F(LionHunt, NoShotFromTheFrontGetsPastAGuardWithBothWeapons) {
  Wear("Item-LionKopis");
  Hero().Equipment().LeftArm().Equip(Give("Item-LionAxe"));
  Step(0.3);
  const int usual = LostToShotFrom({0, 0, 6});
  EXPECT_GT(usual, 0) << "his guard is down";
  Hold(Block);
  ASSERT_TRUE(StepUntil([] { return Hero().Blocker().IsBlocking(); }, 2)) << "once he has reeled";
  EXPECT_EQ(LostToShotFrom({0, 0, 6}), 0);
  EXPECT_EQ(LostToShotFrom({5, 0, 1}), 0);
  EXPECT_EQ(LostToShotFrom({0, 0, -6}), usual);
  Hero().Equipment().LeftArm().Equip(nullptr);
  ASSERT_TRUE(StepUntil([] { return Hero().Blocker().IsBlocking(); }, 2));
  EXPECT_EQ(LostToShotFrom({0, 0, 6}), usual) << "one weapon alone is no tower";
}

TEST_F(LionHunt, TheKopisPouncesOnThoseWhoFightSomebodyElse) {
  Wear("Item-LionKopis");
  AI& enemy = Sturdy({0, 0, 3});
  SceneObject& other = Ally({6, 0, 3}).Object();
  struct Case {
    Ref<SceneObject> Target;
    int Damage;
  };
  for (const auto& [target, damage] : {Case{nullptr, 100}, Case{&Hero().Object(), 100}, Case{&other, 200}}) {
    enemy.TargetFinder()->SetTarget(target);
    Step();
    EXPECT_EQ(Strike(enemy, 100), damage);
  }

  // The enemy's own target is the hero, but it is redirected to something else.
  enemy.TargetFinder()->SetTarget(&Hero().Object());
  for (const auto& [target, damage] : {Case{&other, 200}, Case{&Scenes::Active().Create("place"), 100}}) {
    enemy.TargetFinder()->Redirect("test", target);
    Step();
    EXPECT_EQ(Strike(enemy, 100), damage);
  }
}
}  // namespace
