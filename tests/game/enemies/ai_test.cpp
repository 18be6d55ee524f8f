/*
 * Plays short scenes, mostly between the hero and one or a few enemies, and checks how they end:
 * who moved, who was hurt and who noticed whom. A scene puts its enemies at set places, lets time
 * run with Step or StepUntil, and then reads positions, health and animations. Attack vetoes and
 * turns are static and shared by every AI, so the test that sets them also has to take them away.
 * Several loops destroy their enemies or move the scene, so that one round doesn't disturb the
 * next.
 */
#include "engine/camera/camera.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/damage/out_of_bounds_tag.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/enemies/controller/enemy_states.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/framework/enemy_rest.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/defence/block_tags.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Stands in for an attacker's weapon and counts how often it is told that its blow was blocked.
struct Recoils : Component, IBlockableAttacker {
  void Blocked(DamageValidationEventArgs&) override { ++Count; }
  int Count = 0;
};

struct AiTest : EnemyTest {
  // Makes a satyr that holds its shield up. Its 1000 health outlasts the blows of 100, and without
  // modifiers the result can be compared with the shield's base reduction. The half second lets
  // the pose take hold before anything strikes.
  static AI& Guard(Vec3 position) {
    AI& satyr = Statue("Enemy-Satyr", position, {{.Name = "health", .Int = 1000}});
    satyr.Equipment()->DisableModifiers = true;
    satyr.Equipment()->LeftArm().Equip(Load<WeaponData>("Item-WickerShield"));
    satyr.Animator()->Play("Armed-Shield-Block", 1);
    Step(0.5);
    return satyr;
  }
};
}  // namespace

TEST_F(AiTest, IsParkedFarFromTheHeroAndTakesItsAgentAlongWhenItGoes) {
  // Both boars have the hero as their target, so only the distance can keep the first from
  // walking. The second is even farther away, but its override switches that check off.
  AI& boar = Enemy("Enemy-Boar", {0, 0, 21}, {{.Name = "target-player"}});
  AI& restless = Enemy("Enemy-Boar", {0, 0, -30}, {{.Name = "target-player"}, {.Name = "DistanceCheckerDisabler"}});
  Step(3);
  EXPECT_NEAR(boar.Tf().Position().Z, 21, 0.01);
  EXPECT_FALSE(boar.Mover()->Enabled());
  EXPECT_GT(restless.Tf().Position().Z, -28);

  // This leaves 19 m between them instead of 21, which is enough to wake the boar.
  Hero().Tf().SetPosition({0, 0, 2});
  Step(3);
  EXPECT_LT(boar.Tf().Position().Z, 17);

  // A Ref turns false when its object is gone, so it can show that the agent went with the boar.
  // Destroy isn't immediate, hence the two frames.
  const Ref<NavAgent> agent = boar.Mover();
  boar.Object().Destroy();
  Step(2 * Frame);
  EXPECT_FALSE(agent);
  EXPECT_EQ(AI::Instances(), std::vector<Ref<AI>>{&restless});
}

TEST_F(AiTest, RestsOutOfSightUntilItIsHurtOrTheHeroComes) {
  AI& satyr = Enemy("Enemy-Satyr", {0, 0, -35});
  AI& boar = Enemy("Enemy-Boar", {30, 0, -35});
  Step(2.5);
  ASSERT_TRUE(satyr.Find<EnemyRest>()->IsResting() && boar.Find<EnemyRest>()->IsResting());

  // Killed while it rests, so that the hero's coming would wake it along with the satyr if death
  // didn't count.
  boar.Health()->Kill();
  Hero().Tf().SetPosition({0, 0, -31});
  EXPECT_TRUE(StepUntil([] { return Hero().Health()->NormalizedValue() < 1; }, 20));
  // The weapon has to be back in the hand after the rest, not left where it was when the satyr was
  // put to sleep.
  const NpcEquipment::Slot& arm = satyr.Equipment()->RightArm();
  EXPECT_LT(Distance(arm.Instance()->Tf().Position(), arm.Holder()->Position()), 0.001);
  EXPECT_FALSE(boar.Animator()->Animator().Enabled()) << "the dead stay ragdolls";
}

