// What is special about monsters and beasts.
#include <set>

#include "engine/physics/simple_colliders.hpp"
#include "game/combat/damage/head.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/enemies/beasts/snake_cobra_ai.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/enemy_rest.hpp"
#include "game/enemies/framework/root_motion.hpp"
#include "game/enemies/monsters/crawlers/spider_eggs.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/interaction/hide_detecting_target.hpp"
#include "game/props/invisible_wall.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Spawned with this override, an enemy has the hero as its target from the start, so a test
// needn't wait for it to notice him.
const SpawnOverride SetOnHero{.Name = "target-player"};

// The hero stays within reach of his enemies for many seconds here, so he is made immortal. His
// health still falls when he is hurt, which is why the tests can read NormalizedValue() to learn
// whether a blow has landed.
struct MonstersTest : EnemyTest {
  void SetUp() override {
    EnemyTest::SetUp();
    Hero().Health()->SetImmortal(true);
  }
  // Matches a part of the object's name, so "Spiderling" is found whatever stands before or after
  // it.
  static int CountOf(std::string_view name) {
    return int(std::ranges::count_if(AI::Instances(), [&](Ref<AI> one) { return one->Object().Name.contains(name); }));
  }
};

// Kind completes the name "Enemy-..." to spawn and also names the test, so it must be unique and
// hold only letters, digits and underscores.
struct Repertoire {
  const char* Kind;
  // Compared with the text of the animation that a transition starts, so these are animation
  // names, not names of animator states.
  std::set<std::string_view> Attacks;
  std::vector<float> Distances;  // to which the hero steps, in turn
  friend std::ostream& operator<<(std::ostream& out, const Repertoire& one) { return out << one.Kind; }
};
struct EachAttack : MonstersTest, testing::WithParamInterface<Repertoire> {};
}  // namespace

// The distances decide which attacks get their chance. The GiantWorm has the hero at 1.2 on even
// turns and at 3.5 on odd ones. A repeated distance gives it more weight: with 1.8, 3, 3, 3 the
// spear carrier has him far off in three turns of four.
INSTANTIATE_TEST_SUITE_P(
    Monsters, EachAttack,
    testing::Values(
        Repertoire{"DemonDog", {"Attack1", "Attack2", "Bark2"}, {2.4f}},
        Repertoire{"Mantis", {"Attack_1", "Attack_2"}, {1.8f}},
        Repertoire{"HalfSliderShielded", {"HalfSpider_Attack_01", "armed-attack-1"}, {1.8f}},
        Repertoire{
            "HalfSliderSpear", {"HalfSpider_Attack_01", "HalfSpider_Attack_02", "armed-attack-spear"}, {1.8f, 3, 3, 3}},
        Repertoire{"GiantWorm", {"Attack01", "Attack02"}, {1.2f, 3.5f}},
        Repertoire{"HarpyCaster", {"Harpy_Attack_01", "Harpy_Attack_02", "SkillAttack"}, {1.7f, 4}},
        Repertoire{"Bat", {"Attack 1", "Attack 2", "Idle Break"}, {1.5f, 4}},
        Repertoire{"Mushroom", {"MushAttack01", "MushAttack02", "MushAttack03"}, {1.3f, 2.7f}},
        Repertoire{"Plant", {"Attack01", "Attack02", "BigJump"}, {1.5f, 3.4f}},
        Repertoire{"Cobra", {"Attack1", "Attack2", "Attack3", "Spit1"}, {1.8f, 1.8f, 7.5f}},
        Repertoire{"Turtle", {"WalkAttack", "WalkClawAttack"}, {2}},
        Repertoire{"Scorpion", {"Attack R", "Attack L", "Attack Tail", "Attack Bite Fast"}, {2.2f, 2.2f, 7}}),
    [](auto& one) { return one.param.Kind; });

