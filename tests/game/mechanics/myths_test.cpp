// What the weapons of the myths do, against real enemies.
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/powers/myths/silvered.hpp"
#include "game/mechanics/powers/myths/zazar_sickle.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/movement/player_mover.hpp"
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
  static AI& Sturdy(std::string_view address, Vec3 position) {
    AI& enemy = Statue(address, position);
    enemy.Health()->SetMaxValue(5000);
    enemy.Health()->Restore();
    return enemy;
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
  AI& struck = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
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
  AI& brute = Sturdy("Enemy-SatyrBrute", {0, 0, 1.8f});
  AI& satyr = Statue("Enemy-Satyr", {3, 0, 0});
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

TEST_F(Myths, TheStormGiantsBoltPrefersArchersAndElseFallsOnTheStruck) {
  Wear("Item-StormGiantMace");
  AI& struck = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
  AI& near = Sturdy("Enemy-Satyr", {-3, 0, 3});
  AI& archer = Sturdy("Enemy-SatyrArcher", {3, 0, 5});
  auto boltOn = [&](const AI& enemy) {  // the damage that the enemy takes in addition to the blow
    std::vector<int> hits;
    enemy.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) { hits.push_back(int(hit.Damage)); });
    Swing(HeavyAttack);
    Step(0.5);
    enemy.Health()->DamageTaken.Remove(&Hero());
    Step(3);
    struck.Tf().SetPosition(Position() + Vec3(0, 0, 1.5f));
    return hits.empty() || (&enemy == &struck && hits.size() < 2) ? 0 : hits.back();
  };
  EXPECT_GT(boltOn(archer), 0);
  EXPECT_EQ(Lost(near), 0);
  archer.Health()->Kill();
  EXPECT_GT(boltOn(near), 0);
  near.Teleport({0, 0, -25});
  EXPECT_GT(boltOn(struck), 0);
}

TEST_F(Myths, TheSpidersWebHoldsEachOnceInAWhile) {
  Wear("Item-SpiderDagger");
  AI& satyr = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
  AI& brute = Sturdy("Enemy-SatyrBrute", {2, 0, 0});
  auto webs = [](AI& enemy) {
    const int rests = Power()->Memory().Timer("web").Count();
    Hero().Attacker().OnHit.Raise(
        {.Weapon = RightHand().Instance().As<Weapon>(), .Health = enemy.Health(), .Damaged = true});
    return Power()->Memory().Timer("web").Count() > rests;
  };
  EXPECT_FALSE(webs(brute));
  EXPECT_TRUE(webs(satyr));
  EXPECT_TRUE(satyr.IsRooted());
  Step(2.9);
  EXPECT_TRUE(satyr.IsRooted());
  Step(0.2);
  EXPECT_FALSE(satyr.IsRooted());
  webs(satyr);
  EXPECT_FALSE(satyr.IsRooted()) << "it has been held a moment ago";
  Step(7);
  webs(satyr);
  EXPECT_TRUE(satyr.IsRooted());
  RightHand().Equip(nullptr);
  Step();
  EXPECT_FALSE(satyr.IsRooted());
}

TEST_F(Myths, TheThraexAnswersRightAfterADodge) {
  Wear("Item-ThraexKnife");
  AI& enemy = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
  const int plain = Strike(enemy, 100);
  EXPECT_EQ(Lit(), 0);
  Hero().Mover().DodgeEnded.Raise();
  Step(1.4);
  EXPECT_EQ(Lit(), 1);
  EXPECT_NEAR(Strike(enemy, 100), 1.4f * float(plain), 1.5f);
  Step(0.2);
  EXPECT_EQ(Lit(), 0);
  EXPECT_EQ(Strike(enemy, 100), plain);
}

TEST_F(Myths, TheThreeHoundsKeepDownWhomTheirMaceFells) {
  Wear("Item-ThreeHoundsMace");
  AI& satyr = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
  const Name key = Power()->EnemyStateKey();
  auto isPinned = [&] { return satyr.Animator()->SpeedScaler.TryGetValue(key).has_value(); };
  Tap(HeavyAttack);
  ASSERT_TRUE(StepUntil(isPinned, 3));
  EXPECT_NEAR(*satyr.Animator()->SpeedScaler.TryGetValue(key), 1 / 3.f, 0.01f);
  EXPECT_TRUE(StepUntil([&] { return !satyr.IsKnockedDown(); }));
  EXPECT_FALSE(isPinned());
  EnemyReactions::TryKnockDown(Hero(), &satyr);
  EXPECT_FALSE(StepUntil(isPinned, 2)) << "that was not the mace";
}

TEST_F(Myths, TheTwistedDaggerServesTheNextWhatAKillHasLeft) {
  struct {
    std::string_view Name;
    int Health, Damage;
    Tags Kind;
    int Least, Most;
  } const kills[] = {{"much is left", 10, 90, {}, 80, 80},
                     {"nothing is left", 40, 40, {}, 20, 20},
                     {"a finisher that leaves much", 40, 500, {FatalAttackTag{}}, 460, 460},
                     {"a finisher that leaves nothing", 40, 40, {FatalAttackTag{}}, 1, 15},
                     {"poison", 10, 90, {TickDamageType::Dot}, 0, 0}};
  Wear("Item-TwistedDagger");
  AI& far = Sturdy("Enemy-Satyr", {0, 0, 9});
  for (const auto& kill : kills) {
    SCOPED_TRACE(kill.Name);
    AI& victim = Sturdy("Enemy-Satyr", {0, 0, 1.5f});
    AI& next = Sturdy("Enemy-Satyr", {2, 0, 1.5f});
    victim.Health()->SetValue(kill.Health);
    Tags tags{DamageType::Pierce, FixedDamageTag{kill.Damage}};
    tags.AddAll(kill.Kind);
    Strike(victim, kill.Damage, tags);
    ASSERT_FALSE(victim.Health()->IsAlive());
    Step(3 * Frame);
    EXPECT_GE(Lost(next), kill.Least);
    EXPECT_LE(Lost(next), kill.Most);
    for (AI* enemy : {&victim, &next}) enemy->Object().DestroyNow();
    Step();
  }
  EXPECT_EQ(Lost(far), 0);
}
}  // namespace
