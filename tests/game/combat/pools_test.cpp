/*
 * Puts health, stamina and shield pools through damage, healing, death and time, and checks both
 * the values and the order of the events they raise. A blow first passes the pool's validation
 * handlers and constraints, which may change or cancel it, then changes the value and is reported.
 * Tests at the end cover the tree of damage types and the arithmetic of finisher stages, which
 * need no pool.
 */
#include "engine/particles/particle_system.hpp"
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/feedback/health_feedback.hpp"
#include "game/combat/health/damage_constraints.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/input/target_health_bar.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
using Pools = CombatTest;
using Id = DamageValidationId;

// Notes value changes, hits and deaths in one string, so a test can see that the value changes
// before the hit is told and that death comes last.
struct Diary : Entity {
  std::string Text;
  explicit Diary(HealthBase& pool) : Entity(&pool) {
    pool.ValueChanged.Add(
        this, [this](const HpChangedEventArgs& c) { Text += fmt::format("{}>{} ", c.OldValue, c.NewValue); });
    pool.DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) { Text += fmt::format("hit {} ", hit.Damage); });
    pool.Death.Add(this, [this](const DamageTakenEventArgs&) { Text += "death "; });
  }
  std::string Take() { return std::exchange(Text, {}); }
};
}  // namespace

TEST_F(Pools, DieOnceALife) {
  Health& pool = Pool(10);
  Diary diary(pool);
  pool.TakeDamage(3);
  pool.TakeDamage(20);
  // The second hit is told with its full 20, though only 7 points were left to take.
  EXPECT_EQ(diary.Take(), "10>7 hit 3 7>0 hit 20 death ");
  EXPECT_FALSE(pool.TakeDamage(1));
  pool.Kill();
  EXPECT_EQ(diary.Take(), "");

  pool.CanDeadReceiveDamage = true;
  pool.TakeDamage(1);
  EXPECT_EQ(diary.Take(), "0>0 hit 1 ");
  // The largest int must not overflow when added to the value: the pool stops at 10. Healing also
  // revives, so the kill after it brings a second death.
  pool.Heal(std::numeric_limits<int>::max());
  pool.Heal(std::numeric_limits<int>::max());
  pool.Kill();
  EXPECT_EQ(diary.Take(), "0>10 10>10 10>0 hit 0 death ");
}

TEST_F(Pools, TheInvulnerableAndTheImmortalAreHitButLive) {
  Health& pool = Pool(8);
  Diary diary(pool);
  pool.SetInvulnerable(true);
  pool.TakeDamage(5);
  EXPECT_EQ(diary.Take(), "hit 5 ");
  pool.SetInvulnerable(false);
  pool.SetImmortal(true);
  pool.Kill();
  pool.TakeDamage(5);
  // An immortal pool stops at 1, even for Kill, whose hit is then told as 1.
  EXPECT_EQ(diary.Take(), "8>1 hit 1 1>1 hit 5 ");
}

TEST_F(Pools, ScaledAndLockedMaximumsHoldUntilARestore) {
  Health& pool = Pool(7);
  pool.MaxValueScaler.Set("blessing", 1.5f);
  EXPECT_EQ(pool.MaxValue(), 10);
  // Far more is locked than the scaled maximum of 10 holds, yet the value ends at 1 and not below.
  // Restore drops both changes, else it would give 10 or 1 instead of 7.
  pool.LockedMaxValueAdd.Set("curse", 50);
  pool.Heal(1);
  EXPECT_EQ(pool.Value(), 1);
  pool.Restore();
  EXPECT_EQ(pool.Value(), 7);
}

TEST_F(Pools, HandlersRunByTheirPlacesWhateverTheyDo) {
  Health& pool = Pool(100);
  auto owner = std::make_unique<Entity>();
  pool.DamageValidation.Add(Id::LethalGuard, owner.get(),
                            [](DamageValidationEventArgs& hit) { hit.ModifiedDamage *= 2; });
  pool.DamageValidation.Add(Id::Parry, &pool, [&](DamageValidationEventArgs& hit) {
    hit.ModifiedDamage += 1;
    pool.DamageValidation.Remove(Id::Parry);
    throw std::runtime_error("slipped");
  });
  EXPECT_THROW(pool.DamageValidation.Add(Id::Parry, [](DamageValidationEventArgs&) {}), std::invalid_argument);
  // Parry runs first though it was added last: (4 + 1) * 2 = 10, where the order of adding would
  // give 9. Its change outlives both its own removal and the exception, which ends up among the
  // logged errors.
  EXPECT_EQ(pool.TakeDamage(4)->ModifiedDamage, 10);
  EXPECT_EQ(TakeErrors().size(), 1u);

  owner = nullptr;  // removes its handler, so another one can be added
  pool.DamageValidation.Add(Id::LethalGuard, [](DamageValidationEventArgs& hit) { hit.ModifiedDamage = -4; });
  pool.TakeDamage(30);
  // Negative damage heals: 90 + 4 = 94.
  EXPECT_EQ(pool.Value(), 94);
}

