/*
 * Tests the scorpion's hold on its victims, its tail and its raised claws. The fixture spawns it
 * with the hero as its target and lures it into a charge, until the hero's mover is disabled,
 * which is the sign of the hold. The tests then end the hold in several ways, or strike body and
 * tail directly and compare the damage that comes back. The order of blows matters in the tests of
 * claws and sickle, since each builds on what the scorpion or the blade has been through before.
 */
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/enemies/beasts/scorpion/scorpion_ai.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct ScorpionTest : EnemyTest {
  // Sets the hero immortal here and not in SetUp, so a test that starts the scene anew for each
  // case gets it again with each scorpion.
  static AI& Scorpion(Vec3 position) {
    Hero().Health()->SetImmortal(true);
    return Enemy("Enemy-Scorpion", position, {{.Name = "target-player"}});
  }
  static bool IsHeroPinned() { return Hero().Mover().MoverDisabler.IsActive(); }

  // Whether the scorpion seizes the hero, who keeps his distance until it charges.
  static bool Seizes(AI& scorpion) {
    // While the scorpion isn't attacking and has come within 2.7, the hero is put 7 ahead of it
    // again. Once it attacks he stays where he is, so that a charge can reach him.
    auto lure = [&] {
      if (!scorpion.IsAttacking() && scorpion.IsTargetWithin(2.7f))
        Hero().Tf().SetPosition(Flat(scorpion.Tf().Position() + scorpion.Tf().Forward() * 7));
      return IsHeroPinned();
    };
    return StepUntil(lure, 40);
  }
};
}  // namespace

// However the hold ends, the hero must have his movement back. He must lie in a knockdown just
// when the case says so, and be able to walk soon after.
TEST_F(ScorpionTest, LetsGoOfTheHeroHoweverTheHoldEnds) {
  const struct {
    const char* End;
    void (*Happens)(AI&);
    bool IsThrownDown;
  } cases[]{{"it has bitten", [](AI&) { Step(2.2); }, true},
            {"it is killed", [](AI& scorpion) { scorpion.Health()->Kill(); }, true},
            {"it is streamed out", [](AI& scorpion) { scorpion.Object().Destroy(); }, false},
            {"it is frozen",
             [](AI& scorpion) {
               // The freeze comes in the middle of the hold. The animation can't reach its end
               // now, so letting go must not depend on it.
               scorpion.Animator()->SpeedScaler.Set("ice", 0);
               Step(3);
             },
             false}};
  for (const auto& [end, happens, isThrownDown] : cases) {
    SCOPED_TRACE(end);
    // Gives each case a scene of its own. The framework's own SetUp and TearDown enclose the loop,
    // so the calls stay paired.
    TearDown();
    SetUp();
    AI& scorpion = Scorpion({0, 0, 7});
    ASSERT_TRUE(Seizes(scorpion));
    EXPECT_EQ(Playing(), "Scorpion-Grabbed");
    Step(0.1);
    happens(scorpion);
    Step(0.2);
    EXPECT_FALSE(IsHeroPinned());
    EXPECT_EQ(Playing() == "Armed-Knockdown", isThrownDown);

    // Leaves time to get up from the knockdown before the push tells whether he obeys again.
    Step(2.5);
    const Vec3 before = Position();
    Push({-1, 0});
    Step(0.6);
    EXPECT_GT(Distance(Position(), before), 0.5) << Playing();
  }
}

TEST_F(ScorpionTest, HoldsAndBitesAnAllyAndLetsHimGo) {
  // Out of the way, so that the scorpion deals with the ally.
  Hero().Tf().SetPosition({-12, 0, 0});
  AI& ally = Ally({});
  ally.Health()->SetImmortal(true);
  AI& scorpion = Enemy("Enemy-Scorpion", {0, 0, 7}, {{.Name = "target", .Object = &ally.Object()}});
  auto lure = [&] {
    // Both go back to their starting places, 7 apart, until the scorpion attacks from there.
    if (!scorpion.IsAttacking() && scorpion.IsTargetWithin(2.7f)) {
      ally.Teleport({});
      scorpion.Teleport({0, 0, 7});
    }
    return ally.MoverDisabler.IsActive();
  };
  ASSERT_TRUE(StepUntil(lure, 40));
  EXPECT_EQ(Shows(ally), "Scorpion-Grabbed");
  // Whatever the ally suffered before is wiped out, so health below 1 afterwards comes from the
  // hold itself.
  ally.Health()->Restore();
  EXPECT_TRUE(StepUntil([&] { return !ally.MoverDisabler.IsActive(); }, 2.5));
  EXPECT_LT(ally.Health()->NormalizedValue(), 1);
  EXPECT_TRUE(StepUntil([&] { return !ally.Animator()->IsLocked(); }, 2));
}

