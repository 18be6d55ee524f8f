/*
 * Hurts, stuns, kills and revives the hero and checks his animation, his health and the place
 * where he comes back. A hit passes through invulnerability and guards before it reaches health;
 * what is left picks a reaction from its direction and tags, or starts a death that leads to the
 * ragdoll and the defeat window. Several checks sit just before and just after a moment when
 * protection ends or a window opens, so their step lengths belong together. The tests at the end
 * deal with the positions he may return to, first through the navigation history and then through
 * plain functions fed with made-up places.
 */
#include "engine/camera/camera.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/hero/nav_mesh_history.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "tests/game/support/hero_test.hpp"

class Window_Defeat;

namespace {
struct HeroLife : HeroTest {
  // Holds no data: its presence among the tags is what makes a hit a heavy one.
  struct HeavyStrike : Shared, IHeavyStrike {};

  static Health& Life() { return *Hero().Health(); }
  // Takes the attacker's place as an offset from the hero. A real object is put there, because the
  // hero's reaction depends on where the attacker is.
  static void Strike(Vec3 from, Tags tags = {DamageType::Slash}, int damage = 5) {
    SceneObject& attacker = Create("attacker");
    attacker.Tf().SetPosition(Position() + from);
    Life().TakeDamage(damage, {&attacker, &attacker}, std::move(tags));
  }
  static bool ShowsDefeat() { return bool(WindowManager::FindOpen(WindowOf<Window_Defeat>)); }
};

TEST_F(HeroLife, ReactsToAHitByWhereItComesFromAndWhatItIs) {
  // An attacker at a diagonal, {1, 0, 1}, counts as being at the right and not in front. Damage
  // over time, life steal, blocked hits and hits without tags leave him in his normal movement.
  const struct {
    Vec3 From;
    Tags Hit;
    std::string_view State;
  } hits[] = {{{0, 0, 1}, {DamageType::Slash}, "Armed-GetHit-F1"},
              {{0, 0, -1}, {DamageType::Slash}, "Armed-GetHit-B1"},
              {{-1, 0, 0}, {DamageType::Slash}, "Armed-GetHit-L1"},
              {{1, 0, 1}, {DamageType::Slash}, "Armed-GetHit-R1"},
              {{1, 0, 0}, {DamageType::Strike, Make<HeavyStrike>()}, "Armed-Knockdown"},
              {{0, 0, 1}, {DamageType::Poison, TickDamageType::Dot}, "Movement-Unarmed"},
              {{0, 0, 1}, {DamageType::LifeSteel}, "Movement-Unarmed"},
              {{0, 0, 1}, {DamageType::Slash, AttackBlockedEventTag{}}, "Movement-Unarmed"},
              {{0, 0, 1}, {}, "Movement-Unarmed"}};
  for (auto& hit : hits) {
    // Without a new hero, a row could fall into the short time after the last hit in which another
    // one shows no reaction.
    SpawnHero();
    Strike(hit.From, hit.Hit);
    EXPECT_EQ(Playing(), hit.State);
    EXPECT_TRUE(StepUntil([] { return Playing() == "Movement-Unarmed"; }, 3)) << hit.State;
  }
}

TEST_F(HeroLife, HitsInQuickSuccessionAndGuardedOnesDoNotThrowHimAgain) {
  Strike({0, 0, 1});
  Step(0.1);
  // Too soon after the first hit to change the animation. By the next strike about 0.25 seconds
  // have passed, and a reaction plays again.
  Strike({0, 0, -1});
  EXPECT_EQ(Playing(), "Armed-GetHit-F1");
  Step(0.15);
  // Returning true stops the knockdown but not the hit, so the heavy strike plays the ordinary
  // reaction from behind.
  Hero().HeavyStrikeKnockdownGuards.Add([](const DamageTakenEventArgs&) { return true; });
  Strike({0, 0, -1}, {DamageType::Strike, Make<HeavyStrike>()});
  EXPECT_EQ(Playing(), "Armed-GetHit-B1");
}

TEST_F(HeroLife, InvulnerabilityAndLethalGuardsSpareHim) {
  Hero().Invulnerability.Activate("test");
  // Even damage with a fixed amount is held off by invulnerability.
  Life().TakeDamage(50, nullptr, {FixedDamageTag{50}});
  EXPECT_EQ(Life().NormalizedValue(), 1);
  Hero().Invulnerability.TryDeactivate("test");

  // Caps the damage so that 2 health remain: at full health 9999 becomes the current value less 2.
  // At a health of 1 the cap is 1 - 2 = -1, and that must not turn into healing.
  Hero().LethalGuards.Add(
      [](DamageValidationEventArgs& hit) { hit.ModifiedDamage = std::min(hit.ModifiedDamage, Life().Value() - 2); });
  Life().TakeDamage(9999);
  EXPECT_EQ(Life().Value(), 2);
  Life().SetValue(1);
  Life().TakeDamage(5);  // now the guard sets a negative damage
  EXPECT_EQ(Life().Value(), 1);
}

TEST_F(HeroLife, StunAndFatigueHinderHimWhileTheyLast) {
  Hero().Stunable().TryStart(0, 100, 1);
  Push({0, 1});
  Step(0.3);
  // Has no effect, as a stunned hero can't dodge. A fatigued one can, but with the heavy roll.
  Tap(Dodge);
  EXPECT_EQ(Playing(), "Stun");
  EXPECT_TRUE(StepUntil([] { return Playing() == "Movement-Unarmed"; }, 2));

  Step(0.3);
  const int stamina = Hero().Stamina().MaxValue();
  Hero().Fatigueable().TryStart(0, 100, 2);
  // Fatigue locks half of the maximum. The tolerance of 0.5 allows for an odd maximum, which has
  // no whole half.
  EXPECT_NEAR(Hero().Stamina().LockedMaxValue(), stamina / 2., 0.5);
  EXPECT_EQ(Hero().Mover().MaxSpeedScaler.Multiplier(), 0.75f);
  Tap(Dodge);
  EXPECT_EQ(Playing(), "OneHand_Base_Heavy_Roll_F");
  Step(2.1);
  EXPECT_EQ(Hero().Stamina().LockedMaxValue(), 0);
  EXPECT_FALSE(Hero().Mover().SprintDisabler.IsActive());
}

TEST_F(HeroLife, FallsDeadAndIsRevivedWhereHeLastStood) {
  Hero().Mover().Warp({5, 0, 5});
  // Standing here for over a second makes this the place to come back to. The next warp leaves him
  // in the air, where he is killed before he can stand.
  Step(1.1);
  const Vec3 hips = Hero().RagdollCenter()->Tf().Position();
  Hero().Mover().Warp({8, 2, 5});
  Strike({0, 0, 1}, {DamageType::Slash}, 9999);
  // Healing doesn't bring back the dead.
  Life().Heal(30);
  EXPECT_EQ(Life().Value(), 0);
  Push({0, 1});
  Step(0.5);
  Tap(Dodge);
  Step(1.2);
  // About 1.7 seconds after the blow the window must still be closed; it has to open within the
  // next 0.5.
  EXPECT_FALSE(ShowsDefeat() || Hero().Animator()->Is("roll"));
  EXPECT_LT(Hero().RagdollCenter()->Tf().Position().Y, 0.5f);
  EXPECT_TRUE(StepUntil(&ShowsDefeat, 0.5));
  EXPECT_EQ(HeroSave().Progress.Player.TotalDeathsCount, 1);
  EXPECT_FALSE(Hero().ReviveDisabler.IsActive());

  Push({});
  Step(1);
  WindowManager::FindOpen(WindowOf<Window_Defeat>)->Object().DestroyNow();  // closing it normally would load the world
  ASSERT_TRUE(StepUntil([] { return WindowManager::ActiveWindows.IsEmpty(); }));
  Hero().Revive();
  EXPECT_EQ(Playing(), "Armed-Revive1");
  // Protection lasts through the revive: damage after 3.8 seconds does nothing, while 0.3 seconds
  // later it counts.
  Step(3.8);
  Life().TakeDamage(10);
  EXPECT_EQ(Life().NormalizedValue(), 1);
  EXPECT_LT(Distance(Hero().RagdollCenter()->Tf().Position(), hips), 0.2f);
  Step(0.3);
  Life().TakeDamage(10);
  EXPECT_LT(Life().NormalizedValue(), 1);
  Push({0, 1});
  Step(1);
  EXPECT_GT(Position().Z, 7);
}

TEST_F(HeroLife, APitForbidsTheReviveAndADelayerHoldsBackTheFall) {
  Hero().DeathDelayer.Activate("execution");
  Box({0, 1, 0}, Vec3::One).Add<KillTrigger>();
  // Longer than the defeat window took in the test above, so the delayer must be what holds it
  // back. He is dead all the same, with the animator still running instead of the ragdoll.
  Step(2.5);
  EXPECT_TRUE(Hero().ReviveDisabler.IsActive() && Hero().Animator()->Enabled() && !Life().IsAlive());
  EXPECT_FALSE(ShowsDefeat());
  Hero().DeathDelayer.TryDeactivate("execution");
  EXPECT_TRUE(StepUntil(&ShowsDefeat, 2.2));
}

TEST_F(HeroLife, SitsAtTheFountainUntilHeHasRisenAndTheCameraIsThereAtOnce) {
  Hero().Mover().Warp({20, 0, -10});
  Hero().RespawnOnFountain();
  Push({0, 1});
  Step();
  const Vec3 seen = Camera::Main()->ToViewport(Position() + Vec3::Up);
  // The middle of the view is {0.5, 0.5}. After one frame he must already be near it, despite the
  // long way from his last place.
  EXPECT_LT(Distance(Vec2{seen.X, seen.Y}, {0.5f, 0.5f}), 0.1f);
  Step(1);
  EXPECT_EQ(Playing(), "Relax-Sit-Idle");
  // The stick has been pushed since he sat down, so an unchanged Z shows that he can't walk off
  // yet.
  EXPECT_NEAR(Position().Z, -10, 0.01f);
  Life().TakeDamage(9999);  // as by an enemy that waited there, while the loading screen still hides both
  EXPECT_EQ(Life().NormalizedValue(), 1);
  EXPECT_TRUE(StepUntil([] { return Position().Z > -9; }, 1.5));
  Life().TakeDamage(5);
  EXPECT_LT(Life().NormalizedValue(), 1);
}

TEST_F(HeroLife, NobodyHurtsHimAnyMoreWhileHeLeavesForAnotherScene) {
  WorldStreamer::Clear();
  Life().TakeDamage(9999);
  EXPECT_EQ(Life().NormalizedValue(), 1);
}

TEST_F(HeroLife, LiftsTheFogFromEachCellThatHeEntersButNotInTheMenu) {
  int visited = 0;
  Hero().MapCellVisited.Add(&Hero(), [&](Vec2Int) { ++visited; });
  const Player* played = &Hero();
  // A second hero, for the menu, far from the first: he must neither take the place of the played
  // one nor uncover cells.
  Spawn("Hero-Menu", {30, 0, 30});
  Step(2);
  Hero().Mover().Warp({10, 0, 0});
  Step(1);
  EXPECT_EQ(&Hero(), played);
  // One visit for the cell he starts in and one for {3, 0}, which holds the point at X 10. The
  // warp doesn't visit the cells between them.
  EXPECT_EQ(visited, 2);
  EXPECT_TRUE(HeroSave().Progress.Map.FogOfWarV3.AllUncompressedPositions().Contains({3, 0}));
}

TEST_F(HeroLife, ComesBackToSaggingBridgesButNotToOpenTrapdoors) {
  const Vec3 place{5, 0, 5};
  Transform& floor = Physics::Ray(place + Vec3::Up, -Vec3::Up, 2)->Collider->Tf();
  const float top = floor.Position().Y;
  for (const auto& [sunkMetres, isRemembered] : {std::pair{0.f, true}, {1.f, true}, {5.f, false}}) {
    // Measured from the original height, so the rows don't add up.
    floor.SetPosition(Vec3::Up * (top - sunkMetres));  // the navigation mesh stays where it was
    Step();
    NavMeshHistory history;
    history.Follow(place);
    EXPECT_EQ(history.Last().has_value(), isRemembered) << sunkMetres;
  }
}

TEST(DungeonRevive, PrefersTheNewestDryGroundAndFallsBackInOrder) {
  using namespace DungeonRevivePoint;
  // Height 0 stands for ground and an X of at least 0 for dry, so a place's coordinates decide how
  // the checks below treat it.
  const Vec3 air{0, 9, 0}, wet{-1, 0, 0}, dry{1, 0, 0}, lastDry{2, 0, 0}, spawn{3, 0, 0}, nearby{4, 0, 0};
  auto choose = [&](std::vector<Vec3> history) {
    return Choose(
        history, [](Vec3 at) { return at.Y == 0; }, [](Vec3 at) { return at.X >= 0; }, lastDry, spawn, {});
  };
  EXPECT_EQ(choose({air, wet, dry}), dry);
  // Ground was found but it's wet, so the last dry place is used. A history with no ground at all
  // leads to the spawn instead.
  EXPECT_EQ(choose({air, wet}), lastDry);
  EXPECT_EQ(choose({air}), spawn);

  auto confirm = [&](Vec3 usable, Point found) {
    return Confirm(
        wet, {{air, dry}}, lastDry, [&](Vec3 at) { return at == usable; }, [&](Vec3) { return found; }, spawn);
  };
  // One place is usable at a time. Since a nearby point could be found as well, this shows that
  // the chosen point, the history and the last dry place all come before it.
  for (Vec3 usable : {wet, dry, lastDry}) EXPECT_EQ(confirm(usable, nearby), usable);
  EXPECT_EQ(confirm({}, nearby), nearby);
  EXPECT_EQ(confirm({}, {}), spawn);
}
}  // namespace
