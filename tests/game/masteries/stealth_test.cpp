/*
 * Plays out how an unnoticed hero crouches, surprises and silently kills enemies, and how a
 * well-timed dodge lets an arrow pass. The tests place satyrs whose own search for targets is off,
 * so a test decides who hunts the hero by setting the target itself or by landing a hit. Time
 * passes only through steps, and two checks with no step between them see the same moment. Where a
 * mastery is needed, it is learned before the situation that it should change.
 */
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Stealth : public FightTest {
 protected:
  static constexpr double Check = 0.5;  // in seconds; the hero looks for enemies more often than this

  // A satyr that looks for no targets by itself. A hit still makes the attacker its target.
  static AI& Satyr(Vec3 position, Vec3 facing = Vec3::Forward) {
    // Turning is blocked as well as attacking, so the satyr keeps the facing that it was spawned
    // with. The tests about fronts and backs depend on that.
    AI& satyr = *Spawn("Enemy-Satyr", position, Quat::Look(facing)).Find<AI>();
    satyr.TargetFinder()->SetEnabled(false);
    satyr.TurnBlocker.Activate("test");
    satyr.AttackBlocker.Activate("test");
    Step();
    return satyr;
  }
  static PlayerCrouch& Crouch() { return *Hero().Find<PlayerCrouch>(); }
  // Returns the health that was really lost, not the damage asked for, so a bonus for surprise
  // shows in the result.
  static int Hit(AI& enemy, int damage, Tags tags = {DamageType::Strike, UnblockableTag{}}) {
    const int before = enemy.Health()->Value();
    enemy.Health()->TakeDamage(damage, {&Hero().Object(), &Hero().Object()}, std::move(tags));
    return before - enemy.Health()->Value();
  }
};

TEST_F(Stealth, HeCrouchesWhileNobodyNearHuntsHim) {
  AI& satyr = Satyr({0, 0, 6});
  Step(Check);
  EXPECT_FALSE(Crouch().IsCrouching()) << "it isn't learned";

  Learn("Mastery-Rogue-Crouch");
  Step(Check);
  EXPECT_EQ(Playing(), "Movement-Crouch");
  EXPECT_TRUE(Crouch().PointsAt(&satyr));
  EXPECT_TRUE(TargetFinder::IsSneaker(Hero().Object()));

  satyr.TargetFinder()->SetTarget(&Hero().Object());
  Step(Check);
  EXPECT_FALSE(Crouch().IsCrouching());
  EXPECT_FALSE(TargetFinder::Sneaker);

  // The satyr still hunts the hero here, so the holder alone keeps him down. Sprinting then gets
  // him up although the holder stays active.
  Crouch().CrouchHolders.Activate("test");
  EXPECT_TRUE(Crouch().IsCrouching());
  Push({0, 1});
  Tap(Sprint);
  Step(0.1);
  EXPECT_FALSE(Crouch().IsCrouching());
}

TEST_F(Stealth, TheFirstBlowSurprisesWhoDoesntHuntHim) {
  Learn("Mastery-Rogue-Crouch");  // 1.2 times the damage
  AI& satyr = Satyr({0, 0, 2});
  // The backstab tag keeps the surprise bonus out of this hit, which gives the plain damage to
  // compare with. The hit also makes the hero the satyr's target, so the target is cleared before
  // the next one.
  const int usual = Hit(satyr, 10, {DamageType::Strike, UnblockableTag{}, BackstabHitTag{}});
  satyr.TargetFinder()->SetTarget(nullptr);
  EXPECT_EQ(Hit(satyr, 10), RoundToInt(usual * 1.2f));
  satyr.TargetFinder()->SetTarget(&Hero().Object());
  // No step has passed since the surprise, so the bonus still holds although the satyr now has a
  // target. The step below ends it.
  EXPECT_EQ(Hit(satyr, 10), RoundToInt(usual * 1.2f)) << "the same blow";
  Step();
  EXPECT_EQ(Hit(satyr, 10), usual);
}

