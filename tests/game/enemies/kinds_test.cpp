// What is special about boars, zombies, satyrs and archers.
#include "engine/data/counterparts.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/beasts/zombie/zombie_ai.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/humanoids/archers/archer_ai.hpp"
#include "game/enemies/humanoids/archers/satyr_ai_archer_tutor_way_points.hpp"
#include "game/enemies/humanoids/satyr_ai_melee.hpp"
#include "game/enemies/monsters/boar_ai.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/quests/scripts/damage_trigger.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Carries nothing but the IBoss interface, which is enough to make its object count as a boss when
// it deals damage.
struct Bossy : Component, IBoss {};

// The hero can't die here, and each hit he takes is appended to Taken, so tests can ask how often,
// by what and how hard he was hit.
struct KindsTest : EnemyTest {
  void SetUp() override {
    EnemyTest::SetUp();
    Hero().Health()->SetImmortal(true);
    Hero().Health()->DamageTaken.Add(&Hero(), [this](const DamageTakenEventArgs& hit) { Taken.push_back(hit); });
  }
  // The count is captured when the call begins, so earlier hits don't matter. If no new one comes,
  // the whole limit passes before it returns false.
  bool HeroIsHit(double limit = 10) {
    return StepUntil([&, before = Taken.size()] { return Taken.size() > before; }, limit);
  }
  std::vector<DamageTakenEventArgs> Taken;
};
}  // namespace

TEST(EnemyController, SteersByTheAngleAndStrollsAFewStepsAtLeast) {
  // The results fit one unit for 45 degrees, cut off at 2: 135 degrees would be 3 but gives 2.
  // Left is negative, and straight behind counts as left.
  const std::pair<Vec3, float> turns[]{
      {{0, 0, 1}, 0}, {{1, 0, 1}, 1}, {{1, 0, -1}, 2}, {{-1, 0, 0}, -2}, {{0, 0, -1}, -2}};
  for (auto [direction, turn] : turns) EXPECT_NEAR(EnemyController::TurnValue(Vec3::Forward, direction), turn, 1e-3);

  using Walk = EnemyController::State_IdleWalk;
  // A goal 1.5 away is kept. One only 1 away is pushed out in the same direction to 2.5, so that
  // no stroll is too short to look like one.
  EXPECT_EQ(Walk::WanderPoint({1.5f, 0, 0}, {}, 0.5f), (Vec3{1.5f, 0, 0}));
  EXPECT_EQ(Walk::WanderPoint({1, 0, 0}, {}, 0.5f), (Vec3{2.5f, 0, 0}));
}

TEST_F(KindsTest, AllGoOnStrollingAlsoWhereTheirGoalsLieBeyondTheGround) {
  Hero().Tf().SetPosition({25, 0, 25});
  // With everybody ignored, no enemy finds a target that would end its strolling.
  TargetFinder::Ignores.Set("unseen", [](TargetFinder&, SceneObject&) { return true; });
  struct Stroller {
    Ref<AI> Enemy;
    bool Walks = false;
    int Walked = 0;
  };
  std::vector<Stroller> all;
  // The growing size of the list spaces them out: they start at z = 38, 32, 26 and 20.
  for (auto kind : {"Enemy-Hound", "Enemy-Zombie", "Enemy-Satyr", "Enemy-Archer"})
    all.push_back({&Enemy(kind, {38, 0, 38 - 6 * float(all.size())}, {{.Name = "DistanceCheckerDisabler"}})});
  auto haveWalked = [&] {
    for (auto& [enemy, walks, walked] : all) {
      const bool walksNow = enemy->StateMachine().IsIn<EnemyController::State_IdleWalk>();
      // Counts a stroll when it ends, that is when the last frame was walking and this one isn't.
      // The exchange comes first so that the flag is updated on each call, whatever the other
      // operand is.
      walked += std::exchange(walks, walksNow) && !walksNow;
    }
    return std::ranges::all_of(all, [](auto& one) { return one.Walked >= 4; });
  };
  EXPECT_TRUE(StepUntil(haveWalked, 150));
  // A height near 0 shows that none of them has fallen off the edge on the way to a goal outside.
  for (auto& one : all) EXPECT_NEAR(one.Enemy->Tf().Position().Y, 0, 0.3) << one.Enemy->Object().Name;
}