TEST_F(AiTest, VetoesAndHoldsKeepItFromStriking) {
  AI& boar = Enemy("Enemy-Boar", {0, 0, 2});
  // A veto that throws counts as no veto: the attack stays allowed, and the error is reported
  // once.
  AI::AttackVetoes.Set("broken", [](AI&, SceneObject&) -> bool { throw std::runtime_error("abstains"); });
  EXPECT_TRUE(boar.MayAttack(Hero().Object()));
  EXPECT_EQ(TakeErrors().size(), 1u);
  AI::AttackVetoes.Clear();

  AI::AttackTurns.Set("truce", [](AI&, SceneObject&) { return false; });
  Step(4);
  // The time is still at the value that means no attack has ever started, so the refused turn
  // stopped the beginning of the blow and not just its harm.
  EXPECT_EQ(boar.LastAttackStartedAt, -Infinity);

  AI::AttackTurns.Remove("truce");
  ASSERT_TRUE(StepUntil([&] { return boar.Animator()->Is("attack"); }));
  // The attack has begun but not yet landed. The blocker must take the harm out of a blow that is
  // already under way, as the hero's full health after four seconds shows.
  boar.AttackBlocker.Activate("stone");  // during the blow
  Step(4);
  EXPECT_EQ(Hero().Health()->NormalizedValue(), 1);
  boar.AttackBlocker.TryDeactivate("stone");
  EXPECT_TRUE(StepUntil([] { return Hero().Health()->NormalizedValue() < 1; }));
}

TEST_F(AiTest, ARaisedShieldStopsWhatComesFromTheFront) {
  const float reduction = Load<WeaponData>("Item-WickerShield")->BaseBlockingDamageReduction();
  const AnimationTags breaker{.Tags = AnimationTags::Tag::ShieldBreak};
  struct Case {
    const char* What;
    // The satyr stands at 10 and faces towards smaller Z, so 9 is before its shield and 11 behind
    // its back.
    float AttackerZ;
    Tags Kind;
    float Reduction;
    bool IsBlocked, Recoils;
    std::string_view Reaction;
  };
  // Being blocked and throwing the attacker back are separate: a half piercing blow is blocked at
  // half the reduction, yet its attacker doesn't recoil. A kick isn't blocked at all and does its
  // full damage, but the satyr still answers with a move of its shield.
  const Case cases[]{
      {"from the front", 9, {}, reduction, true, true, "Armed-Shield-Block-GetHit"},
      {"from behind", 11, {}, 0, false, false, "Armed-GetHit-B1"},
      {"unblockable", 9, {UnblockableTag{}}, 0, false, false, "Armed-GetHit-F"},
      {"half piercing", 9, {PierceShieldTag{0.5f}}, reduction / 2, true, false, "Armed-Shield-Block-GetHit"},
      {"a breaker", 9, {breaker}, reduction, true, true, CharacterBase::ShieldGuardBreakState.Text()},
      {"a kick", 9, {Make<KickAttackTag>(Vec3::Forward)}, 0, false, false, "Armed-Shield-Knockback"},
  };
  for (const Case& c : cases) {
    AI& satyr = Guard({0, 0, 10});
    SceneObject& attacker = Create("attacker");
    attacker.Tf().SetPosition({0, 0, c.AttackerZ});
    // Each case has a new attacker, so its count starts from 0.
    const Recoils& recoils = attacker.Add<Recoils>();

    const auto hit = Hit(satyr, 100, attacker, c.Kind);
    Step(0.2);
    // With a reduction of 0.4, for example, 100 would become 60, and 80 when half of it is
    // pierced. The tolerance allows for rounding to whole numbers, which shifts the result by up
    // to 0.5.
    EXPECT_NEAR(hit->ModifiedDamage, 100 * (1 - c.Reduction), 0.51) << c.What;
    EXPECT_EQ(hit->CustomData.Has<AttackBlockedWithShieldTag>(), c.IsBlocked) << c.What;
    // The flag is compared as 0 or 1, so a blow that is reported twice fails as well.
    EXPECT_EQ(recoils.Count, c.Recoils) << c.What;
    // Only the beginning has to match, since what is shown may go on after the name of the move.
    EXPECT_TRUE(Shows(satyr).starts_with(c.Reaction)) << c.What << ": " << Shows(satyr);
    satyr.Object().DestroyNow();
  }
}