TEST_F(Stealth, AnArrowFromBehindKillsTheUnaware) {
  Learn("Mastery-Rogue-SilentKill");
  Wear("Item-HuntingBow");
  AI& watcher = Satyr({0, 0, 5}, -Vec3::Forward);
  Step(0.2);
  Tap(LightAttack);
  EXPECT_EQ(Playing(), "Hero-Bow-Shot");
  Step(1.5);
  EXPECT_TRUE(watcher.Health()->IsAlive()) << "he faces the hero";
  watcher.Object().Destroy();
  ASSERT_TRUE(StepUntilFree());

  // The default facing turns his back to the hero, unlike the watcher's.
  AI& sentry = Satyr({0, 0, 5});
  Step(0.2);
  EXPECT_EQ(Hero().Find<PlayerSilentKill>()->ShotTarget(), &sentry);
  Tap(LightAttack);
  EXPECT_EQ(Playing(), "2Hand-Bow-Attack6-Overdraw");
  Step(1.5);
  EXPECT_FALSE(sentry.Health()->IsAlive());
}

TEST_F(Stealth, WhoAimsKillsWhoeverStandsInHisLine) {
  Learn("Mastery-Rogue-SilentKill");
  Wear("Item-HuntingBow");
  AI& sentry = Satyr({0, 0, 8});
  // He stands nearer than the sentry, about 4.5 m against 8 m, but off to the side. The line of
  // aim must decide, not the distance.
  Satyr({2, 0, 4});
  const PlayerSilentKill& kill = *Hero().Find<PlayerSilentKill>();
  Hold(HeavyAttack);
  Step(1.2);
  Hero().Tf().SetRotation({});
  EXPECT_EQ(kill.ShotTarget(), &sentry);
  Hero().Tf().SetRotation(Quat::Look(Vec3::Right));
  EXPECT_EQ(kill.ShotTarget(), nullptr);
  Release(HeavyAttack);
}

TEST_F(Stealth, AHushEndsWithTheKillOrByItself) {
  PlayerSilentKill& kill = *Hero().Find<PlayerSilentKill>();
  AI &first = Satyr({0, 0, 5}), &second = Satyr({3, 0, 5});
  const auto over = kill.Hush(&first), forgotten = kill.Hush(&second);
  EXPECT_TRUE(first.TargetFinder()->Hush.IsActive() && first.TargetFinder()->Blindness.IsActive());
  // Setting the returned handle reports the first kill as done. The second hush is never reported,
  // so it has to run out by itself, and until then the hero still counts as hushing.
  over.TrySet();
  Step();
  EXPECT_FALSE(first.TargetFinder()->Blindness.IsActive());
  EXPECT_TRUE(kill.IsHushing());
  Step(5.1);
  EXPECT_FALSE(second.TargetFinder()->Hush.IsActive());
  EXPECT_FALSE(kill.IsHushing());
}

TEST_F(Stealth, AnArrowFliesThroughWhoDodgesItAtTheLastMoment) {
  Learn("Mastery-Rogue-PerfectDodge");  // for a dodge less than 0.2 s before the hit
  AI& archer = Satyr({6, 0, 0}, -Vec3::Right);
  Ref<AI> reported;
  Hero().Find<PlayerPerfectDodge>()->Dodged.Add(&Hero(), [&](AI& shooter) { reported = &shooter; });

  // At 20 m/s the arrow needs at most 0.2 s for 4 m, which is in time, and about 0.4 s for 8 m,
  // which is too early. Both dodges must save his health, but only the first is free of stamina
  // and reported.
  for (const bool isInTime : {true, false}) {
    Hero().Health()->Restore();
    Hero().Stamina().Restore();
    Projectile& arrow =
        *Spawn("Projectile-Arrow", Position() + Vec3{isInTime ? 4.f : 8.f, 1, 0}, Quat::Look(-Vec3::Right))
             .Find<Projectile>();
    arrow.SetOwner(&archer.Object());
    arrow.GravityScale = 0;
    arrow.Damage = {{DamageType::Pierce, 20}};
    arrow.Layers = Layers::Mask({"player", "player-controller", "invulnerable-player"});
    arrow.Shoot({-20, 0, 0});
    Tap(Dodge);
    EXPECT_EQ(StaminaSpent() == 0, isInTime);
    EXPECT_EQ(arrow.IsDodgedBy(Hero().Object()), isInTime);
    Step(0.4);
    EXPECT_EQ(Hero().Health()->Value(), Hero().Health()->MaxValue());
    // The exchange also clears the report, so the first round can't answer for the second.
    EXPECT_EQ(std::exchange(reported, nullptr), isInTime ? &archer : nullptr);
    ASSERT_TRUE(StepUntilFree());
    Step(0.5);
  }
}
}  // namespace
