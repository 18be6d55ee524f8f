// The hooks through which powers change the hero: each does what its name says, for as long as the power is there.
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// A power with every trait that the stats look for.
struct Gifted : PairWeaponMechanic,
                IRawDamageIncrease,
                IAddedDamage,
                IDamageImmunity,
                ISelfThorns,
                IShieldThorns,
                IHeroStatInfo {
  // The tracker holds what lasts only while the weapon is worn: twice the weapon damage, half the
  // stamina price and half the damage taken. DamageTakenScale must name the same factor that the
  // handler applies, because the stats explain the one and the fight uses the other.
  struct Tracker : PairWeaponTrackerOf<Gifted>, IDamageTakenScale {
    void Begin() override {
      Enter(Player().Stats().WeaponDamageDealtScaler, 2);
      Enter(Player().Stats().WeaponStaminaPriceScaler(StaminaAction::Attack), 0.5f);
      Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this,
                                                 [](DamageValidationEventArgs& hit) { hit.ModifiedDamage /= 2; });
    }
    float DamageTakenScale(const ::Player&) const override { return 0.5f; }
    const UniqueMechanic& Mechanic() const override { return Data(); }
  };
  float CurrentDamageIncreasePercent(const Player&) const override { return 0.1f; }
  // Adds 6 only when fire is asked about, so the sums with dark damage below stay free of it.
  float AddedDamage(const Player&, DamageType asked) const override { return DamageType::Fire.Is(asked) ? 6 : 0; }
  bool IsImmune(const Player&, DamageType type) const override { return type == DamageType::Fire; }
  float SelfThorns() const override { return 0.1f; }
  float BlockedShare(const WeaponData&) const override { return 0.2f; }
  std::optional<Info> TryGetHeroStatInfo(HeroStat stat, const Player&) const override {
    return stat == HeroStat::Health ? std::optional(Info{5, {}}) : std::nullopt;
  }
  std::vector<Name> LocalizationKeys() const override { return {}; }
  PairWeaponTracker& AddTracker(SceneObject& owner) const override { return owner.Add<Tracker>(); }
};

// Gives Configure a described field to fill, so that a test can write an attack set as JSON.
struct OtherMoves : UniqueMechanic {
  WeaponAttackSet Moves;
  void Describe(Fields& f) override { f("moves", Moves); }
};

class HooksOfPowers : public PowerTest {
 protected:
  static PlayerStats& Stats() { return Hero().Stats(); }
  // Empty when all sources match, and otherwise the whole report, so that a failed comparison with
  // "" prints what differs.
  static std::string Check() {
    const std::string report = Stats().CheckHeroStatSources();
    return report.starts_with("hero stat sources: all match\n") ? "" : report;
  }
};

TEST_F(HooksOfPowers, TheStatsCountAndExplainThem) {
  Wear("Item-Xiphos");
  Wear("Item-WickerShield");
  // Measured before the power is there, as the base that it should halve.
  const float price = Stats().HeroStatValue(HeroStat::AttackStaminaCost);
  RightHand().Equip(nullptr);
  const auto gifted = Wield<Gifted>();
  EXPECT_EQ(Check(), "");
  EXPECT_NEAR(Stats().HeroStatValue(HeroStat::AttackStaminaCost), price / 2, 0.5);

  const WeaponData &sword = *Load<WeaponData>("Item-Xiphos"), &other = *Load<WeaponData>("Item-SatyrBlade");
  auto damage = [&](const Health* target, const WeaponData& weapon) {
    return Stats().CalculateDamage(DamageType::Dark, 100, {target, &weapon});
  };
  Health &one = Dummy({0, 0, 5}), &two = Dummy({3, 0, 5});
  // The raise of 0.1 makes 110 of 100 with either weapon, and the tracker's scaler doubles that to
  // 220 for the wielded one alone.
  EXPECT_EQ(std::pair(damage(&one, sword), damage(&one, other)), std::pair(220.f, 110.f));
  // With true the factor holds only for the power's own weapon: 220 * 3 = 660, while the other
  // stays at 110. With false, further down, it holds for the other too: 110 * 3 = 330.
  Stats().TargetDamageDealtScaler.Set(gifted, &one, 3, true);
  EXPECT_EQ(std::pair(damage(&one, sword), damage(&one, other)), std::pair(660.f, 110.f));
  EXPECT_EQ(damage(&two, sword), 220);
  Stats().TargetDamageDealtScaler.Set(gifted, &one, 3, false);
  EXPECT_EQ(damage(&one, other), 330);
  // The factor was entered by hand and not by the tracker, so it has to be taken out by hand
  // before the sources are compared again.
  Stats().TargetDamageDealtScaler.Remove(gifted);
  EXPECT_EQ(Check(), "");

  RightHand().Equip(nullptr);
  // Asked before any step, so the scalers must go at the moment the weapon does.
  EXPECT_EQ(damage(&one, sword), 100);
  Step();
  EXPECT_EQ(Check(), "");
}