// Two listeners work together: one remembers the last listed attack that began, the other strikes
// it off the missing ones once the hero is hurt. An attack that plays but does no harm therefore
// stays missing.
TEST_P(EachAttack, IsPlayedAndHurts) {
  AI& enemy = Enemy(std::string("Enemy-") + GetParam().Kind, {0, 0, 3}, {SetOnHero});
  std::set<std::string_view> missing = GetParam().Attacks;
  std::string_view latest;
  enemy.Animator()->TransitionStarted.Add(&enemy, [&](const Ptr<ITransitionResult>& started) {
    const std::string_view state = started->AnimationData().Animation.Text();
    // Other animations leave latest as it is, so a hit that lands while the enemy is already
    // passing into another state still counts for its attack.
    if (GetParam().Attacks.contains(state)) latest = state;
  });
  Hero().Health()->DamageTaken.Add(&enemy, [&](const DamageTakenEventArgs& hit) {
    // Damage without an owner is put down to something left lying by an earlier attack and doesn't
    // count. The three names are the exceptions, whose harm may come without an owner.
    const bool isLeftOnTheGround = !hit.Owner && latest != "Bark2" && latest != "SkillAttack" && latest != "Idle Break";
    // Ticks are left out because they go on after the attack that caused them, and would be
    // credited to whichever attack began since.
    if (hit.Damage > 0 && !hit.CustomData().Has<TickDamageType>() && !isLeftOnTheGround) missing.erase(latest);
  });

  for (size_t turn = 0; turn < 100 && !missing.empty(); ++turn) {
    // Waits half a second at most. If the enemy is still attacking then, nobody is moved, but the
    // turn is used up and its distance is passed over until the list comes round again.
    StepUntil([&] { return !enemy.IsAttacking(); }, 0.5);
    const Vec3 ahead = Normalized(Flat(enemy.Tf().Forward()));
    if (!enemy.IsAttacking()) {
      // Back to the starting place, but at its present height, so that a flier isn't pulled out of
      // the air.
      if (enemy.Controller()) enemy.Teleport({0, enemy.Tf().Position().Y, 3});
      // The hero is placed where the enemy already looks, so it needn't turn first. Facing -Z from
      // z 3, a DemonDog gets him at z 0.6, which is 2.4 away.
      Hero().Tf().SetPosition(Vec3{0, 0, 3} + ahead * GetParam().Distances[turn % GetParam().Distances.size()]);
    }
    Step(3);
  }
  // Comparing with an empty set instead of asking empty() makes a failure print the attacks that
  // are still missing.
  EXPECT_EQ(missing, std::set<std::string_view>());
}

// The enemies get no target when spawned, so having one right after the blow means that the blow
// woke them. Each case has a fresh enemy, which is destroyed at the end so that it can't disturb
// the next.
TEST_F(MonstersTest, EachFlinchesAndWakesAtItsOwnKindOfBlow) {
  // All but Fire deal slash damage. Blocked and Tick differ from Sword by an added tag, Arrow by
  // the object that does the damage, and Harmless by an amount of 0.
  enum class Blow { Sword, Fire, Arrow, Blocked, Tick, Harmless };
  const struct {
    const char* Kind;
    Blow By;
    bool Flinches, Wakes;
  } cases[]{{"Spider", Blow::Sword, true, true},       {"Spider", Blow::Fire, false, false},
            {"Mantis", Blow::Blocked, true, true},     {"HalfSlider", Blow::Sword, true, true},
            {"HalfSlider", Blow::Fire, false, false},  {"HalfSlider", Blow::Arrow, false, false},
            {"DemonDog", Blow::Harmless, false, true}, {"DemonDog", Blow::Fire, true, true},
            {"Cobra", Blow::Blocked, true, true},      {"Cobra", Blow::Tick, false, false},
            {"Mushroom", Blow::Blocked, false, false}, {"Harpy", Blow::Fire, true, true},
            {"Scorpion", Blow::Arrow, false, true},    {"Scorpion", Blow::Sword, true, true},
            {"Wasp", Blow::Fire, true, true},          {"Turtle", Blow::Sword, false, false}};
  // One projectile serves all the Arrow cases as the damager. It is disabled and placed high up,
  // since it is only to be named in the damage, not to fly.
  SceneObject& arrow = Spawn("Cobra-Spit", {0, 30, 0});
  arrow.Find<Projectile>()->SetEnabled(false);
  for (const auto& [kind, by, flinches, wakes] : cases) {
    SCOPED_TRACE(testing::Message() << kind << ", blow " << int(by));
    AI& enemy = Enemy(std::string("Enemy-") + kind, {0, 0, 15});
    Step(2 * Frame);
    Tags tags{by == Blow::Fire ? DamageType::Fire : DamageType::Slash};
    if (by == Blow::Blocked) tags.Add(AttackBlockedEventTag{});
    if (by == Blow::Tick) tags.Add(TickDamageType::Dot);
    // The hero is the owner in every case. With an arrow, damager and owner are thus two different
    // objects, as they are for a real shot.
    enemy.Health()->TakeDamage(by == Blow::Harmless ? 0 : 3,
                               {by == Blow::Arrow ? &arrow : &Hero().Object(), &Hero().Object()}, tags);
    // No step lies between the blow and these checks, so both the flinch and the new target must
    // come about within TakeDamage.
    EXPECT_EQ(enemy.Animator()->Is("damaged"), flinches);
    EXPECT_EQ(TargetOf(enemy) != nullptr, wakes);
    enemy.Object().DestroyNow();
  }
}