TEST_F(Pools, RegenerateAfterTheirDelayButNotOutOfDeath) {
  Stamina& stamina = Pool<Stamina>(10);
  Health& health = Pool(10);
  stamina.SetRegenPerSecond(2.5f);
  health.SetRegenPerSecond(5);
  health.SetRegenerateDelay(0);
  stamina.TakeDamage(10);
  health.Kill();
  Step(1.4);
  // The wait begins anew here, so 2.8 seconds after the hit nothing has come back; the 5 found
  // later are two seconds' worth at 2.5.
  stamina.DelayRegeneration();
  Step(1.4);
  EXPECT_EQ(stamina.Value(), 0);
  Step(2.2);
  EXPECT_EQ(stamina.Value(), 5);
  EXPECT_EQ(health.Value(), 0);
}

TEST_F(Pools, SpawnersSetSizeBarAndLifetime) {
  Health& pool = Pool(10);
  SpawnOverrides overrides;
  overrides.Set({.Name = "health", .Int = 200});
  overrides.Set({.Name = "health-scale", .Float = 1.5f});
  overrides.Set({.Name = "kill-timer", .Float = 3});
  overrides.Set({.Name = "_showHpBarOnDamage"});
  pool.Initialize(overrides);
  EXPECT_EQ(pool.Value(), 300);

  // Two hits share one bar, which shows 150 left of 200 * 1.5 = 300.
  pool.TakeDamage(75);
  pool.TakeDamage(75);
  Step(1);
  const auto bars = Scenes::FindAll<TargetHealthBar>();
  ASSERT_EQ(bars.size(), 1u);
  EXPECT_FLOAT_EQ(bars[0]->Value(), 0.5f);
  Step(1.9);
  EXPECT_TRUE(pool.IsAlive() && !bars[0]);
  Step(0.2);
  EXPECT_FALSE(pool.IsAlive());
}

TEST_F(Pools, OverflowStandsBeforeTheShieldAndThatBeforeTheHealth) {
  Health& health = Pool(100);
  auto& shield = AddPool<EnergyShield>(health.Object(), 30);
  auto& overflow = AddPool<EnergyShieldOverflow>(health.Object(), 15);
  auto values = [&] { return std::array{health.Value(), shield.Value(), overflow.Value()}; };
  health.TakeDamage(40);
  // The overflow gives its 15 and the shield 25, yet the health also loses 10: together more than
  // the 40 of the blow.
  EXPECT_EQ(values(), (std::array{90, 5, 0}));

  shield.SetValue(22);
  overflow.SetExtraHealPercentage(0.5f);
  health.Heal(30);
  // The health takes 10 of the 30. Half of the other 20 is kept: 8 fill the shield and 2 go to the
  // overflow.
  EXPECT_EQ(values(), (std::array{100, 30, 2}));
  overflow.Restore();
  health.TakeDamage(10, nullptr, {DamageType::Dark});
  EXPECT_EQ(values(), (std::array{100, 10, 0}));
}

TEST_F(Pools, ConstraintsAlsoHoldAgainstFixedDamage) {
  CharacterBase& idol = Man({}, 10);
  Health& guardian = Pool(5);
  idol.Object().SetActive(false);
  const NamedEntities named{{"own", idol.Health().Get()}, {"guardian", &guardian}};
  Configure(idol.Object().Add<OtherHealthShield>(), R"({"health": "own", "otherHealths": ["guardian"]})", named);
  Configure(idol.Object().Add<PercentageMaxDamageConstraint>(), R"({"health": "own", "minHitsToDestroy": 4})", named);
  idol.Object().SetActive(true);

  const Tags shared{FixedDamageTag{7}};
  EXPECT_EQ(idol.Health()->TakeDamage(9, nullptr, shared)->ModifiedDamage, 0);
  guardian.Kill();
  guardian.Restore();
  // The guardian's death lifts the shield, and restoring him doesn't bring it back. Then a hit may
  // take at most 10 / 4, rounded down to 2; the fixed 7 are capped for this hit without changing
  // the shared tag.
  EXPECT_EQ(idol.Health()->TakeDamage(9, nullptr, shared)->ModifiedDamage, 2);
  EXPECT_EQ(shared.Get<FixedDamageTag>()->Damage, 7);
}

