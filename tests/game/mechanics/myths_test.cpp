// What the weapons of the myths do, against real enemies.
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/powers/myths/silvered.hpp"
#include "game/mechanics/powers/myths/zazar_sickle.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
struct Myths : PowerTest {
  static Projectile& Shoot(Ref<SceneObject> archer, Vec3 from = {0, 3, 2}) {
    Projectile& arrow = *Spawn("Projectile-Arrow", from).Find<Projectile>();
    arrow.SetOwner(archer);
    arrow.Layers = {};
    arrow.GravityScale = 0;
    arrow.Shoot({0.1f, 0, 0});
    return arrow;
  }
  static bool IsStopped(const AI& enemy) { return enemy.IsTimeStopped(); }
};

TEST_F(Myths, TheTitanSickleStopsTimeUntilItsDomeIsGone) {
  struct {
    std::string_view Name;
    void (*Happens)();
  } const endings[] = {{"its time is up", [] { Step(3); }},
                       {"he drops the sickle", [] { RightHand().Equip(nullptr); }},
                       {"he dies", [] { Hero().Health()->Kill(); }}};
  AI& struck = Statue("Enemy-Satyr", {0, 0, 1.5f});
  struck.Health()->SetMaxValue(5000);
  struck.Health()->Restore();
  AI& late = Statue("Enemy-Satyr", {9, 0, 0});

  for (const auto& ending : endings) {
    SCOPED_TRACE(ending.Name);
    Wear("Item-ZazarSickle");
    late.Teleport({9, 0, 0});
    Projectile& arrow = Shoot(&late.Object());
    const Ref<Projectile> broken = &Shoot(&late.Object());
    Tap(HeavyAttack);
    ASSERT_TRUE(StepUntil([&] { return IsStopped(struck); }, 2));
    EXPECT_TRUE(!arrow.Enabled() && !broken->Enabled()) << "stopped in the same frame";
    EXPECT_FALSE(IsStopped(late));
    late.Teleport({4, 0, 0});
    Step(2 * Frame);
    EXPECT_TRUE(IsStopped(late)) << "he has walked in";
    broken->Object().DestroyNow();
    Step(0.5);

    ending.Happens();
    Step();
    EXPECT_FALSE(IsStopped(struck) || IsStopped(late));
    EXPECT_TRUE(arrow.Enabled()) << "it flies on";
    arrow.Object().DestroyNow();
    Step(12);
  }
}

TEST_F(Myths, OnlyAHeavyBlowStopsTimeAndItRestsAfterwards) {
  Wear("Item-ZazarSickle");
  AI& brute = Statue("Enemy-SatyrBrute", {0, 0, 1.8f});
  AI& satyr = Statue("Enemy-Satyr", {3, 0, 0});
  brute.Health()->SetMaxValue(5000);
  brute.Health()->Restore();
  auto strikes = [&](ControlId attack) {
    const int before = Lost(brute);
    Tap(attack);
    const bool hasHit = StepUntil([&] { return Lost(brute) > before; }, 2);
    StepUntil([] { return Playing().starts_with("Movement"); }, 5);
    return hasHit;
  };
  ASSERT_TRUE(strikes(LightAttack));
  EXPECT_FALSE(IsStopped(satyr));

  satyr.HitReactionImmunity.Activate("test");
  ASSERT_TRUE(strikes(HeavyAttack));
  EXPECT_FALSE(IsStopped(brute) || IsStopped(satyr));
  satyr.HitReactionImmunity.TryDeactivate("test");
  Step(2 * Frame);
  EXPECT_TRUE(IsStopped(satyr)) << "it is tried again";
  EXPECT_FALSE(IsStopped(brute));

  ASSERT_TRUE(StepUntil([&] { return !IsStopped(satyr); }, 3));
  ASSERT_TRUE(strikes(HeavyAttack));
  EXPECT_FALSE(IsStopped(satyr)) << "it rests";
}

TEST_F(Myths, TheDomeGoesWithItsHero) {
  Wear("Item-ZazarSickle");
  AI& satyr = Statue("Enemy-SatyrChampion", {0, 0, 1.5f});
  const Projectile& arrow = Shoot(&satyr.Object());
  Tap(HeavyAttack);
  ASSERT_TRUE(StepUntil([&] { return IsStopped(satyr); }, 2));
  Hero().Object().DestroyNow();
  EXPECT_FALSE(IsStopped(satyr));
  EXPECT_TRUE(arrow.Enabled());
}

TEST_F(Myths, ShotsOfTheHerosSideFlyOnWhereTimeStandsStill) {
  AI& enemy = Statue("Enemy-Satyr", {8, 0, 0});
  auto isHostile = [](Ref<SceneObject> archer) { return UM_ZazarSickle_LordOfTime::IsHostile(Shoot(archer)); };
  EXPECT_TRUE(isHostile(&enemy.Object()));
  EXPECT_TRUE(isHostile(&Create("trap")));
  EXPECT_TRUE(isHostile(nullptr));
  EXPECT_FALSE(isHostile(&Hero().Object()));
  EXPECT_FALSE(isHostile(&Ally({-8, 0, 0}).Object()));
}

TEST_F(Myths, AnEffectIsSilveredWithoutLosingItsShades) {
  constexpr Color Silver{0.8f, 0.9f, 1, 1};
  SceneObject& effect = Create("effect");
  auto& particles = effect.Add<ParticleSystem>();
  auto& light = Create("light").Add<Light>();
  light.Tf().SetParent(&effect.Tf());
  light.Object().SetActive(false);
  light.Tint = {0.5f, 0.1f, 0, 0.3f};
  Gradient fading({1, 0, 0, 1}, {0, 0.5f, 0, 0});
  fading.IsStepped = true;
  particles.Main.StartColor = ParticleColor::AnyOf(fading);
  particles.ColorOverLifetime = {Color::Black, {0, 1, 0, 0.5f}};
  ::Silver(effect, Silver);

  Gradient silvered({0.8f, 0.9f, 1, 1}, {0.4f, 0.45f, 0.5f, 0});
  silvered.IsStepped = true;
  EXPECT_EQ(particles.Main.StartColor.Mode, ParticleColorMode::AnyOfGradient);
  EXPECT_EQ(particles.Main.StartColor.High.At(0), silvered.At(0));
  EXPECT_EQ(particles.Main.StartColor.High.At(1), silvered.At(1));
  EXPECT_EQ(particles.ColorOverLifetime->Min, Color::Black);
  EXPECT_EQ(particles.ColorOverLifetime->Max, Color(0.8f, 0.9f, 1, 0.5f));
  EXPECT_EQ(light.Tint, Color(0.4f, 0.45f, 0.5f, 0.3f));
}
}  // namespace