// One turtle goes through all three counts, so their order matters: the same light blow takes 5
// the first time and 7 the next.
TEST_F(MonstersTest, ATurtleShrugsOffFourBlowsAndThenSix) {
  AI& turtle = Statue("Enemy-Turtle", {0, 0, 15});
  // Counts the blow that makes it flinch as well, so four blows shrugged off give 5. The animator
  // is looked at before each blow, and the cap of 20 ends the loop if the turtle doesn't flinch at
  // all.
  auto blowsUntilFlinch = [&](WeaponData::AttackType type) {
    Step(1.5);
    // The last count ended in "damaged". Without the return to "Idle" the next one could stop at 0
    // blows.
    turtle.Animator()->Play("Idle");
    Step(0.5);
    int blows = 0;
    for (; blows < 20 && turtle.Animator()->IsNot("damaged"); ++blows) {
      Hit(turtle, 1, Hero().Object(), {type});
      Step(Frame);
    }
    return blows;
  };
  EXPECT_EQ(blowsUntilFlinch(WeaponData::AttackType::Light), 5);
  EXPECT_EQ(blowsUntilFlinch(WeaponData::AttackType::Light), 7);
  EXPECT_EQ(blowsUntilFlinch(WeaponData::AttackType::Heavy), 4);
}

TEST_F(MonstersTest, ABlowThatNamesNoAttackerIsLoggedAndHitsNothing) {
  AI& cobra = Enemy("Enemy-Cobra", {0, 0, 1.5f}, {SetOnHero});
  // Emptied after the spawn, so the cobra still attacks as usual but its blow finds no attacker to
  // strike with.
  Configure(*cobra.Find<SnakeCobraAI>(), R"({"meleeAttackers": []})");
  ASSERT_TRUE(StepUntil([&] { return cobra.IsAttacking(); }, 10));
  Step(1.3);
  // Exactly one error is expected, so a blow must not report itself again in each frame that it
  // lasts.
  EXPECT_EQ(TakeErrors().size(), 1);
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
}

// The target is straight overhead: from (10, 0, 0) to (10, 6, 0) nothing is left of the way once
// its height is dropped, and no heading can be drawn from that. The enemy starts at 70 degrees, so
// a fall back to 0 would show.
TEST_F(MonstersTest, OneWhoseWayLeadsNowhereKeepsItsHeading) {
  for (const char* kind : {"Enemy-Spider", "Enemy-DemonDog"}) {
    SceneObject& spot = Dummy({10, 6, 0}).Object();  // straight above the enemy
    AI& enemy = Enemy(kind, {10, 0, 0}, {}, 70);
    // It must not walk off, or the target would no longer be straight above it.
    enemy.MovementDeactivator.Activate();
    enemy.TargetFinder()->ForceTarget(&spot);
    Step(3 * Frame);
    EXPECT_LT(Angle(enemy.Tf().Forward(), Quat::Euler(0, 70, 0) * Vec3::Forward), 1) << kind;
    enemy.Object().DestroyNow();
  }
}