TEST_F(AiTest, AShieldCatchesTheArrowThatWouldHaveMetIt) {
  AI& satyr = Guard({0, 0, 10});
  const auto shield = satyr.Equipment()->LeftArm().Instance()->FindAllBelow<Collider>();
  const Vec3 middle = shield.at(0)->WorldBounds().Center();
  // Takes the point where the arrow is and its velocity. The satyr's own collider is passed along
  // because the shield only counts when it is met before the body.
  auto catches = [&](Vec3 point, Vec3 flight) {
    return AI::ShieldCatches(shield, satyr.Controller(), point, flight, satyr.Tf().Position(), AI::ShieldReachMetres);
  };
  // At 9.7 the arrow is 0.3 m before the satyr and flies towards it. The last case comes from
  // 10.3, behind its back, in the opposite direction.
  EXPECT_TRUE(catches({middle.X, middle.Y, 9.7f}, {0, 0, 30}));
  EXPECT_FALSE(catches({middle.X, 0.1f, 9.7f}, {0, 0, 30})) << "below it";
  EXPECT_FALSE(catches({middle.X, middle.Y, 10.3f}, {0, 0, -30})) << "the body is met first";
}

TEST_F(AiTest, KicksAndShovesMoveItOnce) {
  AI& boar = Statue("Enemy-Boar", {0, 0, 10});
  boar.FindBelow<Animator>()->Speed = 0;  // so that its flinch doesn't move it
  // Both hits carry the same tag object, which makes them one kick. It pushes the boar 1.25 m,
  // from 10 to 11.25; a second push would carry it well beyond that.
  const Ptr<KickAttackTag> kick = Make<KickAttackTag>(Vec3{0, 0, 3});
  Hit(boar, 1, Hero().Object(), {kick});
  Hit(boar, 1, Hero().Object(), {kick});
  Step(1);
  EXPECT_NEAR(boar.Tf().Position().Z, 11.25, 0.02);

  // The near side of the box is at X = 3 - 0.5 = 2.5, and it reaches from Z = 9 to 13, so the boar
  // at 11.25 can't slip past. It has to stop with its middle one radius short of the box.
  Box({3, 1, 11}, {1, 2, 4});
  int moves = 0;
  // Returning false when a side is touched ends the shove, so the boar doesn't go on pressing
  // against the box. The count of moves shows that it ended early.
  Finish(boar.Shove({6, 0, 0}, 1, {&boar, [&](MoveFlags met) {
                                     ++moves;
                                     return !Has(met, MoveFlags::Sides);
                                   }}));
  EXPECT_NEAR(boar.Tf().Position().X, 2.5f - boar.ControllerRadius(), 0.05);
  EXPECT_LT(moves, 25);
}

TEST_F(AiTest, AKickBouncesOffOneThatStandsFirm) {
  AI& boar = Configure(Statue("Enemy-Boar", {0, 0, 10}), R"({"knockBackKickAttacker": true})");
  boar.FindBelow<Animator>()->Speed = 0;
  const Recoils& kicker = Create("kicker").Add<Recoils>();
  Hit(boar, 1, kicker.Object(), {Make<KickAttackTag>(Vec3::Forward)});
  Step(1);
  // The kicker is told once, as if its kick had met a shield, and the boar keeps its place.
  EXPECT_EQ(kicker.Count, 1);
  EXPECT_NEAR(boar.Tf().Position().Z, 10, 0.02);
}

TEST_F(AiTest, ItsBlowsFillTheirShapes) {
  struct Case {
    std::string_view Shape;
    Vec3 Offset;  // of the hero from the area, which is 2 wide and 6 long
    bool Hits;
  };
  // The box reaches 1 m to the sides and 3 m along Z, so a hero 1.8 m aside is missed and one at
  // its end is touched. The round shapes ignore the proportions of the area: both reach the hero
  // at 1.8 m aside but not at 3 m ahead.
  const Case cases[]{{"Box", {0, 0, 3}, true},     {"Box", {1.8f, 0, 0}, false},      {"Sphere", {1.8f, 0, 0}, true},
                     {"Sphere", {0, 0, 3}, false}, {"Explosion", {1.8f, 0, 0}, true}, {"Explosion", {0, 0, 3}, false}};
  auto& attacker = *Statue("Enemy-Boar", {0, 0, 10}).Find<MeleeAttacker>();
  Transform& area = Create("area").Tf();
  area.SetLocalScale({2, 1, 6});
  for (const Case& c : cases) {
    // The hit area "0" is the first of the objects handed over after the text.
    Configure(attacker, fmt::format(R"({{"shape": "{}", "hitArea": "0"}})", c.Shape), {&area});
    // The area moves and the hero stays. Subtracting the offset puts the hero at that offset as
    // seen from the area, which is raised to the height of his body.
    area.SetPosition(Position() + Vec3::Up - c.Offset);
    const int before = Hero().Health()->Value();
    attacker.HitColliders();
    EXPECT_EQ(Hero().Health()->Value() < before, c.Hits) << c.Shape << " " << c.Offset.X;
  }
}