TEST_F(KindsTest, ABoarFallsAsleepAndGetsUpBeforeItCharges) {
  AI& boar = Enemy("Enemy-Boar", {0, 0, 30}, {{.Name = "DistanceCheckerDisabler"}});
  Step();
  boar.StateMachine().GoTo<BoarAI::State_IdleSleep>();
  Step(9.9);
  EXPECT_EQ(Shows(boar), "BSleep Idle");
  // Getting a target must first play the animation of standing up. Only then may the charge reach
  // the hero.
  boar.TargetFinder()->SetTarget(&Hero().Object());
  Step(1);
  EXPECT_EQ(Shows(boar), "BSleep to Stand");
  EXPECT_TRUE(HeroIsHit(15));

  // The pairs sit on the borders between the sides: 59 degrees is still the front and 60 the side,
  // 120 is still the side and 121 the back. Zero counts as left.
  const std::pair<float, std::string_view> sides[]{
      {0, "BGetHit Front L"}, {59, "BGetHit Front R"}, {60, "BGetHit R"}, {-120, "BGetHit L"}, {121, "BGetHit Back R"}};
  for (auto [degrees, animation] : sides) EXPECT_EQ(BoarAI::HitAnimation(degrees).Text(), animation);
}

TEST_F(KindsTest, AHitBreaksOffASatyrsBlowButNotAZombies) {
  for (auto [kind, goesThrough] : {std::pair{"Enemy-Zombie", true}, {"Enemy-Satyr", false}}) {
    AI& enemy = Enemy(kind, Position() + Vec3{0, 0, 1.2f}, {{.Name = "target-player"}});
    ASSERT_TRUE(StepUntil([&] { return enemy.Animator()->Is("attack"); })) << kind;
    // By now the blow is under way. The hit that follows deals only 1 damage, so what matters is
    // being hit at all.
    Step(0.4);
    Hit(enemy, 1, Hero().Object());
    EXPECT_EQ(HeroIsHit(1), goesThrough) << kind;
    // The enemy is removed so that it can't strike the hero while the next kind is tested.
    enemy.Object().DestroyNow();
    Step(1);
  }
}

TEST_F(KindsTest, FightersHitAgainAndAgainWithWhateverTheyHold) {
  const Ptr<WeaponData> blade = Load<WeaponData>("Item-SatyrBlade"), shield = Load<WeaponData>("Item-WickerShield");
  const Ptr<WeaponData> spear = Assets::Create<WeaponData>("Item-Spear");
  // The new spear takes over the described fields of the blade, so it fights with complete
  // settings.
  CopyFields(spear.Get(), blade.Get(), blade->DescribedFields());
  struct Case {
    const char *What, *Kind;
    Ptr<WeaponData> Right, Left;
  };
  const Case cases[]{{"fists", "Enemy-Satyr"},
                     {"a spear", "Enemy-Satyr", spear},
                     {"blade and shield", "Enemy-Satyr", blade, shield},
                     {"a blade", "Enemy-Zombie", blade},
                     {"two blades", "Enemy-Zombie", blade, blade},
                     {"blade and shield", "Enemy-Zombie", blade, shield}};
  for (const Case& c : cases) {
    AI& enemy = Enemy(c.Kind, Position() + Vec3{0, 0, 2}, {{.Name = "target-player"}});
    // Items left out of a case are null, so for the fists both arms are given nothing.
    enemy.Equipment()->RightArm().Equip(c.Right);
    enemy.Equipment()->LeftArm().Equip(c.Left);
    // Cleared only after the weapons have changed, so that blows struck before don't count.
    Taken.clear();
    // Kicks don't count. The damager must have a MeleeWeapon exactly when the right hand was given
    // one, so fists can't pass for a weapon or the other way round.
    auto isHisBlow = [&](const DamageTakenEventArgs& hit) {
      return !hit.CustomData().Has<KickAttackTag>() && bool(hit.Damager->Find<MeleeWeapon>()) == bool(c.Right);
    };
    EXPECT_TRUE(StepUntil([&] { return std::ranges::count_if(Taken, isHisBlow) >= 3; }, 60))
        << c.Kind << ": " << c.What;
    enemy.Object().DestroyNow();
  }
}