TEST_F(MonstersTest, AHarpyStrollsWhereHerSpawnerSaysAlsoIfItSaysSoEarly) {
  Hero().Tf().SetPosition({-30, 0, -30});
  // The top of this box is at -1.5, below the ground that the others stand on, so it marks a place
  // without being in the way. It lies about 35 from the harpy, so covering 15 takes more than
  // wandering about her start.
  SceneObject& place = Box({25, -2, 25}, Vec3::One);
  AI& harpy = Enemy("Enemy-Harpy", {0, 0, 0},
                    {{.Name = "initial-place", .Object = &place}, {.Name = "DistanceCheckerDisabler"}});
  EXPECT_TRUE(StepUntil([&] { return Length(harpy.Tf().Position()) > 15; }, 60));
}

TEST_F(MonstersTest, ACobraWithoutATargetSpitsStraightAheadAndADeadOneBurstsOnce) {
  // At 90 degrees it faces along +X, which is the Vec3::Right expected below.
  AI& cobra = Statue("Enemy-Cobra", {0, 0, 15}, {}, 90);
  const Vec3 flight = cobra.Find<SnakeCobraAI>()->ShootProjectile().Velocity;
  EXPECT_LT(Angle(flight, Vec3::Right), 1);
  Step(2);

  Hero().Tf().SetPosition({0.9f, 0, 15});
  cobra.Health()->Kill();
  // Pins the burst between 0.9 and 1.2 seconds after death: the hero is still whole at the first
  // check and hurt at the second.
  Step(0.9);
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
  Step(0.3);
  EXPECT_LT(Hero().Health()->NormalizedValue(), 1);
}

TEST_F(MonstersTest, ACobraTurnsRoundAsOftenAsHeStepsBehindIt) {
  AI& cobra = Enemy("Enemy-Cobra", {0, 0, 1.5f}, {SetOnHero});
  // Returns false on purpose: StepUntil then runs its full 8 seconds and serves to put the hero
  // behind the cobra again at each step. After that he stands still and must be hit.
  auto stayBehind = [&] {
    Hero().Tf().SetPosition(Flat(cobra.Tf().Position() - cobra.Tf().Forward() * 1.5f));
    return false;
  };
  StepUntil(stayBehind, 8);
  EXPECT_TRUE(StepUntil([] { return Hero().Health()->NormalizedValue() < 1; }, 8)) << Shows(cobra);
}

TEST_F(MonstersTest, AHarpyThatWasHeldUpInHerCallGoesOnFighting) {
  AI& harpy = Enemy("Enemy-HarpyCaster", {0, 0, 4}, {SetOnHero});
  // Keeps her own animations from carrying her away, so she stays at the distance she was given
  // while the test waits for her call.
  harpy.FindBelow<RootMotion>()->MovementDeactivator.Activate();
  auto isCalling = [&] { return harpy.Animator()->Is("skill-attack"); };
  ASSERT_TRUE(StepUntil(isCalling, 12));
  // The animation stands still in the middle of the call while the game's time runs on. Setting
  // the same key to 1 later replaces this value and lets her go on.
  harpy.Animator()->SpeedScaler.Set("ice", 0);
  Step(10);  // her next call is due when this one ends
  harpy.Animator()->SpeedScaler.Set("ice", 1);
  EXPECT_TRUE(StepUntil([&] { return Shows(harpy) != "SkillAttack"; }, 6));
}

TEST_F(MonstersTest, WhoIsFrozenDoesNotFollowHimRound) {
  for (const std::string_view kind : {"GiantWorm", "Archer", "Soldier"}) {
    SCOPED_TRACE(kind);
    // The previous round left the hero beside its enemy, so he is put back before the next one is
    // spawned.
    Hero().Tf().SetPosition({});
    AI& enemy = Enemy(fmt::format("Enemy-{}", kind), {0, 0, 6}, {SetOnHero});
    Step(6);
    Freeze(enemy);
    const Transform& head = enemy.FindBelow<Head>()->Tf();
    // Both are kept, since the head could follow him by turning on the neck or by being carried
    // round with the body.
    const Vec3 place = head.Position(), gaze = head.Forward();
    // He goes from in front of the enemy to its side. A head that still followed would turn by
    // roughly a quarter circle, far beyond the 1 allowed.
    Hero().Tf().SetPosition(enemy.Tf().Position() + Vec3{3, 0, 0});
    Step(1);
    EXPECT_LT(Distance(head.Position(), place), 0.01);
    EXPECT_LT(Angle(head.Forward(), gaze), 1);
    enemy.Object().DestroyNow();
  }
}