TEST_F(HooksOfPowers, TheyAnswerHitsOnHim) {
  // Serves only as the key under which the handlers are added.
  Entity power;
  auto lost = [] {
    // Full life before each hit makes the result the loss of that hit alone, while the handlers
    // pile up from one call to the next.
    Hero().Health()->Restore();
    Hero().Health()->TakeDamage(20, nullptr, {DamageType::Dark});
    return Hero().Health()->MaxValue() - Hero().Health()->Value();
  };
  EXPECT_EQ(lost(), 20);
  Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, &power,
                                    [](DamageValidationEventArgs& hit) { hit.ModifiedDamage *= 2; });
  EXPECT_EQ(lost(), 40);
  Stats().DamageNegations.Add(&power, [](DamageValidationEventArgs& hit) { hit.ModifiedDamage = 0; });
  // The doubling is still in place, but 0 comes out whichever of the two runs first.
  EXPECT_EQ(lost(), 0);
}

TEST_F(HooksOfPowers, TheyHoldHisGuardWhenHeIsSpent) {
  Entity power;
  AI& foe = Statue("Enemy-Satyr", {0, 0, 2});
  Wear("Item-WickerShield");
  int blocked = 0;
  PlayerBlocker& blocker = Hero().Blocker();
  blocker.HitBlocked.Add(&power, [&](const DamageValidationEventArgs&) { ++blocked; });
  // Answers yes for any block with a shield, which keeps his guard up at zero stamina.
  blocker.ZeroStaminaGuards.Add(&power, [](const ZeroStaminaBlock& block) { return bool(block.Shield); });
  Hold(Block);
  Step(0.3);
  // Leaves exactly 1, so the first blocked blow spends the rest.
  Hero().Stamina().TakeDamage(Hero().Stamina().Value() - 1);
  // Both hits land before the step, as when one blow carries two types of damage, and should count
  // as one block.
  auto strike = [&] {
    Hero().Health()->TakeDamage(20, {&foe.Object(), &foe.Object()}, {DamageType::Dark});
    Hero().Health()->TakeDamage(20, {&foe.Object(), &foe.Object()}, {DamageType::Fire});
    Step(0.1);
  };
  strike();
  EXPECT_EQ(std::pair(blocked, Hero().Stamina().Value()), std::pair(1, 0)) << "two hits of one blow";
  EXPECT_NE(Playing(), CharacterBase::ShieldGuardBreakState.Text());
  // The pause makes the next strike a blow of its own. It meets a guard that begins with no
  // stamina to speak of, and must still be blocked.
  Step(0.5);
  strike();
  EXPECT_EQ(blocked, 2);
  EXPECT_NE(Playing(), CharacterBase::ShieldGuardBreakState.Text());
}

TEST_F(HooksOfPowers, TheyGiveAWeaponOtherMoves) {
  Entity power;
  Wear("Item-Xiphos");
  Health& dummy = Dummy({0, 0, 1.5f});
  // A value that no target can have, so a handler that was never called can't pass.
  int beforeDamage = -1;
  // Notes the target's life when the blade lands. Finding the full maximum there proves that the
  // call comes before the damage.
  Hero().Attacker().BladeLanding.Add(&power, [&](MeleeWeapon&, Health& target) { beforeDamage = target.Value(); });
  const auto sword = Load<WeaponData>("Item-Xiphos");
  const Name other = Load<WeaponData>("Item-SatyrBlade")->RightHandAttackAnimations().back();
  const auto moves = Assets::Create<OtherMoves>("moves");
  // The doubled braces are how fmt writes single ones; only the innermost pair takes the name.
  Configure(*moves, fmt::format(R"({{"moves": {{"light": [{{"animationName": "{}"}}]}}}})", other.Text()));
  // The override is keyed by the weapon's data, so the sword keeps its item and only its light
  // attack plays the other animation.
  Hero().Attacker().AttackSetOverrides[sword] = moves->Moves;
  Tap(LightAttack);
  EXPECT_EQ(Playing(), other.Text());
  Step(1);
  EXPECT_EQ(beforeDamage, dummy.MaxValue());
  EXPECT_LT(dummy.Value(), dummy.MaxValue());
}
}  // namespace
