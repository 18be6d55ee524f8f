// The scorpion kit, piece by piece and whole.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Wears the scorpion pieces alone or together and strikes with explicit damage, so that stings,
// poison and growing thrusts can be reckoned exactly. Hits on the hero fill the shell's counter or
// mark the enemy through the raised shield, and Thrust then hits with the spear in his right hand.
// Enemies get 5000 health to outlive this. Most waits lie just before or just after a time limit
// of a power.
class Scorpion : public PowerTest {
 protected:
  static void WearShell() {
    for (const char* piece : {"Helmet", "Cuirass", "Greaves", "Gauntlets"}) Wear(std::string("Item-Scorpion") + piece);
  }
  static void WearArms() {
    Wear("Item-ScorpionSpear");
    Wear("Item-ScorpionShield");
  }
  static AI& Tough(Vec3 position) {
    AI& enemy = Statue("Enemy-SatyrBrute", position);
    enemy.Health()->SetMaxValue(5000);
    enemy.Health()->Restore();
    return enemy;
  }
  // Names the held spear as the damager, so its powers apply without a swing, and returns the
  // damage after all scaling. The right hand must hold a weapon.
  static int Thrust(AI& enemy, int damage = 100, Tags tags = {DamageType::Pierce}) {
    SceneObject& spear = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&spear, &Hero().Object()}, std::move(tags))->ModifiedDamage;
  }
  // The same object is both damager and owner, so the power sees who struck.
  static void StrikeHero(SceneObject& by, int damage = 1, Tags tags = {DamageType::Fire}) {
    Hero().Health()->TakeDamage(damage, {&by, &by}, std::move(tags));
  }
  static int Poisoned(AI& enemy) { return enemy.Implementation(IPoisonable{}).IsActive(); }
};

TEST_F(Scorpion, AFifthHitLetsTheStingsOut) {
  WearShell();
  WearArms();
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  AI &near = Tough({0, 0, 2}), &far = Tough({0, 0, 4.5f});
  SceneObject& archer = Create("archer");  // has no collider, so the spears don't find it
  Step(0.5);
  ASSERT_EQ(Lit(), 0);

  StrikeHero(archer);
  StrikeHero(archer);
  EXPECT_EQ(Lit(), 1) << "both are one blow";
  Step(0.3);
  // Neither a tick, nor thorns, nor damage without a source counts as a hit.
  StrikeHero(archer, 1, {DamageType::Fire, TickDamageType::Dot});
  StrikeHero(archer, 1, {DamageType::Pierce, ThornsTag{}});
  Hero().Health()->TakeDamage(1);
  EXPECT_EQ(Lit(), 1);
  for (int hit = 2; hit <= 5; ++hit) {
    StrikeHero(archer);
    EXPECT_EQ(Lit(), hit);
    // No step follows the fifth hit, so the times below run from it.
    if (hit < 5) Step(0.3);
  }
  const int nearBefore = Lost(near), farBefore = Lost(far);
  // The stings travel outwards: nothing after 0.45 seconds, the near enemy by 0.6 and the far one
  // by 0.9.
  Step(0.45);
  EXPECT_EQ(Lost(near), nearBefore);
  Step(0.15);
  EXPECT_EQ(Lit(), 0);
  EXPECT_GE(Lost(near) - nearBefore, 200);
  EXPECT_LT(Lost(near) - nearBefore, 400) << "the stings under the other reach him too, but strike him once";
  EXPECT_EQ(Lost(far), farBefore);
  Step(0.3);
  EXPECT_GE(Lost(far) - farBefore, 200);
  EXPECT_TRUE(Poisoned(far));
}

TEST_F(Scorpion, WhoeverStrikesTheShieldIsStung) {
  WearArms();
  AI &enemy = Tough({0, 0, 2}), &other = Tough({1, 0, 2});
  Hold(Block);
  Step(0.3);
  StrikeHero(enemy.Object(), 100);
  EXPECT_EQ(Lost(enemy), 80) << "70% of what the shield has blocked, and 10% for both arms together";
  EXPECT_FALSE(Poisoned(enemy));
  // This one hasn't struck the shield and bears no mark, so the spear doesn't poison him.
  Thrust(other);
  EXPECT_FALSE(Poisoned(other));
  Thrust(enemy, 0);
  EXPECT_FALSE(Poisoned(enemy)) << "a thrust that does nothing keeps the mark";
  // The thrust comes 7 seconds after the first block but only 4 after the second. A mark is gone
  // after 5.1, so it must have been renewed.
  Step(3);
  StrikeHero(enemy.Object(), 10);
  Step(4);
  Thrust(enemy);
  EXPECT_TRUE(Poisoned(enemy)) << "the second block began the time again";

  StrikeHero(other.Object(), 10);
  Step(5.1);
  Thrust(other);
  EXPECT_FALSE(Poisoned(other)) << "he waited too long";
  StrikeHero(other.Object(), 10);
  Hero().Equipment().LeftArm().Equip(nullptr);
  Thrust(other);
  EXPECT_FALSE(Poisoned(other)) << "the marks go with the shield";
}

