// The order of the pipeline, on the real hero: most cases would have another result if two of its steps were swapped.
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
enum Has : unsigned {
  Rage = 1,        // the attacker deals half as much again
  Guard = 2,       // a raised shield takes off 80%
  Barrier = 4,     // an energy shield of 30
  Helmet = 8,      // 20 armour against half of the hit
  Charm = 16,      // on the helmet: resists a quarter
  Hide = 32,       // resists half by nature
  Marked = 64,     // takes 30% of the raw hit on top
  Thorns = 128,    // sends back a fifth
  Reprieve = 256,  // a lethal guard, which leaves the hero one point
  Piercing = 512,  // the attacker gets past half of all armour and resists
};

struct Case {
  const char* Name;
  unsigned With;
  int Damage;
  int Lost;  // of the hero's 100 points
  int SentBack = 0;
  // A function rather than the tags themselves, so that they are made when the test runs and not
  // while the static table is built.
  Tags (*More)() = [] { return Tags(); };
};
// The test names are made from this output, so a Name has to be unique and may hold only letters,
// digits and underscores.
void PrintTo(const Case& given, std::ostream* out) { *out << given.Name; }

// Armour takes off its 20 points, but at most half of what reaches it. RageBeforeGuard: 100
// becomes 150, the guard leaves 30, the helmet takes 15 of them, 15 are lost. BarrierBeforeArmour:
// 50 - 30 = 20, of which the helmet takes 10. Resists multiply: ArmourBeforeResists gives 80 *
// 0.75 * 0.5 = 30. Bypasses halves them all: 90 * 0.875 * 0.75 = 59. MarkCountsTheRawHit: 80
// halved is 40, plus 30% of 100. ThornsCountWhatMeetsTheArmour: 80 - 30 = 50, a fifth of which
// goes back.
const Case Cases[] = {
    {"Bare", 0, 40, 40},
    {"Guard", Guard, 40, 8},
    {"UnblockablePassesTheGuard", Guard, 40, 40, 0, [] { return Tags{UnblockableTag{}}; }},
    {"RageBeforeGuard", Rage | Guard | Helmet, 100, 15},
    {"GuardBeforeBarrier", Guard | Barrier, 200, 10},
    {"BarrierBeforeArmour", Barrier | Helmet, 50, 10},
    {"Armour", Helmet, 100, 80},
    {"ArmourCountsAFifthAgainstFatalBlows", Helmet, 100, 96, 0, [] { return Tags{FatalAttackTag{}}; }},
    {"ArmourBeforeResists", Helmet | Charm | Hide, 100, 30},
    {"Bypasses", Helmet | Charm | Hide | Piercing, 100, 59},
    {"MarkCountsTheRawHit", Helmet | Hide | Marked, 100, 70},
    {"ThornsCountWhatMeetsTheArmour", Barrier | Helmet | Thorns, 80, 30, 10},
    {"ThornsNeverAnswerThorns", Thorns, 50, 50, 0, [] { return Tags{ThornsTag{}}; }},
    {"ThornsNeverAnswerTicks", Thorns, 50, 50, 0, [] { return Tags{TickDamageType::Dot}; }},
    {"LethalGuardSeesWhatIsLeft", Hide | Reprieve, 150, 75},
    {"LethalGuard", Hide | Reprieve, 300, 99},
    {"FixedDamageOverrulesAll", Helmet | Hide, 100, 7, 0, [] { return Tags{FixedDamageTag{7}}; }},
    {"LethalHitPassesTheLethalGuard", Helmet | Reprieve, 1, 100, 0, [] { return Tags{LethalHitTag{}}; }},
    {"Death", Helmet | Thorns, 150, 100, 30},
};

struct SlashCharm : UniqueMechanic {
  void CollectModifications(Ref<IInventoryItem>, ModificationList& all) const override {
    // The hits are tagged Slash, which a resist against Physical covers as well.
    all.Add<DamageTypeResistModification>(Modification::Percent(0.25f)).Type = DamageType::Physical;
  }
};

class DamagePipeline : public HeroTest, public testing::WithParamInterface<Case> {
 protected:
  // The gear's data must be changed before it is put on, and the half second afterwards gives the
  // shield time to be raised. The handlers need no time and are added at the end.
  void Prepare(CharacterBase& foe, unsigned with) {
    Player& hero = Hero();
    const auto charm = Assets::Create<SlashCharm>("charm");
    if (with & Helmet) {
      ArmourData& helmet = *Load<ArmourData>("Item-BronzeHelmet");
      Configure(helmet, R"({"baseArmour": [{"type": "Physical", "value": 20}], "armourEfficiency": 0.5})");
      if (with & Charm) Configure(helmet, R"({"uniqueMechanics": ["charm"]})", {{"charm", charm.Get()}});
      Wear("Item-BronzeHelmet");
    }
    if (with & Guard) {
      Configure(*Load<WeaponData>("Item-WickerShield"),
                R"({"blockingDamageReduction": 0.8, "blockingStaminaPrice": 1})");
      Wear("Item-WickerShield");
      Hold(Block);
    }
    if (with & Thorns) {
      auto thorns = std::make_shared<ThornsModification>();
      thorns->Modification = Modification::Plain(0.2f);
      hero.Stats().SetRunModifications({{thorns, {}}});
    }
    Step(0.5);

    if (with & Barrier) {
      hero.EnergyShield().SetMaxValue(30);
      hero.EnergyShield().SetValue(30);
    }
    if (with & Hide)
      hero.Object().FindOrAdd<BaseArmour>().Resist()[DamageType::Physical].Set(BaseArmour::InherentKey, 0.5f);
    if (with & Marked) hero.DamageScaleAdders[DamageType::Slash].Set("mark", 0.3f);
    if (with & Reprieve)
      hero.LethalGuards.Add([](DamageValidationEventArgs& hit) {
        // Lets the hit take all points but one. At 100 points the limit is 99, so a hit that hide
        // has already cut from 150 to 75 goes through unchanged, and one cut from 300 to 150
        // becomes 99.
        hit.ModifiedDamage = std::min(hit.ModifiedDamage, hit.Sender->Value() - 1);
      });
    if (with & Rage)
      foe.OutgoingDamageValidation.Add(HandlerPlace::Multiply, &foe, [](DamageValidationEventArgs& hit) {
        hit.ModifiedDamage += hit.ModifiedDamage / 2;
      });
    // Either function returns the share that is passed over: of 20 armour 10 are left, and a
    // resist of 0.5 counts as 0.25.
    if (with & Piercing)
      foe.ArmourBypass["test"] = foe.ResistBypass["test"] = [](const DamageValidationEventArgs&) { return 0.5f; };
  }
};
}  // namespace

