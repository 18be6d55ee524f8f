/*
 * Stages small encounters between freshly made characters and checks what blows, parries,
 * executions and death do to them. The tests get their men from Man and mostly hand damage with
 * tags straight to a Health, so no weapon has to swing. Frames pass only when a test asks for
 * them, and calls without a step between them fall into the same frame, which several cases rely
 * on. The results are read from the name of the current animation, the state of the character and
 * the pop-ups in the lasting scene.
 */
#include "engine/camera/camera.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/text/ui_text.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/player/defence/block_tags.hpp"
#include "tests/game/combat/combat_test.hpp"

namespace {
using Characters = CombatTest;
using Tag = AnimationTags::Tag;

AnimationTags Heavy(Tag more = Tag::None) { return {{}, Tag::HeavyAttack | more}; }
std::string_view Playing(CharacterBase& man) { return man.Animator()->GetCurrentAnimation().Text(); }
// Stands for any interruption: it overrides a locked layer, locks it in turn and starts again even
// if GetHit is already playing.
void Flinch(CharacterBase& man) {
  man.Animator()->Play({.Animation = "GetHit", .LockLayer = true, .IgnoreLocked = true, .TransitionToSelf = true});
}

std::vector<std::string> PopupTexts() {
  std::vector<std::string> texts;
  for (auto root : Scenes::Lasting().Roots())
    for (auto popup : root->FindAllBelow<DamagePopup>()) texts.emplace_back(popup->FindBelow<UiText>()->Text());
  // Sorted, so that comparisons don't depend on the order of the scene's roots.
  std::ranges::sort(texts);
  return texts;
}
std::vector<Vec3> PopupFeet() {
  std::vector<Vec3> feet;
  for (auto root : Scenes::Lasting().Roots())
    for (auto popup : root->FindAllBelow<DamagePopup>()) feet.push_back(popup->Tf().Position());
  return feet;
}
}  // namespace

TEST_F(Characters, AreThrownAsTheHeavyHitSays) {
  struct Case {
    Tags Hit;
    float AttackersYaw;
    bool IsImmune;
    std::string_view State;
  };
  // The victim faces +z and the attacker stands in front of him. A launch follows the way the
  // attacker faces, not where he stands: yaw 180 drives the victim towards -z, which is backward
  // for him, while yaw 30 drives him mostly along +z, so forward. FallBackwardTag overrules this.
  // Immunity stops the plain heavy hit but not the slam, and a stagger wins over a slam.
  const Case cases[] = {
      {{Heavy()}, 0, false, "HeavyHit-FromUp"},
      {{Heavy()}, 0, true, "Entry"},
      {{Heavy(Tag::SlamDown)}, 0, true, "HeavyHit-SlamDown"},
      {{Heavy(Tag::LaunchBack)}, 180, false, "HeavyHit-LaunchBackward"},
      {{Heavy(Tag::LaunchBack)}, 30, false, "HeavyHit-LaunchForward"},
      {{Heavy(Tag::LaunchBack), FallBackwardTag{}}, 30, false, "HeavyHit-LaunchBackward"},
      {{Heavy(Tag::Stagger | Tag::SlamDown)}, 0, false, "Armed-Shield-Knockback-Back2"},
      {{Heavy(Tag::SlamDown), AttackParriedEventTag{}}, 0, false, "Entry"},
  };
  for (const Case& given : cases) {
    CharacterBase &victim = Man(), &attacker = Man({0, 0, 2});
    attacker.Tf().SetRotation(Quat::Euler(0, given.AttackersYaw, 0));
    if (given.IsImmune) victim.HitReactionImmunity.Activate();
    victim.Health()->TakeDamage(1, By(attacker), given.Hit);
    Step(0.05);
    EXPECT_EQ(Playing(victim), given.State);
    EXPECT_EQ(victim.IsKnockedDown(), given.State.contains("Launch") || given.State.contains("Slam")) << given.State;
  }
}