TEST_F(KindsTest, WhoDiesOrVanishesInMidAttackDoesNoMoreHarm) {
  for (auto kind : {"Enemy-Hound", "Enemy-Boar", "Enemy-Zombie", "Enemy-Satyr", "Enemy-SatyrArcher"}) {
    for (auto [dies, vanishes] : {std::pair{true, false}, {false, true}, {true, true}}) {
      // A Ref is held because the object may be gone before the last line of the loop, which tests
      // it. The zombie is kept free of poison, since the clouds from his death would hurt the
      // hero.
      const Ref<AI> enemy = &Enemy(kind, Position() + Vec3{0, 0, 4},
                                   {{.Name = "target-player"}, {.Name = "poisoned-zombie", .Bool = false}});
      // An archer is caught while he draws his bow, the others once their animator reports an
      // attack.
      ASSERT_TRUE(StepUntil([&] { return enemy->Animator()->Is("attack") || Shows(*enemy) == "Draw"; }, 20)) << kind;
      if (dies) enemy->Health()->Kill();
      if (vanishes) enemy->Object().Destroy();
      EXPECT_FALSE(HeroIsHit(1.5)) << kind;
      if (enemy) enemy->Object().DestroyNow();
    }
  }
}

TEST_F(KindsTest, APoisonedZombieBurstsIntoCloudsThatHurtOnlyItsFoes) {
  AI& clean = Statue("Enemy-Zombie", {9, 0, 0}, {{.Name = "poisoned-zombie", .Bool = false}});
  AI& poisoned = Statue("Enemy-Zombie", {0, 0, 9},
                        {{.Name = "poisoned-zombie", .Bool = true}, {.Name = "poison-damage-scale", .Float = 1.25f}});
  EXPECT_FALSE(clean.Find<ZombieAi>()->IsPoisoned());
  EXPECT_EQ(poisoned.Find<ZombieAi>()->PoisonDamage()[0].Value, 2);  // 2.5 is rounded to even

  poisoned.Health()->Kill();
  ASSERT_TRUE(StepUntil([] { return !Scenes::FindAll<DamageTrigger>().empty(); }, 3));
  const Vec3 cloud = Scenes::FindAll<DamageTrigger>()[0]->Tf().Position();
  // The hero and the clean zombie stand equally far from the cloud on opposite sides, so only
  // their factions can explain why one is poisoned and the other isn't.
  Hero().Tf().SetPosition(cloud + Vec3{0.45f, 0, 0});
  clean.Teleport(cloud - Vec3{0.45f, 0, 0});
  const ADot& poison = Hero().Implementation(IPoisonable{});
  ASSERT_TRUE(StepUntil([&] { return poison.IsActive(); }, 3));
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);  // the cloud itself doesn't hurt
  // The poison needs this time for its first damage. When it had only just begun, the hero was
  // still at full health.
  Step(1.1);
  EXPECT_LT(Hero().Health()->NormalizedValue(), 1);
  EXPECT_EQ(clean.Health()->NormalizedValue(), 1);
  Step(5);
  EXPECT_TRUE(Scenes::FindAll<DamageTrigger>().empty());

  // A boss hurts a zombie twice as much as the hit says: 7 becomes 14.
  SceneObject& boss = Create("boss");
  boss.Add<Bossy>();
  EXPECT_EQ(Hit(clean, 7, boss)->ModifiedDamage, 14);
}

TEST_F(KindsTest, ARaisedZombieDrawsItsFoesWhileItStillClimbsOut) {
  AI& foe = Statue("Enemy-Satyr", {0, 0, 4});
  ASSERT_TRUE(StepUntil([&] { return TargetOf(foe) == &Hero().Object(); }));
  AI& zombie = Enemy("Enemy-Zombie", {0, 0, 10},
                     {{.Name = "skeleton-appear-from-ground"},
                      {.Name = "summoned"},
                      {.Name = "faction", .PlainObject = Faction::Humans}});
  // The hero is 4 m from the satyr and the zombie 6 m, so it isn't distance that makes him change
  // his target. The zombie's AI is still disabled at this moment and must draw him all the same.
  Step();
  EXPECT_FALSE(zombie.Enabled());
  EXPECT_EQ(TargetOf(foe), &zombie.Object());
}