TEST_F(AiTest, ItFollowsALinkOverAGapInTheMesh) {
  SceneObject& gap = Create("gap");
  // Inactive while it is being built, so that the obstacle and the link come to life with their
  // final sizes and ends.
  gap.SetActive(false);
  gap.Tf().SetPosition({0, 0, 8});
  gap.Add<NavObstacle>().Size = {100, 4, 1};
  auto& link = gap.Add<NavLink>();
  // The ends count from the gap, so the link runs from Z = 6.5 to 9.5 at X = 4, across the
  // obstacle, which is 100 m wide and can't be walked around.
  link.Start = {4, 0, -1.5f};
  link.End = {4, 0, 1.5f};
  gap.SetActive(true);
  Step(0.2);
  AI& satyr = Enemy("Enemy-Satyr", {0, 0, 16}, {{.Name = "target-player"}});
  ASSERT_TRUE(StepUntil([&] { return satyr.Tf().Position().Z < 8; }));
  // The straight way would cross at X = 0, so being this far aside shows that it took the link.
  EXPECT_GT(satyr.Tf().Position().X, 2);
  EXPECT_TRUE(StepUntil([&] { return satyr.IsTargetWithin(3); }, 4));
}

TEST_F(AiTest, TheArrowThatKillsItThrowsItsBody) {
  for (auto kind : {"Enemy-Satyr", "Enemy-Boar", "Enemy-Hound"}) {
    AI& enemy = Statue(kind, {0, 0, 10});
    // The arrow starts 3 m to the side and flies along X, so the body has to be thrown along X
    // too.
    auto& arrow = *Spawn("Projectile-Arrow", {-3, 0.8f, 10}).Find<Projectile>();
    arrow.Damage = {{DamageType::Pierce, 1000}};
    arrow.Shoot({32, 0, 0});
    ASSERT_TRUE(StepUntil([&] { return !enemy.Health()->IsAlive(); }, 1)) << kind;
    Step(3);
    const Vec3 body = enemy.RagdollCenter()->Tf().Position();
    EXPECT_GT(body.X, 0.3) << kind;
    EXPECT_LT(body.X, 8) << kind;
    // Bones that stay near the middle show that the blow didn't tear the ragdoll apart.
    for (auto bone : enemy.Bodies()) EXPECT_LT(Distance(bone->Tf().Position(), body), 1.3) << kind;
    enemy.Object().DestroyNow();
  }
}

TEST_F(AiTest, AHitAlarmsTheNeighboursUnlessItIsQuiet) {
  for (bool quiet : {true, false}) {
    // The second round is played 20 m away, because the boars of the first still stand.
    Hero().Tf().SetPosition({0, 0, quiet ? 0.f : -20.f});
    const Vec3 here = Position();
    AI& victim = Statue("Enemy-Boar", here + Vec3{0, 0, 9});
    // This one is 12.7 m from the victim and 9 m from the hero, the stranger 15 m and 12 m. Only
    // the nearer one is within call.
    AI& neighbour = Statue("Enemy-Boar", here + Vec3{9, 0, 0});
    AI& stranger = Statue("Enemy-Boar", here + Vec3{-12, 0, 0});
    Hit(victim, 1, Hero().Object(), quiet ? Tags{QuietHitTag{}} : Tags{});
    EXPECT_EQ(TargetOf(victim), &Hero().Object());
    EXPECT_EQ(TargetOf(neighbour), quiet ? nullptr : &Hero().Object());
    EXPECT_EQ(TargetOf(stranger), nullptr);
  }
}

