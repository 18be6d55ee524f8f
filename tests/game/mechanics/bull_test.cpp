// The kit of the bull: the hero gains stamina when he knocks an enemy down, and health when he kills one that lies.
// Walls hurt the enemies that he kicks into them, and ordinary hits don't stop a heavy swing of the axe.
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
using Tag = AnimationTags::Tag;

// Checks each gift of the bull by measuring a deed with and without it: stamina for a knockdown,
// health for killing one who lies, a longer kick that hurts at walls, and a heavy swing that hits
// don't interrupt. Sturdy enemies outlive the blows, and where a pool is measured it starts well
// below its maximum, so that the gain isn't cut off.
class BullKit : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position) {
    AI& enemy = Statue("Enemy-Satyr", position);
    enemy.Health()->SetMaxValue(2000);
    enemy.Health()->Restore();
    return enemy;
  }
  // The object given is the one who gets credit for the throw, so a test can have the hero or
  // another enemy do it. The damage is a single point, as the tags do the work. A failed assertion
  // leaves just this helper, not the test.
  static void KnockDown(AI& enemy, SceneObject& by) {
    Hit(enemy, 1, by, {DamageType::Strike, AnimationTags{.Tags = Tag::HeavyAttack | Tag::LaunchBack}});
    ASSERT_TRUE(StepUntil([&] { return enemy.IsKnockedDown(); }, 0.5));
  }
  static bool IsImmune() { return Hero().HitReactionImmunity.IsActive(); }
};

TEST_F(BullKit, WhoeverHeThrowsDownGivesBreathAndWhoeverDiesThereHeals) {
  for (const char* piece : {"Item-BullHelmet", "Item-BullCuirass", "Item-BullGreaves"}) Wear(piece);
  HealthBase &health = *Hero().Health(), &stamina = Hero().Stamina();
  health.SetMaxValue(1000);
  stamina.SetMaxValue(1000);
  // Sets the pool to 100, does the deed and returns what was added. The maximum of 1000 leaves
  // room for 900.
  auto gained = [](HealthBase& pool, auto deed) {
    HeroSave().Progress.Player.Level.Experience = ExperienceLevel::HeroCurve.First;  // a new level would heal the hero
    pool.SetValue(100);
    deed();
    return pool.Value() - 100;
  };
  AI &lying = Sturdy({0, 0, 3}), &thrownByAnother = Sturdy({3, 0, 3}), &standing = Sturdy({-3, 0, 3});
  // Regeneration comes in whole points, so it may differ by one.
  const int regenerated = gained(stamina, [&] { KnockDown(thrownByAnother, standing.Object()); }) - 1;
  // The throw by another enemy showed how much stamina comes back by itself meanwhile. The hero's
  // own throw must add a tenth of the maximum to that, here 100.
  EXPECT_GE(gained(stamina, [&] { KnockDown(lying, Hero().Object()); }), regenerated + stamina.MaxValue() / 10);
  EXPECT_EQ(gained(health, [&] { Hit(standing, 5000, Hero().Object()); }), 0);
  // Three hundredths of 1000 are 30. The standing enemy, killed by the same blow, gave nothing.
  EXPECT_EQ(gained(health, [&] { Hit(lying, 5000, Hero().Object()); }), RoundToInt(0.03f * float(health.MaxValue())));

  Hero().Equipment().Head().Equip(nullptr);
  Step(0.2);
  EXPECT_EQ(gained(health, [&] { Hit(thrownByAnother, 5000, Hero().Object()); }), 0) << "it takes the whole set";
}