TEST_F(KindsTest, AnInterceptorLungesOnceAtWhoeverComesWithinReach) {
  // A high level alone doesn't make an interceptor. The satyr below becomes one through the
  // override.
  EXPECT_FALSE(Enemy("Enemy-Satyr", {30, 0, 0}, {{.Name = "level", .Int = 9}}).Find<SatyrAI_Melee>()->CanIntercept());
  AI& satyr = Enemy("Enemy-Satyr", {0, 0, 6}, {{.Name = "can-intercept", .Bool = true}, {.Name = "target-range"}});
  Step(2 * Frame);
  EXPECT_FALSE(satyr.IsAttacking());

  // This leaves 2.7 m between them, which sets off the lunge that 6 m didn't.
  Hero().Tf().SetPosition({0, 0, 3.3f});
  Step(3 * Frame);
  EXPECT_EQ(Shows(satyr), "FlipAttack");
  EXPECT_TRUE(HeroIsHit(2));
  // The hero is put at the same 2.7 m again. Once the first attack is over, that distance must not
  // start another.
  Hero().Tf().SetPosition(satyr.Tf().Position() + Vec3{0, 0, -2.7f});
  ASSERT_TRUE(StepUntil([&] { return !satyr.IsAttacking(); }));
  Step(0.2);
  EXPECT_FALSE(satyr.IsAttacking());
}

TEST_F(KindsTest, ASatyrStrikesAsHeLandsFromALedge) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 1.3f}, {{.Name = "tutorial"}});
  EXPECT_EQ(satyr.Equipment()->RightArm().Item()->Durability()->Value(), 1);
  // His AI is switched off, so the blow can come only from the leap that is played by hand.
  satyr.SetEnabled(false);
  satyr.Find<SatyrAI_Melee>()->PlayLeapTakeOff(0.7f);
  // Waits exactly as long as the take-off was told to last, so that the landing follows it
  // directly.
  Step(0.7);
  EXPECT_TRUE(Finish(satyr.Find<SatyrAI_Melee>()->PlayLeapLanding()));
  // Exactly one hit: the landing must neither miss nor strike twice.
  ASSERT_EQ(Taken.size(), 1u);
  EXPECT_EQ(Taken[0].ValidationArgs->OriginalDamage, 2);
}

TEST_F(KindsTest, ASentryShootsFromHisPostButNotThroughAFellow) {
  // The zombie stands on the line between the archer at z = 12 and the hero.
  AI& fellow = Statue("Enemy-Zombie", {0, 0, 9});
  AI& archer = Enemy("Enemy-SatyrArcher", {0, 0, 12}, {{.Name = "stay"}, {.Name = "tutorial"}});
  Step(8);
  // The starting value is still there, so in 8 seconds he hasn't even begun an attack.
  EXPECT_EQ(archer.LastAttackStartedAt, -Infinity);

  fellow.Object().DestroyNow();
  // He is moved 2 m off his post. After the shot he must have found his way back to it.
  archer.Teleport({2, 0, 12});
  ASSERT_TRUE(HeroIsHit(15));
  EXPECT_EQ(Taken[0].ValidationArgs->OriginalDamage, 2);
  Step(3);
  EXPECT_LT(Distance(archer.Tf().Position(), {0, 0, 12}), 0.7);
}

TEST_F(KindsTest, AnArcherOnTheHerosSideShootsMonstersPastHim) {
  // The hero stands halfway between the ally and the boar, so each arrow has to pass him. The
  // layer of the bow is that of the hero's own weapons, and no hit on him may be recorded.
  AI& boar = Statue("Enemy-Boar", {0, 0, -3});
  AI& ally = Enemy("Enemy-Archer", {0, 0, 3}, {{.Name = "faction", .PlainObject = Faction::Humans}, {.Name = "stay"}});
  EXPECT_EQ(ally.RangedWeaponInHand()->Object().Layer(), Layers::Index("player-weapon"));
  EXPECT_TRUE(StepUntil([&] { return boar.Health()->NormalizedValue() < 1; }, 20));
  EXPECT_TRUE(Taken.empty());
}