TEST_F(AiTest, ItsDamageIsFixedScaledAndInAFrenzyTurnedOnItsOwnSide) {
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 10});
  AI& foe = Ally({0.5f, 0, 9});
  AI& fellow = Statue("Enemy-Zombie", {-0.5f, 0, 9});
  MeleeAttacker& fist = *satyr.Find<MeleeAttacker>();
  fist.Damages = {{DamageType::Strike, 5}, {DamageType::Slash, 1}};
  // Counts from full health, so the numbers add up over the whole test.
  auto lost = [](AI& one) { return one.Health()->MaxValue() - one.Health()->Value(); };

  // The set remembers who was struck. Two passes of one swing therefore cost the foe 5 + 1 = 6 and
  // not 12.
  MeleeAttacker::HitSet swing;
  fist.HitColliders({.Set = &swing});
  fist.HitColliders({.Set = &swing});
  EXPECT_EQ(std::pair(lost(foe), lost(fellow)), std::pair(6, 0));

  satyr.OwnSideHits.Activate("frenzy");
  satyr.OutgoingDamageScaler.Set("rage", 2.5f);
  fist.HitColliders();
  // In the frenzy even a hit of fixed damage leaves the foe alone, so his loss stays at 6.
  Hit(foe, 9, satyr.Object(), {FixedDamageTag{9}});
  EXPECT_EQ(std::tuple(lost(foe), lost(fellow), lost(satyr)), std::tuple(6, 12 + 2, 0));  // halves are rounded to even

  satyr.OwnSideHits.TryDeactivate("frenzy");
  satyr.OutgoingDamageScaler.Clear();
  // The fixed 10 is shared out in proportion to the damages, and stun has no part in it: slash
  // gets 10 * 30 / 40 = 7.5, rounded to 8, and pierce 10 * 10 / 40 = 2.5, rounded to 2.
  satyr.FixedHitAmount = [] { return 10; };
  MeleeWeapon& blade = *satyr.Equipment()->RightArm().Model<MeleeWeapon>();
  blade.OverrideDamages = {{DamageType::Slash, 30}, {DamageType::Pierce, 10}, {DamageType::Stun, 50}};
  EXPECT_EQ(foe.Health()->TakeDamage(1, blade, {DamageType::Slash})->ModifiedDamage, 8);
  EXPECT_EQ(foe.Health()->TakeDamage(1, blade, {DamageType::Pierce})->ModifiedDamage, 2);
}

TEST_F(AiTest, RewardsDependOnWhoDiedAndHow) {
  struct Case {
    const char* What;
    SpawnOverride Override;
    float ExpScale;
    Tags Death;
    int Experience;
    bool LeavesGold;
  };
  // One that falls out of the world still gives experience, but no gold. A scale of 3 makes 6 of
  // the 4, not 12.
  const Case cases[]{
      {"plain", {}, 1, {}, 4, true},
      {"scaled", {}, 3, {}, 6, true},
      {"fallen out", {}, 1, {OutOfBoundsTag{}}, 4, false},
      {"summoned", {.Name = "summoned"}, 1, {}, 0, false},
      {"barren", {.Name = "no-drop"}, 1, {}, 0, false},
      {"an ally", {.Name = "faction", .PlainObject = Faction::Humans}, 1, {}, 0, false},
  };
  for (const Case& c : cases) {
    // The totals go on growing from case to case, so each is measured from its own start.
    const auto [experience, gold] = std::pair(Experience(), Gold());
    AI& boar = Statue("Enemy-Boar", {0, 0, 4}, {c.Override});
    boar.ExpScale.Set("mode", c.ExpScale);
    boar.Health()->Kill(c.Death);
    Step(4);
    EXPECT_EQ(Experience() - experience, c.Experience) << c.What;
    EXPECT_EQ(Gold() > gold, c.LeavesGold) << c.What;
  }
}

TEST_F(AiTest, OneThatIsKilledWhileItRisesStaysDead) {
  AI& zombie = Enemy("Enemy-Zombie", {0, 0, 3}, {{.Name = "skeleton-appear-from-ground"}});
  Step(0.5);
  // The zombie is still rising. When that ends, it must not switch the dead one on again.
  zombie.Health()->Kill({TickDamageType::Dot});
  Step(3);
  EXPECT_FALSE(zombie.Enabled());
}

TEST(EnemyLeash, GivesUpByDistanceFromHomeAndFromTheTarget) {
  struct Case {
    float FromHome, FromTarget;
    bool Fighting, GivesUp;
  };
  // The limits themselves are still allowed: 25 from home, or 25 + 10 = 35 while fighting. With
  // the target 21 away, beyond the 20, the enemy at 3 from home gives up and the one at 2 doesn't.
  for (auto [home, target, fighting, givesUp] : {Case{25, 10, false, false},
                                                 {26, 10, false, true},
                                                 {35, 3, true, false},
                                                 {36, 3, true, true},
                                                 {3, 21, true, true},
                                                 {2, 21, false, false}})
    EXPECT_EQ(EnemyLeash::ShouldGiveUp(home, target, fighting, 25, 10, 20, 2), givesUp) << home << " " << target;
}