TEST_F(Scorpion, TheSpearGoesDeeperWithEachThrust) {
  Wear("Item-ScorpionSpear");
  AI& enemy = Tough({0, 0, 2});
  const int first = Thrust(enemy);
  EXPECT_EQ(Thrust(enemy) - first, 10);
  EXPECT_EQ(Thrust(enemy) - first, 20);
  EXPECT_EQ(Thrust(enemy, 100, {DamageType::Fire}), Thrust(enemy, 100, {DamageType::Fire})) << "only thrusts count";
  // These are the fourth to twelfth thrusts. The thirteenth would add 120 if the growth went on,
  // but it stops at 100, ten steps of 10.
  for (int more = 0; more < 9; ++more) Thrust(enemy);
  EXPECT_EQ(Thrust(enemy) - first, 100);
  Step(5.1);
  EXPECT_TRUE(enemy.DamageScaleAdders.IsEmpty());
  EXPECT_EQ(Thrust(enemy), first);
}

TEST_F(Scorpion, NoPoisonGetsPastTheShield) {
  Wear("Item-ScorpionShield");
  AI& enemy = Tough({0, 0, 2});
  auto poison = [&] {
    ADot& status = Hero().Implementation(IPoisonable{});
    // Stopped first, so that each call is a fresh attempt and not a second dose. The enemy is
    // named as the source, as he would be for a poisoned blow.
    status.Stop();
    status.SetDamager(Make<DamagerWrapper>(&enemy.Object(), &enemy.Object()).Get());
    return status.TryStart(0, 100, 5);
  };
  EXPECT_TRUE(poison());
  Hold(Block);
  Step(0.3);
  EXPECT_FALSE(poison());
  StrikeHero(enemy.Object(), 10);
  // The guard is no longer wanted, yet the block of this moment still keeps the poison out. A
  // little later it gets in.
  Hero().Blocker().WantsToBlock = false;
  EXPECT_FALSE(poison()) << "it comes with the blow that he has just blocked";
  Release(Block);
  Step(0.2);
  EXPECT_TRUE(poison());

  PlayerEquipment& equipment = Hero().Equipment();
  // Taken before the blade replaces it in the left hand.
  const auto shield = equipment.LeftArm().Item();
  equipment.LeftArm().Equip(Give("Item-Xiphos"));
  equipment.RightArm().Equip(shield);
  Step(0.3);
  Hold(Block);
  Step(0.3);
  ASSERT_TRUE(Hero().Blocker().IsBlocking());
  EXPECT_FALSE(poison()) << "nor if it is in his right hand, and a blade beside it";
}

TEST_F(Scorpion, ThePiecesGiveBackByTheirArmour) {
  auto thorns = [] { return Hero().Stats().CalculateModified<ThornsModification>(0); };
  const auto cuirass = Wear("Item-ScorpionCuirass");
  // The average is 11.5, so the cuirass gives 0.02 + 0.0002 * 11.5 = 0.0223.
  const float average = (12 + 13 + 10 + 11) / 4.f;
  EXPECT_NEAR(thorns(), 0.02f + 0.0002f * average, 1e-5);
  EXPECT_NEAR(PlayerStats::SelfThorns(&Hero().Equipment().Body()), 0.1f, 1e-5);
  *cuirass->Durability() = 0.2f;
  // At a durability of 0.2 the armour counts for 0.7 of itself. The fixed 0.02 stays, which makes
  // about 0.0216.
  Step(0.1);
  EXPECT_NEAR(thorns(), 0.02f + 0.0002f * average * 0.7f, 1e-5);

  const float before = thorns(), resist = Hero().CalculateModResist(DamageType::Poison);
  WearShell();
  // The whole set gives more than 0.5 on top of the fixed 0.02 of each of the three added pieces.
  EXPECT_GT(thorns() - before, 0.5f + 3 * 0.02f);
  EXPECT_NEAR(Hero().CalculateModResist(DamageType::Poison) - resist, 0.5f, 1e-5);
}
}  // namespace
