// The powers of the vanquisher's panoply.
#include "game/combat/health/stamina.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Registers the powers directly with the hero's mechanics, so no armour is needed and its own
// values can't blur the numbers. Kill makes real kills, Dealt reads the multiplier on damage, and
// Taken sends a made-up hit through the validation event to see what would be left of it, without
// hurting the hero.
class Vanquisher : public PowerTest {
 protected:
  static void Complete(std::string_view power) { Mechanics().Register(*Load<UniqueMechanic>(power)); }
  static void Kill(int enemies = 1) {
    for (int i = 0; i < enemies; ++i) Hit(Statue("Enemy-Satyr", {0, 0, 3}), 9999, Hero().Object());
  }
  static float Dealt() { return Hero().Stats().DamageDealtScaler.Multiplier(); }
  static int Taken(int damage) {
    DamageValidationEventArgs hit;
    hit.ModifiedDamage = damage;
    Hero().Stats().DamageTakenValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
};

TEST_F(Vanquisher, ConquestsGrowWithKillsAndFallOneByOne) {
  Complete("Vanquisher-Conquest");
  EXPECT_EQ(Lit(), 0);
  Kill(3);
  // Each conquest adds 0.06, so three give 1.18. Damage taken is still unchanged at this point.
  EXPECT_NEAR(Dealt(), 1.18f, 1e-4f);
  EXPECT_EQ(Taken(25), 25);
  Kill(3);
  // Six kills, but the count stops at five: 1 + 5 * 0.06 = 1.3. With all five the hero also takes
  // a fifth less, 20 of 25.
  EXPECT_EQ(Lit(), 5);
  EXPECT_NEAR(Dealt(), 1.3f, 1e-4f);
  EXPECT_EQ(Taken(25), 20);

  Step(5.8);
  EXPECT_EQ(Lit(), 5);
  // The first falls between 5.8 and 6.2 seconds after the last kill, the others a second apart, so
  // the looks come at 6.2, 7.2 and 8.2.
  for (const int left : {4, 3, 2}) {
    Step(left == 4 ? 0.4 : 1);
    EXPECT_EQ(Lit(), left);
  }
  Kill();
  EXPECT_EQ(Lit(), 3);
  Step(5.5);
  EXPECT_EQ(Lit(), 3) << "they are kept for as long again";
  Hero().Health()->Kill();
  EXPECT_EQ(Lit(), 0);
  EXPECT_EQ(Dealt(), 1);
}

TEST_F(Vanquisher, EachCarrierOfTirelessGivesBreathBack) {
  Stamina& stamina = Hero().Stamina();
  auto gained = [&] {
    // Nearly empties the pool, so that the gain isn't cut off at the maximum.
    stamina.SetValue(1);
    Hero().Attacker().EnemyKilled.Raise({nullptr, {}});  // a real kill may raise the hero's level and so fill the pool
    return stamina.Value() - 1;
  };
  Complete("Vanquisher-Tireless");
  const int once = gained();
  EXPECT_EQ(once, RoundToInt(0.1f * float(stamina.MaxValue())));
  Complete("Vanquisher-Tireless");
  // Each registration gives its own rounded tenth. With a maximum of 104 that is 10 and 10, so 20,
  // not the 21 of a rounded fifth.
  EXPECT_EQ(gained(), 2 * once);
  Mechanics().Unregister(*Load<UniqueMechanic>("Vanquisher-Tireless"));
  EXPECT_EQ(gained(), once);
}

TEST_F(Vanquisher, HeavyBlowsCutThroughHalfOfAResistance) {
  struct Stubborn : UniqueMechanic {
    void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
      modifications.Add<DamageTypeResistModification>(Modification::Plain(0.4f)).Type = DamageType::Slash;
    }
  };
  const auto resistance = Assets::Create<Stubborn>("resistance");
  const auto helmet = Load<ArmourData>("Item-BronzeHelmet");
  // The "0" in the text stands for the first object in the list behind it, the resistance made
  // above.
  Configure(*helmet, R"({"uniqueMechanics": ["0"]})", {resistance.Get()});
  AI& enemy = Statue("Enemy-Soldier", {0, 0, 3});
  enemy.Equipment()->Head().Equip(helmet);
  Step(0.3);
  Complete("Vanquisher-GordianKnot");

  auto share = [&](WeaponData::AttackType attack) {
    DamageValidationEventArgs hit;
    hit.Owner = &Hero().Object();
    hit.CustomData = {DamageType::Slash, attack};
    hit.ModifiedDamage = 100;
    return enemy.ModResistedDamage(hit, DamageType::Slash);
  };
  // A resistance of 0.4 leaves 60 of 100. A heavy blow halves it to 0.2 and leaves 80.
  EXPECT_EQ(share(WeaponData::AttackType::Light), 60);
  EXPECT_EQ(share(WeaponData::AttackType::Heavy), 80);
  // The helmet is a loaded asset, so the resistance made for this test is taken out of it again.
  Configure(*helmet, R"({"uniqueMechanics": []})");
}
}  // namespace