// The cobra stands at z -15 with its back to the hero, so the two expected directions are
// opposite: blocked, it spits where it faces; released, it aims at him.
TEST_F(MonstersTest, OneThatCannotTurnAimsAtNothingBehindIt) {
  AI& cobra = Statue("Enemy-Cobra", {0, 0, -15}, {SetOnHero});
  auto spit = [&] { return cobra.Find<SnakeCobraAI>()->ShootProjectile().Velocity; };
  cobra.TurnBlocker.Activate();
  EXPECT_LT(Angle(spit(), -Vec3::Forward), 1);
  cobra.TurnBlocker.TryDeactivate();
  EXPECT_LT(Angle(spit(), Vec3::Forward), 1);
  // The second half judges by the hero's health, so the cobra must be gone by then.
  cobra.Object().DestroyNow();

  AI& harpy = Enemy("Enemy-HarpyCaster", {0, 0, 4}, {SetOnHero});
  harpy.FindBelow<RootMotion>()->MovementDeactivator.Activate();
  ASSERT_TRUE(StepUntil([&] { return harpy.Animator()->Is("skill-attack"); }, 12));
  harpy.TurnBlocker.Activate();
  // She has begun her call, and is now turned to +Z with the hero behind her at the origin. The
  // blocker keeps her from turning back, and his health is restored so that only what follows
  // counts.
  harpy.Tf().SetRotation(Quat::Identity);
  Hero().Health()->Restore();
  Step(3.5);
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
}

TEST_F(MonstersTest, SomeKillsCountForAchievements) {
  // Writes down unlocks and increments as text. The other two calls leave no trace.
  struct Store : IAchievementsProvider {
    Task<> Unlock(std::string id) override { return Note("unlock " + id); }
    Task<> Increment(std::string id, int steps) override { return Note(fmt::format("{} +{}", id, steps)); }
    Task<> SetStepsAtLeast(std::string, int) override { co_return; }
    Task<> OpenGui() override { co_return; }
    // The text must be there as soon as the call is made, since kill reads Calls right after the
    // blow without a step between.
    Task<> Note(std::string call) {
      Calls += call;
      co_return;
    }
    std::string Calls;
  } store;
  const Ref<IAchievementsProvider> before = std::exchange(Facade::AchievementsProvider, &store);
  // Runs also when an ASSERT leaves the test early. The store is a local object, and being
  // declared before this guard it outlives it, so the facade is not left pointing at a destroyed
  // provider.
  Finally restore{[&] { Facade::AchievementsProvider = before; }};
  auto kill = [&](const char* kind) {
    AI& enemy = Statue(kind, {0, 0, 15});
    // Cleared after the spawn, so what is returned belongs to this kill alone.
    store.Calls.clear();
    Hit(enemy, 1000, Hero().Object());
    return store.Calls;
  };
  EXPECT_EQ(kill("Enemy-Spider"), "");
  EXPECT_EQ(kill("Enemy-Spiderling"), "spiderlings-crushed +1");
  EXPECT_EQ(kill("Enemy-HalfSlider"), "half-sliders-killed +1");
  EXPECT_EQ(kill("Enemy-Cobra"), "");

  // This cobra is here to poison the hero. The one killed next is another, and the same kill that
  // gave nothing above now unlocks something because he is poisoned.
  Enemy("Enemy-Cobra", {0, 0, 1.5f}, {SetOnHero});
  ASSERT_TRUE(StepUntil([] { return Hero().Implementation(IPoisonable{}).IsActive(); }, 40));
  EXPECT_EQ(kill("Enemy-Cobra"), "unlock cobra-killed-poisoned");

  SceneObject& turtle = Statue("Enemy-Turtle", {5, 0, 15}).Object();
  Hero().Health()->SetImmortal(false);
  Hero().Health()->TakeDamage(100000, {&turtle, &turtle}, {});
  // Calls still holds the text of the last cobra, as nothing cleared it, so this asks for a part
  // and not for the whole.
  EXPECT_TRUE(store.Calls.contains("unlock achievement-killed-by-turtle")) << store.Calls;
}