TEST_F(Pools, OnlyTheFirstArrowsOfAVolleyDoHarm) {
  Health& health = Pool(1000);
  health.Object().SetActive(false);
  Configure(health.Object().Add<MaxArrowsDamageConstraint>(), R"({"health": "own"})", {{"own", &health}});
  health.Object().SetActive(true);
  std::vector<Projectile*> arrows;
  for (int i = 0; i < 7; ++i) arrows.push_back(&Create("arrow").Add<Projectile>());
  auto harm = [&](int arrow) { return health.TakeDamage(5, arrows[size_t(arrow)])->ModifiedDamage; };
  Step(2);
  EXPECT_EQ(harm(0), 5);  // begins the second in which arrows are counted, and isn't counted itself
  for (int arrow : {1, 2, 3, 4}) EXPECT_EQ(harm(arrow), 5) << arrow;
  EXPECT_EQ(harm(5), 0);
  EXPECT_EQ(harm(5), 0);
  EXPECT_EQ(harm(2), 5);                               // an arrow that was let in may hit again
  EXPECT_EQ(health.TakeDamage(5)->ModifiedDamage, 5);  // only projectiles are limited
  Step(1.1);
  EXPECT_EQ(harm(6), 5);
}

TEST_F(Pools, ThePropThatDiesGoesButItsParticlesPlayOut) {
  SceneObject& prop = Create("brazier");
  const Ref<Health> health = &AddPool(prop, 5);
  const Ref<ParticleSystem> fire = &Scenes::Active().Create("fire", &prop.Tf()).Add<ParticleSystem>();
  fire->Main.StartLifetime = {0.5f, 1.5f};
  prop.SetActive(false);
  Configure(prop.Add<HealthFx>(), R"({"health": "it", "destroyOnDeath": true})", {{"it", health.Get()}});
  Configure(prop.Add<HealthParticles>(), R"({"health": "it", "particles": ["fire"]})", {{"it", health.Get()}});
  prop.SetActive(true);
  health->TakeDamage(5);
  Step(1.4);
  // The prop is gone, but its child lives on until 1.5 seconds, the longest life of a particle,
  // have passed.
  EXPECT_FALSE(health);
  EXPECT_TRUE(fire);
  Step(0.2);
  EXPECT_FALSE(fire);
}

TEST(DamageTypes, FormATree) {
  using T = DamageType;
  EXPECT_TRUE(T::Slash.Is(T::Physical) && T::Slash.Is(T::Any) && T::Burn.Is(T::Fire) && T::Burn.Is(T::Elemental));
  EXPECT_FALSE(T::Physical.Is(T::Slash) || T::Poison.Is(T::Fire) || T::None.Is(T::Any) || T::Any.Is(T::None));
  for (T type : T::AllTypes()) EXPECT_EQ(ReadJson<T>(fmt::format("\"{}\"", type.Guid())), type);
  EXPECT_THROW(ReadJson<T>("\"fire\""), std::runtime_error);
}

TEST(FinisherStages, ComeFromTheClipAndNeverKillEarly) {
  const AnimationEvent events[] = {{.Text = "hit", .Time = 0.5f},
                                   {.Text = "hit", .Time = 1},
                                   {.Text = "hit", .Time = 1.6f},
                                   {.Text = "kick", .Time = 1.3f}};
  // Stages are told by time and not by place in the array: the kick at 1.3 stands last but belongs
  // to the hit at 1.
  EXPECT_EQ(FinisherStage::Of(events, 1), (FinisherStage{1, 3, true}));
  EXPECT_TRUE(FinisherStage::Of(events, 1.6f).AwaitsFall());
  EXPECT_FALSE(FinisherStage::Of(std::span(events, 3), 1.6f).Kicks);
  EXPECT_EQ(FinisherStage::Of(AnimationEvent{}, 2), (FinisherStage{2, 3, false}));

  EXPECT_EQ(FinisherStage::StabDamage(1, 0.5f), 0);
  EXPECT_EQ(FinisherStage::StabDamage(10, 0.99f), 9);
  // A quarter of 398 is 99.5; rounded up it would take all 100 points, so one is spared.
  EXPECT_EQ((FinisherStageTag{.Share = 0.25f, .SparesLife = true}.DamageTo(398, 100)), 99);
  float whole = 0;
  for (int i = 0; i < 3; ++i) whole += FinisherStage{i, 3}.ShareOfStrike(0.3f);
  EXPECT_FLOAT_EQ(whole, 1);
}