TEST_F(AiTest, InSightItWalksHomeAndKeepsItsWoundsOrStaysWhereItIsStuck) {
  Camera::Main()->Object().DestroyNow();  // without a camera, everything counts as seen
  for (std::string_view kind : {"Enemy-Boar", "Enemy-Zombie", "Enemy-Satyr", "Enemy-Archer"}) {
    AI& enemy = Enemy(kind, {10, 0, -12});
    EnemyLeash& leash = enemy.Leash();
    // Home is 28 m away, beyond what the leash allows, so the enemy turns back by itself.
    leash.SetHome({10, 0, 16});
    enemy.Health()->SetValue(5);
    ASSERT_TRUE(StepUntil([&] { return leash.IsReturning(); })) << kind;
    ASSERT_TRUE(StepUntil([&] { return !leash.IsReturning(); }, 30)) << kind;
    EXPECT_NEAR(enemy.Tf().Position().Z, 16, 2.1) << kind;
    // Gives a healing on arrival the time to show, since the 5 health must remain.
    Step(0.5);
    EXPECT_EQ(enemy.Health()->Value(), 5) << kind;
    enemy.Object().DestroyNow();
  }

  AI& boar = Enemy("Enemy-Boar", {10, 0, -12});
  boar.Leash().SetHome({10, 0, 16});
  Box({10, 1, -9}, {40, 2, 1});  // the boar's path doesn't take this wall into account
  Step(7);
  EXPECT_FALSE(boar.Leash().IsReturning());
  // Its home has moved to its own side of the wall, so it won't try the same way again, and it can
  // notice targets once more.
  EXPECT_LT(boar.Leash().Home().Z, -9);
  EXPECT_FALSE(boar.TargetFinder()->Blindness.IsActive());
}

TEST_F(AiTest, OutOfSightItIsPutHomeOnceTheHeroHasLeftThatPlace) {
  // The hero stands 2 m from the boar's home, where its sudden appearance would be noticed.
  Hero().Tf().SetPosition({10, 0, 14});
  AI& boar = Enemy("Enemy-Boar", {10, 0, -20});
  boar.Leash().SetHome({10, 0, 16});
  Box({10, 1, -17}, {40, 2, 1});  // the boar's path doesn't take this wall into account
  Step(7);
  EXPECT_LT(boar.Tf().Position().Z, -17);
  Hero().Tf().SetPosition({-30, 0, 14});
  // The boar can't have walked 36 m past the wall in this time, so it was put there.
  Step(3);
  EXPECT_NEAR(boar.Tf().Position().Z, 16, 2.1);
}

TEST_F(AiTest, OneThatGetsBelowTheLandIsPutBack) {
  // One starts on the land and is moved below it, the other is spawned below it.
  for (const float startsAt : {0.f, -9.f}) {
    AI& satyr = Enemy("Enemy-Satyr", {8, startsAt, 16});
    Step(0.5);
    if (startsAt == 0) satyr.Teleport({8, -4, 16});
    EXPECT_TRUE(StepUntil([&] { return satyr.Tf().Position().Y < -10; })) << "it falls";
    EXPECT_TRUE(StepUntil([&] { return satyr.Tf().Position().Y > -0.5f; }, 5));
    Step(1);
    EXPECT_NEAR(satyr.Tf().Position().Y, 0, 0.2);
  }

  AI& ally = Ally({-8, 0, 16});  // he has followed the hero down from the mountains
  // Home is 20 m above him, and that alone must not pass for a fall.
  ally.Leash().SetHome({9, 20, 9});
  Step(1);
  EXPECT_LT(Distance(ally.Tf().Position(), {-8, 0, 16}), 1);
}

TEST_F(AiTest, AStateThatWaitsForARefusedMoveIsReported) {
  // Asks for the same locked move in every update and returns itself, so it never leaves by its
  // own choice while the move is refused.
  struct Repeating : StateBase {
    StateBase* Update() override {
      Owner()->Animator()->PlayLocked("Attack1");
      return this;
    }
  };
  StateMachine& machine = Enemy("Enemy-Zombie", {0, 0, 9}).StateMachine();
  // Pinned, so that nothing else leads the machine out of the state during the six seconds.
  machine.Pin(&machine.AddState<Repeating>());
  machine.GoTo(machine.PinnedState);
  Step(6);
  const auto errors = TakeErrors();
  // The state asks in every frame, but the report comes once.
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_NE(errors[0].find("Repeating waits for \"Attack1\""), std::string::npos) << errors[0];
}