TEST_F(Characters, AreKnockedDownOnceAFrame) {
  CharacterBase& man = Man();
  std::string heard;
  CharacterBase::S_KnockedDown.Add(&man, [&](CharacterBase&, const DamageTakenEventArgs&) { heard += "down "; });
  CharacterBase::S_KnockedDownAgain.Add(&man, [&](CharacterBase&, const DamageTakenEventArgs&) { heard += "again "; });
  auto slam = [&] { man.Health()->TakeDamage(1, nullptr, {Heavy(Tag::SlamDown)}); };
  slam();
  // Falls into the same frame as the first slam and raises neither event. The third comes half a
  // second later, while the man is still down, and counts as "again".
  slam();
  Step(0.5);
  slam();
  Step(4);
  EXPECT_EQ(heard, "down again ");
  EXPECT_FALSE(man.IsKnockedDown());
}

TEST_F(Characters, ReelOnlyInTheReactionToAStaggeringBlow) {
  CharacterBase& man = Man();
  auto strike = [&](Tags tags) { man.Health()->TakeDamage(1, nullptr, std::move(tags)); };
  const auto heavy = WeaponData::AttackType::Heavy;
  strike({WeaponData::AttackType::Light});
  strike({heavy, AttackBlockedEventTag{}});
  Flinch(man);
  EXPECT_FALSE(man.IsReeling());
  strike({heavy});
  // Two frames are too long a gap: the flinch that follows no longer counts as the reaction to
  // this blow.
  Step(2 * Frame);
  Flinch(man);
  EXPECT_FALSE(man.IsReeling());

  strike({heavy});
  Flinch(man);
  const double since = Time::Now();
  Step(0.3);
  // A second blow during the reeling must not restart it, so ReelingSince keeps the time of the
  // first.
  strike({heavy});
  Flinch(man);
  EXPECT_TRUE(man.IsReeling());
  EXPECT_EQ(man.ReelingSince, since);
  ASSERT_TRUE(StepUntil([&] { return !man.IsReeling(); }));
  Step(0.4);
  // The time counts from the end of the reeling, 0.4 s ago, which lies between the two limits.
  EXPECT_TRUE(man.HasReeledWithin(0.5f) && !man.HasReeledWithin(0.3f));
}

TEST_F(Characters, AnInterruptedKnockBackStunsNoFurther) {
  CharacterBase& man = Man();
  man.BreakBlockAnimations();
  ASSERT_TRUE(StepUntil([&] { return Playing(man) == "stun"; }));
  EXPECT_TRUE(man.IsBlockStunned());
  EXPECT_TRUE(StepUntil([&] { return !man.IsBlockStunned(); }));
  man.BreakBlockAnimations();
  // Breaks off the knock-back before it has reached its stun, which must not be left switched on.
  Flinch(man);
  Step();
  EXPECT_FALSE(man.IsBlockStunned());
  TakeWarnings();
}

TEST_F(Characters, AParryLeadsToARiposteThatTheVictimMayParryInTurn) {
  for (bool answers : {false, true}) {
    CharacterBase &hero = Man(), &victim = Man({2, 0, 0}, 250);
    victim.RiposteIncoming.Add(&victim, [answers](IncomingRiposte& riposte) { riposte.IsParried = answers; });
    Finish(hero.Parry(victim));
    // The riposte costs 100 points, or nothing if it is parried. The checks of place, facing and
    // released holds below apply to both outcomes.
    EXPECT_EQ(victim.Health()->Value(), answers ? 250 : 150);
    EXPECT_EQ(Playing(victim) == "core_main_riposte_getup_01", !answers);
    EXPECT_NEAR(victim.Tf().Position().X, 0.85f, 0.01f);
    EXPECT_NEAR(victim.Tf().Forward().X, -1, 0.01f);
    EXPECT_FALSE(victim.FinisherHold.IsActive() || victim.DeathDelayer.IsActive());
    EXPECT_FALSE(Physics::IsIgnored(*hero.Find<Collider>(), *victim.Find<Collider>()));
  }
}

TEST_F(Characters, AnExecutionKeepsItsVictimForItselfAndKillsEvenIfItIsInterrupted) {
  for (bool interrupted : {false, true}) {
    CharacterBase& hero = Man();
    auto& victim = Man<PlainEnemy>({0, 0, 1}, 500);
    Ref<SceneObject> killer;
    victim.Health()->Death.Add(&victim, [&](const DamageTakenEventArgs& hit) { killer = hit.Owner; });
    const Task<> execution = hero.InitiateRiposte(victim, true);
    // A blow from outside far exceeds the 500 points but has to leave one, so that the death still
    // belongs to the hero.
    victim.Health()->TakeDamage(9999);
    EXPECT_EQ(victim.Health()->Value(), 1);
    if (interrupted) Flinch(hero);
    Finish(execution);
    EXPECT_EQ(killer.Get(), &hero.Object());
  }
}