TEST_F(MonstersTest, EggsHatchOnceAndABrokenOneDoesNot) {
  SceneObject& nest = Spawn("SpiderNest", {0, 0, 12});
  const std::vector<Ref<SpiderEggSpawner>> eggs = nest.FindAllBelow<SpiderEggSpawner>();
  Step(1);
  // Two ways of breaking an egg: one before it hatches, the other 0.1 seconds after it was told
  // to. Neither may give a spiderling in the next 5 seconds.
  eggs[0]->Find<Health>()->Kill();
  eggs[1]->Spawn();
  Step(0.1);
  eggs[1]->Find<Health>()->Kill();  // while the egg is hatching
  Step(5);
  EXPECT_EQ(CountOf("Spiderling"), 0);

  // The spiderlings of the first visit are still counted in the second, so eggs that hatched again
  // would push the number above 3.
  for (int visit = 0; visit < 2; ++visit) {
    Hero().Tf().SetPosition({0, 0, 8});
    Step(5);
    Hero().Tf().SetPosition({});
    Step(0.2);
    EXPECT_GE(CountOf("Spiderling"), 2);
    EXPECT_LE(CountOf("Spiderling"), 3);
  }
}

TEST_F(MonstersTest, APlantGivesItselfAwayOnlyWhileItIsAwakeAndLeavesNothingBehind) {
  AI& plant = Enemy("Enemy-Plant", {0, 0, 6});
  // Active means that the plant no longer hides from detection.
  const ActivationStack& isKnown = plant.Find<HideDetectingTarget>()->Deactivator;
  Step(2);
  EXPECT_FALSE(isKnown.IsActive());
  Hit(plant, 1, Hero().Object());
  EXPECT_TRUE(isKnown.IsActive());

  plant.Health()->Kill();
  // A Ref turns false once its object is gone, so it tells whether this part of the body went
  // together with the plant.
  const Ref<SceneObject> part = plant.RagdollCenter();
  Step(0.5);
  plant.Object().Destroy();
  Step(0.1);
  EXPECT_FALSE(part);
}

TEST_F(MonstersTest, ABatFliesThroughABorder) {
  // Covers z 2.9 to 3.1, heights 0 to 10 and 30 to either side. The bat comes from z 9 at height
  // 2, so below z 2.5 it has the border behind it.
  SceneObject& border = Box({0, 5, 3}, {60, 10, 0.2f});
  border.SetLayer(Layers::Index("Ignore Raycast"));
  border.Add<InvisibleWall>();
  AI& bat = Enemy("Enemy-Bat", {0, 2, 9}, {SetOnHero});
  EXPECT_TRUE(StepUntil([&] { return bat.Tf().Position().Z < 2.5f; }, 40));
}

TEST_F(MonstersTest, FliersThatLoseTheirTargetFlyHomeAndThenRestUnseen) {
  for (const char* kind : {"Enemy-Bat", "Enemy-Wasp"}) {
    SCOPED_TRACE(kind);
    Hero().Tf().SetPosition({});
    AI& flier = Enemy(kind, {0, 2, 6.5f});
    ASSERT_TRUE(StepUntil([&] { return flier.IsTargetWithin(2.5f); }, 30));
    flier.TargetFinder()->Blindness.Activate();
    Step(Frame);
    Vec3 last = flier.Tf().Position();
    // Runs at every step. The exchange hands out the old position and stores the new one, so less
    // than 0.5 between them proves that the flier travels and isn't set down at home. The
    // conditions below then look at the new position.
    auto isHome = [&] {
      EXPECT_LT(Distance(std::exchange(last, flier.Tf().Position()), flier.Tf().Position()), 0.5) << "on its wings";
      return !flier.Leash().IsReturning() && std::abs(last.Y - 2) < 0.2f && Distance(last, {0, 2, 6.5f}) < 2;
    };
    EXPECT_TRUE(StepUntil(isHome, 10));

    // That is about 30 from the flier's home at z 6.5.
    Hero().Tf().SetPosition({0, 0, 36});
    EXPECT_TRUE(StepUntil([&] { return flier.Find<EnemyRest>()->IsResting(); }, 6));
    flier.Object().DestroyNow();
  }
}