TEST_F(BullKit, AKickDrivesAnEnemyOnUntilAWallStopsHim) {
  struct Case {
    const char* What;
    bool HasGreaves;
    float WallAt;
    bool IsRooted, Slams;
  };
  constexpr float FarAway = 30;
  float plainWay = 0;
  // The ordinary kick has to come first: it measures plainWay for the later cases, and the greaves
  // stay on once they are worn.
  for (const auto& [what, hasGreaves, wallAt, isRooted, slams] :
       {Case{"an ordinary kick", false, FarAway, false, false},
        {"in the open", true, FarAway, false, false},
        {"before a wall", true, 2.9f, false, true},
        {"rooted before a wall", true, 2.9f, true, false}}) {
    SCOPED_TRACE(what);
    if (hasGreaves) Wear("Item-BullGreaves");
    Wear("Item-Xiphos");
    Hero().Tf().SetPosition({});
    // The box is 1 deep, so the half added to its middle puts its near face exactly at wallAt. At
    // 2.9 the enemy, who starts at 1.6, has less than 1.3 to go.
    SceneObject& wall = Box({0, 1.5f, wallAt + 0.5f}, {6, 3, 1});
    AI& enemy = Sturdy({0, 0, 1.6f});
    if (isRooted) enemy.RootHold().Activate("test");
    std::vector<int> blows;
    // Records the damage before modifiers. The kick comes first, and a second entry can only be
    // the wall.
    enemy.Health()->DamageTaken.Add(
        &enemy, [&](const DamageTakenEventArgs& hit) { blows.push_back(hit.ValidationArgs->OriginalDamage); });
    Hero().Attacker().Kick();
    Step(1.6);
    const int weapon = RightHand().HeldWeaponData()->BaseDamage().front().Value;
    // With a weapon of 40 base damage the wall would strike with 60 + 6 = 66, before the hero's
    // stats are applied.
    const float force = 60 + 0.15f * float(weapon);
    ASSERT_EQ(blows.size(), slams ? 2u : 1u);
    if (slams) {
      EXPECT_EQ(blows[1], RoundToInt(Hero().Stats().CalculatePhysicalDamage(force, {.Target = enemy.Health().Get()})));
    }
    const float way = enemy.Tf().Position().Z - 1.6f;
    if (!hasGreaves) plainWay = way;
    // In the open the greaves carry the enemy one unit further than the plain kick did.
    if (hasGreaves && wallAt == FarAway) { EXPECT_NEAR(way - plainWay, 1, 0.1); }
    enemy.Object().Destroy();
    wall.Destroy();
    Step(0.5);
  }
}

TEST_F(BullKit, NothingStopsAHeavySwingOfTheAxe) {
  Wear("Item-BullAxe");
  AI& enemy = Sturdy({0, 0, 9});
  bool hasStruck = false;
  Hero().Attacker().HitEventPlayed.Add(&enemy, [&](Weapon&) { hasStruck = true; });
  Tap(LightAttack);
  EXPECT_FALSE(IsImmune());
  ASSERT_TRUE(StepUntil([] { return Playing().starts_with("Movement"); }, 3));

  // The light swing may have set the flag already, which would end the wait below too early.
  hasStruck = false;
  Tap(HeavyAttack);
  ASSERT_TRUE(IsImmune());
  EXPECT_EQ(Lit(), 1);
  const std::string swing(Playing());
  Hero().Health()->TakeDamage(3, {&enemy.Object(), &enemy.Object()}, {DamageType::Strike});
  Step(0.1);
  EXPECT_EQ(Playing(), swing);
  ASSERT_TRUE(StepUntil([&] { return hasStruck; }, 2));
  // The immunity outlasts the strike a little: it still holds 0.1 s later and is over after 0.3 s.
  Step(0.1);
  EXPECT_TRUE(IsImmune());
  Step(0.2);
  EXPECT_FALSE(IsImmune());
  EXPECT_EQ(Lit(), 0);
  ASSERT_TRUE(StepUntil([] { return Playing().starts_with("Movement"); }, 3));

  Tap(HeavyAttack);
  ASSERT_TRUE(IsImmune());
  // IgnoreLocked pushes the swing out before it strikes. The immunity must end with the animation,
  // since no hit event will come to end it.
  Hero().Animator()->Play({.Animation = "Armed-GetHit-F1", .LockLayer = true, .IgnoreLocked = true});
  Step(0.1);
  EXPECT_FALSE(IsImmune()) << "there is no swing any more";
  ASSERT_TRUE(StepUntil([] { return Playing().starts_with("Movement"); }, 3));
  Tap(HeavyAttack);
  // Taking the axe away in the middle of a swing must also end the immunity by the next step.
  RightHand().Equip(nullptr);
  Step();
  EXPECT_FALSE(IsImmune());
}
}  // namespace