TEST_F(ScorpionTest, LashesOutWithoutAPauseWhileTheHeroIsAtItsBack) {
  AI& scorpion = Scorpion({0, 0, 9});
  // The forced target stands 2.5 in front, which gives the scorpion no reason of its own to turn
  // round to the hero.
  scorpion.TargetFinder()->ForceTarget(&Dummy({0, 0, 6.5f}).Object());
  int stings = 0;
  scorpion.Animator()->TransitionStarted.Add(&scorpion, [&](const Ptr<ITransitionResult>& started) {
    stings += started->AnimationData().Animation == Name("Attack Tail");
  });
  auto stayBehind = [&] {
    // Worked out from the scorpion's own axes at every step, so he stays 2.4 behind it even when
    // it turns.
    Hero().Tf().SetPosition(scorpion.Tf().ToWorld({0, 0, -2.4f}));
    return stings == 2;
  };
  EXPECT_TRUE(StepUntil(stayBehind, 20));
}

TEST_F(ScorpionTest, ASickleCutsTwiceAsDeepIntoTheTailOnly) {
  struct Sickle : UniqueMechanic, ISickleMechanic {};
  const auto sickle = Assets::Create<Sickle>("sickle");
  Wear("Item-Xiphos");
  Weapon& blade = *Hero().FindBelow<Weapon>();
  AI& scorpion = Statue("Enemy-Scorpion", {0, 0, 15});
  // The tail has a Health of its own, the last one found below the scorpion, while
  // scorpion.Health() is that of the body.
  Health& tail = *scorpion.FindAllBelow<Health>().back();
  auto damageTo = [&](Health& part) {
    return part.TakeDamage(5, {&blade.Object(), nullptr}, {DamageType::Slash})->ModifiedDamage;
  };
  const int plain = damageTo(tail);
  // "0" refers to the first object in the list that follows, the sickle. The plain damage was
  // measured before this with the same blade, so the mechanic is the sole difference.
  Configure(*blade.Data(), R"({"uniqueMechanics": ["0"]})", {sickle.Get()});
  EXPECT_EQ(damageTo(tail), 2 * plain);
  EXPECT_EQ(damageTo(*scorpion.Health()), plain);
}

// The owner's place tells from where a shot comes, so the two boxes stand in for shooters: one
// straight ahead, the other about 72 degrees to the side (9 across, 3 forward). Raised claws stop
// arrows and blades from ahead, but neither fire nor the shot from the side.
TEST_F(ScorpionTest, ThreeArrowsRaiseItsClawsForHalfAMinute) {
  AI& scorpion = Scorpion({0, 0, 3});
  SceneObject& arrow = Scenes::Active().Create("arrow");
  arrow.Add<Projectile>();
  auto damageOf = [&](SceneObject& damager, SceneObject& owner, Tags tags) {
    return scorpion.Health()->TakeDamage(2, {&damager, &owner}, std::move(tags))->ModifiedDamage;
  };
  auto clawsAreUp = [&] { return scorpion.Animator()->Is("blocking-state"); };
  Step(0.1);

  for (int arrows = 0; arrows < 3; ++arrows) {
    // Asked before each arrow, so the claws must still be down after the first two.
    EXPECT_FALSE(StepUntil(clawsAreUp, 0.3));
    EXPECT_EQ(damageOf(arrow, Hero().Object(), {DamageType::Pierce}), 2);
  }
  const double third = Time::Now();
  ASSERT_TRUE(StepUntil(clawsAreUp, 10));
  SceneObject& ahead = Box(scorpion.Tf().ToWorld({0, -1, 9}), Vec3::One);
  SceneObject& beside = Box(scorpion.Tf().ToWorld({9, -1, 3}), Vec3::One);
  EXPECT_EQ(damageOf(arrow, ahead, {DamageType::Pierce}), 0);
  EXPECT_EQ(damageOf(arrow, beside, {DamageType::Pierce}), 2);
  EXPECT_EQ(damageOf(ahead, ahead, {DamageType::Fire}), 2);
  // Makes sure that the tail attack below is an answer to the slash and wasn't already under way.
  EXPECT_FALSE(scorpion.IsAttacking());

  EXPECT_EQ(damageOf(ahead, ahead, {DamageType::Slash}), 0);
  Step(2 * Frame);
  EXPECT_EQ(Shows(scorpion), "Attack Tail") << "its answer to a blade";

  // Counts from the third arrow, however long the claws took to rise: if 10 seconds have gone by,
  // 20.5 are left to wait.
  Step(third + 30.5 - Time::Now());
  EXPECT_FALSE(StepUntil(clawsAreUp, 6));
}

TEST_F(ScorpionTest, WithoutATailOfItsOwnHealthItIsWholeAndOneCutAfterDeathStays) {
  const Ptr<Template> model = Assets::Load<Template>("Enemy-Scorpion").WaitNow();
  // The setting is taken away from this copy alone; the other scorpion keeps its tail's health.
  SceneObject& plain = Clone(model->Root(), Place::At({9, 0, 15}),
                             [](SceneObject& copy) { Configure(*copy.Find<ScorpionAi>(), R"({"tailHealth": null})"); });
  AI& dead = Enemy("Enemy-Scorpion", {0, 0, 15});
  const Ref<Health> tail = dead.FindAllBelow<Health>().back();
  Step(0.1);
  EXPECT_TRUE(plain.Find<ScorpionAi>()->HasTail());

  dead.Health()->Kill();
  tail->Kill();
  // A part scaled to nothing would mean that the tail was cut off the dead body.
  dead.Object().Walk([](SceneObject& part) { EXPECT_NE(part.Tf().LocalScale(), Vec3::Zero) << part.Name; });
}