TEST_F(Characters, ARiposteEndsCleanlyWhenEitherIsDestroyed) {
  for (bool attackerGoes : {false, true}) {
    const Ref<CharacterBase> hero = &Man(), victim = &Man({0, 0, 1});
    const Task<> riposte = hero->InitiateRiposte(*victim, true);
    Step(0.1);
    (attackerGoes ? hero : victim)->Object().Destroy();
    Finish(riposte);
    // A victim that was destroyed passes at once. One that outlives its attacker must be released,
    // or it would stay held and unable to die.
    EXPECT_FALSE(victim && (victim->FinisherHold.IsActive() || victim->DeathDelayer.IsActive()));
  }
}

TEST_F(Characters, TheRagdollWaitsForTheDelayAndKeepsItsSpeed) {
  CharacterBase& man = Man({}, 100, "Human-Figure");
  Configure(man, R"({"ragdollRoot": "Hips", "bodies": ["Hips", "Chest"], "colliders": ["Hips", "Chest"]})");
  RigidBody& hips = *man.Bodies()[0];
  man.DeathDelayer.Activate("held");
  man.PrepareRagdoll();
  man.ActivateRagdoll();
  for (int frame = 0; frame < 10; ++frame) {
    // Moves the man by hand at 6 units a second, a speed that the hips must still have once the
    // ragdoll is let go.
    man.Tf().SetPosition(man.Tf().Position() + Vec3::Right * float(6 * Frame));
    Step();
  }
  EXPECT_TRUE(hips.IsKinematic());
  man.DeathDelayer.TryDeactivate("held");
  Step();
  EXPECT_FALSE(hips.IsKinematic() || man.Animator()->Animator().Enabled());
  EXPECT_GT(hips.Velocity().X, 1);
}

TEST_F(Characters, PopupsShowNumbersAndThreeWordsAtMost) {
  Create("camera").Add<Camera>().IsMain = true;
  Health& health = *Man({0, 0, 10}).Health();
  health.TakeDamage(12);
  health.TakeDamage(0);
  health.TakeDamage(1, nullptr, {FlinchHitTag{}});
  Step(0.7);
  EXPECT_EQ(PopupTexts(), std::vector<std::string>{"12"});
  Step(0.2);
  EXPECT_TRUE(PopupTexts().empty());

  health.TakeDamage(10);
  health.TakeDamage(7);
  Step(0.4);
  const auto feet = PopupFeet();
  ASSERT_EQ(feet.size(), 2u);
  EXPECT_GT(std::abs(feet[0].Y - feet[1].Y), 30) << "beside each other they would read as 107";
  Step(0.5);

  Health &neighbour = *Man({1, 0, 10}).Health(), &other = *Man({6, 0, 10}).Health();
  // Each word is asked for three times, twice over one man and once over another 1 unit away, but
  // shows once. The fourth word pushes out the oldest, "Head Shot". The man 5 units further on
  // shares neither limit.
  for (Name word : {Name("Head Shot"), Name("Ignored"), Name("Blocked"), Name("Pierced")}) {
    Step(0.1);
    for (Health* over : {&health, &health, &neighbour}) DamagePopup::SpawnWord(over, LocString("Master", word));
  }
  EXPECT_EQ(PopupTexts(), (std::vector<std::string>{"Blocked", "Ignored", "Pierced"}));
  DamagePopup::SpawnWord(&other, LocString("Master", "Ignored"));
  EXPECT_EQ(PopupTexts().size(), 4u) << "he stands apart";
  Step(1.5);
  EXPECT_TRUE(PopupTexts().empty());
}

TEST_F(Characters, HideNoWallByALimb) {
  Transform &striker = Man().Tf(), &victim = Man({0, 0, 4}).Tf();
  // This wall does stand between the two, but as a child of the striker it counts as part of him.
  Wall({0, 1, 1}, {1, 1, 0.2f}).Tf().SetParent(&striker);
  EXPECT_FALSE(IsWallBetween(striker, victim));
  Wall({0, 1, 2});
  EXPECT_TRUE(IsWallBetween(striker, victim));
}