TEST_F(KindsTest, ArchersBackAwayFromWhoComesCloseAndSatyrsAlsoKick) {
  AI& brigand = Enemy("Enemy-Archer", {0, 0, 1}, {{.Name = "target-player"}});
  // He starts 1 m away and must have brought more than 3 m between them in 4 seconds.
  EXPECT_TRUE(StepUntil([&] { return !brigand.IsTargetWithin(3); }, 4));
  brigand.Object().DestroyNow();

  AI& satyr = Enemy("Enemy-SatyrArcher", {0, 0, 4}, {{.Name = "target-player"}});
  // This condition also moves the hero: while the satyr is in battle he is kept 2 m away on the
  // same side, so backing off doesn't help. Only a kick as the latest hit ends the wait.
  auto isKicked = [&] {
    if (satyr.StateMachine().IsIn<EnemyController::State_Battle>())
      Hero().Tf().SetPosition(satyr.Tf().Position() + Normalized(Position() - satyr.Tf().Position()) * 2);
    return !Taken.empty() && Taken.back().CustomData().Has<KickAttackTag>();
  };
  EXPECT_TRUE(StepUntil(isKicked, 30));
}

TEST_F(KindsTest, ACasterShootsAtWhereItsTargetStoodAndMarksTheWay) {
  // The settings are changed on a copy, so the loaded bow stays as it is for others.
  const Ptr<WeaponData> staff = Assets::Copy(*Load<WeaponData>("Item-SatyrBow"));
  Configure(*staff, R"({"itemCategory": "Staff", "rightHandAttackAnimations": ["Release"]})");
  AI& satyr = Enemy("Enemy-SatyrArcher", {0, 0, 6}, {{.Name = "stay"}});
  satyr.Equipment()->LeftArm().Equip(nullptr);
  satyr.Equipment()->RightArm().Equip(staff);
  ASSERT_TRUE(StepUntil([&] { return Shows(satyr) == "Release"; }));
  EXPECT_FLOAT_EQ(satyr.Tf().LocalScale().X, 1.05f);
  auto isIndicator = [](Ref<SceneObject> root) { return root->Name == "aim indicator"; };
  EXPECT_TRUE(std::ranges::any_of(Scenes::Active().Roots(), isIndicator));

  // The hero steps to the satyr's side after the aim is taken. A shot that followed him would fly
  // along X and give a product near 0, while one at his old place flies along -Z and gives about
  // 1.
  Hero().Tf().SetPosition({6, 0, 6});
  ASSERT_TRUE(StepUntil([] { return !Projectile::Flying().empty(); }, 1));
  EXPECT_GT(Dot(Normalized(Flat(Projectile::Flying()[0]->Velocity)), -Vec3::Forward), 0.95);
}

TEST_F(KindsTest, TheTutorialArcherFallsBackOnePointForEachApproach) {
  const Vec3 points[]{{0, 0, 16}, {10, 0, 16}};
  auto& spawner = *Spawn("EnemySpawner", {0, 0, 6}).Find<AsyncObjectSpawner>();
  spawner.TemplateAddress = "Enemy-SatyrArcher";
  spawner.Overrides.Set({.Name = "stay"});
  Transform &first = Create("first").Tf(), &second = Create("second").Tf();
  first.SetPosition(points[0]);
  second.SetPosition(points[1]);
  Configure(Create("lesson").Add<SatyrAI_Archer_TutorWayPoints>(),
            R"({"spawner": "0", "distanceToTarget": 4, "wayPoints": ["1", "2"]})", {&spawner, &first, &second});
  // The satyr comes from a real spawner, so the lesson has to find him through it once spawning is
  // completed.
  ArcherAI& satyr = *Finish(spawner.WhenCompleted())->Find<ArcherAI>();
  Step(2);
  EXPECT_FALSE(satyr.IsRunning());

  auto approach = [&] {
    // 3 m is inside the distanceToTarget of 4, while the hero's first place was 6 m away and made
    // nobody run.
    Hero().Tf().SetPosition(satyr.Tf().Position() - Vec3{0, 0, 3});
    // The answer is kept before waiting for the end of the run, since afterwards he stands still
    // in either case.
    const bool runs = StepUntil([&] { return satyr.IsRunning(); }, 0.5);
    StepUntil([&] { return !satyr.IsRunning(); });
    Step();
    return runs;
  };
  for (Vec3 point : points) {
    EXPECT_TRUE(approach());
    EXPECT_LT(Distance(satyr.Tf().Position(), point), 1.7);
  }
  // Both points are used up, so he stands his ground when the hero comes a third time.
  EXPECT_FALSE(approach());
}