TEST_P(DamagePipeline, RunsInItsOrder) {
  const Case& given = GetParam();
  CharacterBase& foe = CombatTest::Man({0, 0, 1.5f});
  foe.Tf().SetRotation(Quat::Euler(0, 180, 0));
  Prepare(foe, given.With);
  Health& health = *Hero().Health();
  // Set after Prepare, so that nothing the gear does to the hero's health can shift the start of
  // the count.
  health.SetMaxValue(100);
  health.SetValue(100);
  int deaths = 0;
  const auto watch = health.Death.Subscribe(&foe, [&](const DamageTakenEventArgs&) { ++deaths; });

  Tags tags{DamageType::Slash, HeadShotTag{}};  // on the head, so that the part that is hit isn't random
  tags.AddAll(given.More());
  health.TakeDamage(given.Damage, CombatTest::By(foe), tags);
  EXPECT_EQ(100 - health.Value(), given.Lost);
  EXPECT_EQ(100 - foe.Health()->Value(), given.SentBack);
  // Also fails if one blow reports the death twice.
  EXPECT_EQ(deaths, given.Lost == 100);
}
// With an empty prefix the tests are simply called DamagePipeline.RunsInItsOrder/Bare and so on.
INSTANTIATE_TEST_SUITE_P(, DamagePipeline, testing::ValuesIn(Cases), testing::PrintToStringParamName());

using HerosArmour = HeroTest;
TEST_F(HerosArmour, WearsWhereItIsHitAndIsEstimatedByItsWeakestPiece) {
  Configure(*Load<ArmourData>("Item-LinenCuirass"),
            R"({"baseArmour": [{"type": "Slash", "value": 40}], "armourEfficiency": 0.5})");
  const auto cuirass = Wear("Item-LinenCuirass");
  Health& health = *Hero().Health();
  std::map<int, int> counts;
  // Only opens a hit, without dealing it. The estimate reckons with the least protected part, so
  // the cuirass doesn't lower the 60, and asking must not wear it down.
  const auto probe = health.BeginTakeDamage(60, nullptr);
  probe->CustomData.Add(DamageType::Slash);
  EXPECT_EQ(Hero().EstimateDamageTaken(*probe), 60);
  EXPECT_EQ(cuirass->Durability()->Value(), 1);

  for (int i = 0; i < 100; ++i) {
    // Restored before each hit, as two hits of 60 would kill. A hit on the cuirass costs 60 - 25 =
    // 35, and one elsewhere the full 60.
    health.Restore();
    ++counts[health.TakeDamage(60, nullptr, {DamageType::Slash})->ModifiedDamage];
  }
  EXPECT_NEAR(counts[35], 40, 12);  // two hits in five meet the body, where (40 / 4 + 40) / 2 is absorbed
  EXPECT_EQ(counts[35] + counts[60], 100);
  EXPECT_LT(cuirass->Durability()->Value(), 1);
}

using UndeadArmour = CombatTest;
TEST_F(UndeadArmour, IsNoHelpAgainstASickle) {
  struct Sickle : UniqueMechanic, ISickleMechanic {};
  const auto sickle = Assets::Create<Sickle>("sickle");
  Configure(*Load<WeaponData>("Item-Xiphos"),
            R"({"uniqueMechanics": ["sickle"], "baseDamage": [{"type": "Slash", "value": 40}]})",
            {{"sickle", sickle.Get()}});
  auto& blade = Arm<MeleeWeapon>(Man(), "Item-Xiphos");
  for (bool undead : {false, true}) {
    CharacterBase& victim = Man({3, 0, 0});
    // The doubled braces are literal ones for fmt, and the bool prints as the true or false that
    // JSON expects.
    Configure(victim, fmt::format(R"({{"isUndeadCreature": {}}})", undead));
    victim.Object().Add<BaseArmour>().DamageScale()[DamageType::Any].Set("bones", 0.5f);
    // The victim's scale halves the 40 to 20, but the sickle disregards it if he is undead. The
    // estimate has to agree with the blow dealt next, which leaves 60 or 80 of 100 points.
    EXPECT_EQ(blade.EstimateDamageTo(&victim, WeaponData::AttackType::Light), undead ? 40 : 20);
    blade.DealPhysicalDamage(*victim.Health());
    EXPECT_EQ(victim.Health()->Value(), undead ? 60 : 80);
  }
}
