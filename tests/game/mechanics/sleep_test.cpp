// The swords of Sleep and Death: which deaths Sleep holds back, when a torch goes out, and whom Death strikes.
#include "game/combat/damage/hit_tags.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Sets both swords off with blows dealt straight to health and with real swings, then reads the
// outcome from health, cooldown and the objects left in the scene. Most rules here are about time,
// so the lengths of the steps bracket a moment: a check just before it and one just after. Sturdy
// enemies outlive a torch's burst, so the whole loss can be measured.
class SleepAndDeath : public PowerTest {
 protected:
  static AI& Sturdy(AI& enemy) {
    enemy.Health()->SetMaxValue(1000);
    enemy.Health()->Restore();
    return enemy;
  }
};

TEST_F(SleepAndDeath, SleepHoldsOneBlowThatWouldKill) {
  Wear("Item-SleepSword");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  HealthBase& health = *Hero().Health();
  auto strike = [&](int damage) { health.TakeDamage(damage, {&enemy.Object(), &enemy.Object()}, {DamageType::Dark}); };
  // Leaves him 5 health, so the power must stay ready for the blow that follows.
  strike(health.Value() - 5);
  EXPECT_FALSE(Power()->IsCoolingDown()) << "it didn't kill";
  strike(500);
  EXPECT_EQ(health.Value(), 1);
  strike(500);
  EXPECT_EQ(health.Value(), 1) << "nothing hurts him now";
  // Outlasts the protection but not the cooldown, so the same blow now kills.
  Step(2.1);
  strike(500);
  EXPECT_EQ(health.Value(), 0) << "it rests";
}

TEST_F(SleepAndDeath, SomeDeathsCantBeHeld) {
  const struct {
    std::string_view What;
    Tags Kind;
  } cases[] = {{"it burns him", {TickDamageType::Dot}},
               {"he falls", {FallDamageTag{}}},
               {"it is meant to kill", {LethalHitTag{}}}};
  for (const auto& [what, kind] : cases) {
    SCOPED_TRACE(what);
    // The last case has killed the hero, so a new one is needed, and the sword must be put on him
    // again.
    SpawnHero();
    Wear("Item-SleepSword");
    AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
    // The first test shows that a plain Dark blow is held, so the death must come from the added
    // tag.
    Tags tags{DamageType::Dark};
    tags.AddAll(kind);
    Hero().Health()->TakeDamage(5000, {&enemy.Object(), &enemy.Object()}, tags);
    EXPECT_FALSE(Hero().Health()->IsAlive());
  }
}

TEST_F(SleepAndDeath, ATorchGoesOutWhenTheHeroLeavesHimAlone) {
  Wear("Item-DeathSword");
  AI& enemy = Sturdy(Statue("Enemy-Satyr", {0, 0, 1.5f}));
  // Counts just what is lost within the window, which keeps the swing's own damage out.
  auto lostIn = [&](double seconds) {
    const int before = Lost(enemy);
    Step(seconds);
    return Lost(enemy) - before;
  };
  Swing(LightAttack);
  Step(2);
  // Two seconds after the swing this hit starts the wait again: nothing happens 3.8 s later, and
  // the burst has come by 4.2 s.
  Hit(enemy, 5, Hero().Object(), {DamageType::Strike});
  EXPECT_EQ(lostIn(3.8), 0) << "any hit of his keeps it burning";
  EXPECT_EQ(lostIn(0.4), 200);
  Swing(LightAttack);
  EXPECT_EQ(lostIn(5), 0) << "he is safe from it for a while";
  Step(7);
  Swing(LightAttack);
  EXPECT_EQ(lostIn(4.2), 200);

  // Lets the safe time pass, so that the zero below is owed to the empty hand.
  Step(12);
  Swing(LightAttack);
  Hero().Equipment().LeftArm().Equip(nullptr);
  EXPECT_EQ(lostIn(5), 0) << "the torch has gone";
}

TEST_F(SleepAndDeath, ATorchTakesLessOfTheMighty) {
  Wear("Item-DeathSword");
  for (const auto& [kind, damage] : {std::pair{"Enemy-Limos", 80}, std::pair{"Enemy-Minotaur", 40}}) {
    SCOPED_TRACE(kind);
    AI& enemy = Sturdy(Statue(kind, Position() + Vec3(0, 0, 1.8f)));
    Swing(LightAttack);
    // Noted before the burst, so that 80 or 40 is the torch's share alone, against 200 from a
    // satyr.
    const int struck = Lost(enemy);
    EXPECT_GT(struck, 0);
    Step(4.4);
    EXPECT_EQ(Lost(enemy) - struck, damage);
    enemy.Object().Destroy();
  }
}

TEST_F(SleepAndDeath, DeathStrikesTwiceJustBeforeAnEnemyDoes) {
  Wear("Item-SleepSword");
  Wear("Item-DeathSword");
  // The brute really fights back, and its blows must not end the test early.
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  AI& enemy = Sturdy(Enemy("Enemy-SatyrBrute", {0, 0, 1.8f}));
  enemy.TargetFinder()->ForceTarget(&Hero().Object());
  Swing(HeavyAttack);
  std::vector<std::pair<int, float>> strikes;
  enemy.Health()->DamageTaken.Add(&enemy, [&](const DamageTakenEventArgs& hit) {
    // Pairs the damage with the seconds left until the enemy's own blow. Without a coming blow it
    // is -1, which fails the check for more than 0.1.
    strikes.emplace_back(int(hit.Damage), PlayerParry::TryGetTimeToHit(enemy).value_or(-1));
  });
  ASSERT_TRUE(StepUntil([&] { return !strikes.empty(); }, 6));
  EXPECT_EQ(strikes[0].first, 200);
  EXPECT_GT(strikes[0].second, 0.1f);
  EXPECT_LT(strikes[0].second, 0.3f);
  Step(8);
  EXPECT_LE(strikes.size(), 2u);
}

TEST_F(SleepAndDeath, PutAwayTheyLeaveNothingBehind) {
  // Looks among the scene's roots, where an effect could outlive the weapon that made it.
  auto shown = [](std::string_view name) {
    const auto& roots = Scenes::Active().Roots();
    return std::ranges::count_if(roots, [&](const auto& object) { return object->Name == name; });
  };
  Wear("Item-SleepSword");
  Wear("Item-DeathSword");
  AI& enemy = Sturdy(Statue("Enemy-Satyr", {0, 0, 1.5f}));
  Swing(LightAttack);
  Swing(LightAttack);
  Swing(HeavyAttack);
  Hero().Health()->TakeDamage(5000, {&enemy.Object(), &enemy.Object()}, {DamageType::Dark});
  EXPECT_TRUE(Hero().Invulnerability.IsActive());
  EXPECT_EQ(shown("torch flame"), 1);
  EXPECT_EQ(shown("death wisp"), 1);

  Hero().Equipment().LeftArm().Equip(nullptr);
  RightHand().Equip(nullptr);
  Step(0.1);
  EXPECT_FALSE(Hero().Invulnerability.IsActive());
  EXPECT_EQ(shown("torch flame"), 0);
  Step(3.1);
  EXPECT_EQ(shown("death wisp"), 0) << "it has faded";
}
}  // namespace
