/*
 * Plays the hero's attacks from simulated button presses and time steps, then compares the swings
 * that came out with the damage dealt and the stamina spent. The base fixture listens to
 * AttackPlayed and stores the records it delivers, so a test can read the order of swings
 * afterwards. One derived fixture adds a worn sword; the bare-hand, bow and crate tests build on
 * the base directly. A typical test presses, steps the clock, waits until the hero is free and
 * then checks. Handlers on the attacker's events and heavy moves act as mechanics that rewrite,
 * defer or take over a press.
 */
#include "game/player/attack/player_attacker.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
using Kind = PlayerAttackKind;
using Names = std::vector<std::string_view>;

class Attacks : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    GiveStaminaOf105();
    // Stores a pointer to the record, not just its name, so that a test can later read the hand,
    // kind or weapon, or call ContinueIn on a swing under way.
    Attacker().AttackPlayed.Add(&Hero(), [this](PlayerAttackStart& start) { _played.push_back(&start); });
  }
  static PlayerAttacker& Attacker() { return Hero().Attacker(); }
  // Counted from full health, so the loss adds up over blows; a test with two blows has to
  // subtract the first.
  static int Lost(const Health& health) { return health.MaxValue() - health.Value(); }
  // Scales before it rounds: a price of 9 at 1.5 becomes 13.5 and is then rounded once to a whole
  // number.
  static int SwordPrice(float scale = 1) { return RoundToInt(float(Attacker().WeaponStaminaPrice()) * scale); }

  Names Played() const {
    Names names;
    for (const auto& start : _played) names.push_back(start->Animation.Text());
    return names;
  }
  // The wait comes before the tap, so delays in a row add up: 0.3 and then 0.1 put the second
  // press at least 0.4 s after the starting point.
  void TapAfter(double seconds, ControlId control) {
    Step(seconds);
    Tap(control);
  }
  std::vector<Ptr<PlayerAttackStart>> _played;
};

class SwordAttacks : public Attacks {
 protected:
  void SetUp() override {
    Attacks::SetUp();
    Wear("Item-Xiphos");
    Step(0.3);
  }
};

TEST_F(SwordAttacks, APressChangesThePoseByTheNextFrame) {
  const Transform& hand = Hero().Animator()->Animator().Bone(HumanBone::RightHand)->Tf();
  // Measuring moves the clock by one step. Called before the press it gives the sway of the idle
  // pose, called right after it the first reaction to the button.
  auto moveOfOneFrame = [&] {
    const Vec3 before = hand.Position();
    Step();
    return Distance(before, hand.Position());
  };
  for (ControlId press : {LightAttack, HeavyAttack}) {
    const float atRest = moveOfOneFrame();
    Hold(press);
    // The idle pose moves the hand as well, so the press has to beat it clearly: with 0.001 at
    // rest, the hand must move more than 0.004.
    EXPECT_GT(moveOfOneFrame(), 2 * atRest + 0.002f);
    EXPECT_TRUE(Hero().Animator()->Is("attack"));
    Release(press);
    StepUntilFree();
    // Lets the hand settle, or the next round would take the end of this swing for the movement at
    // rest.
    Step(0.5);
  }
}

TEST_F(SwordAttacks, LightAndHeavyBlowsHitOnceAndArePaidOnce) {
  Health& dummy = Dummy({0, 0, 1.6f});
  Tap(LightAttack);
  StepUntilFree();
  const int light = Lost(dummy);
  EXPECT_EQ(light, RoundToInt(Hero().Stats().HeroStatValue(HeroStat::AverageDamage)));
  EXPECT_EQ(StaminaSpent(), SwordPrice());

  Tap(HeavyAttack);
  StepUntil([&] { return Lost(dummy) > light; });
  // Whole points of damage make the ratio inexact. After a light blow of 20, a heavy one from 28.5
  // to 31.5 passes.
  EXPECT_NEAR(Lost(dummy) - light, 1.5 * light, 1.5);
  EXPECT_EQ(StaminaSpent(), SwordPrice() + SwordPrice(1.5f));
  StepUntilFree();
  EXPECT_EQ(Hero().Animator()->SpeedScaler.Count(), 0) << "a hit stop has left something behind";
}

TEST_F(SwordAttacks, PressesDuringASwingChainTheComboAndAPauseEndsIt) {
  Tap(LightAttack);
  TapAfter(0.1, LightAttack);  // too soon to count
  StepUntilFree();
  EXPECT_EQ(Played(), Names{"Hero-Light-1"});

  _played.clear();
  // Stops after 100 taps, about 5 s of game time, so a combo that never reaches four swings fails
  // the check below instead of looping for ever.
  for (int i = 0; i < 100 && _played.size() < 4; ++i) TapAfter(0.05, LightAttack);  // extra presses skip no combo step
  EXPECT_EQ(Played(), (Names{"Hero-Light-1", "Hero-Light-2", "Hero-Light-3", "Hero-Light-1"}));
  EXPECT_TRUE(_played[2]->IsLastComboStep());

  // The swing before this was Hero-Light-1, yet the heavy press begins with the first heavy
  // animation, not the second.
  TapAfter(0.3, HeavyAttack);
  Step(0.8);
  EXPECT_EQ(Played().back(), "Hero-Heavy-1");
}

TEST_F(SwordAttacks, APressAtTheEndOfASwingStillGoesOnWithTheCombo) {
  Tap(LightAttack);
  TapAfter(0.6, LightAttack);
  Step(1);
  EXPECT_EQ(Played(), (Names{"Hero-Light-1", "Hero-Light-2"}));
}

TEST_F(SwordAttacks, OfTwoPressesThatWaitTheLaterCounts) {
  // In the first row a heavy and then a light press wait behind the opening swing. The light one
  // replaces the heavy one, so Hero-Light-2 follows and no heavy blow is played; the second row is
  // the reverse.
  for (const auto [first, second, played] :
       {std::tuple{HeavyAttack, LightAttack, "Hero-Light-2"}, std::tuple{LightAttack, HeavyAttack, "Hero-Heavy-1"}}) {
    SCOPED_TRACE(played);
    _played.clear();
    Tap(LightAttack);
    TapAfter(0.3, first);
    TapAfter(0.1, second);
    // Long enough for the second blow to end and the chain to lapse, since the next round expects
    // to open with Hero-Light-1 again.
    Step(2);
    EXPECT_EQ(Played(), (Names{"Hero-Light-1", played}));
  }
}

TEST_F(SwordAttacks, AWaitingPressIsForgottenWhenItIsOldOrTheGuardGoesUp) {
  // A held animator keeps the press waiting. After 1.1 s it is too old to count, so letting go of
  // the animator starts nothing.
  Hero().Animator()->SetHeld(true);
  Tap(LightAttack);
  Step(1.1);
  Hero().Animator()->SetHeld(false);
  Step(0.2);
  EXPECT_TRUE(_played.empty());

  // The heavy blow starts and the light press waits behind it. Raising the guard drops both: one
  // record was played, and no stamina is gone because a blow is paid at its swing, not at the
  // press.
  Tap(HeavyAttack);
  TapAfter(0.26, LightAttack);
  Hold(Block);
  Step(1.5);
  EXPECT_EQ(_played.size(), 1u);
  EXPECT_TRUE(Playing().starts_with("Movement-Block")) << Playing();
  EXPECT_EQ(StaminaSpent(), 0) << "the blow was called off before its swing";
}

TEST_F(SwordAttacks, AStatueNeitherStrikesNorTurns) {
  // Stands to his right, so an attack that turned him towards it would bring the Z of his forward
  // vector from 1 to near 0.
  Dummy({1.5f, 0, 0});
  Step(0.5);
  Hero().Implementation(IPetrifiable{}).TryStart(0, 99, 1);
  Step();
  ASSERT_TRUE(Hero().IsPetrified());
  Tap(LightAttack);
  Attacker().Kick();
  Step(0.3);
  EXPECT_TRUE(_played.empty());
  EXPECT_NEAR(Hero().Tf().Forward().Z, 1, 0.01);
}

TEST_F(SwordAttacks, DodgesAndSprintsHaveAttacksOfTheirOwn) {
  // Shared by the three moves below. It needs _played to be empty at the start, because it reads
  // the first record, and it empties the list again at its end.
  auto expectSpecial = [&](Kind kind, bool isAfterDodge) {
    ASSERT_TRUE(StepUntil([&] { return !_played.empty(); }, 1));
    Push({});
    EXPECT_EQ(_played[0]->Kind, kind);
    EXPECT_EQ(_played[0]->IsAfterDodge, isAfterDodge);
    EXPECT_FALSE(Hero().Mover().IsSprinting());
    // Wipes out what the dodge or sprint has cost. The attack has started but is not yet paid, so
    // what is spent from here on is the blow alone.
    Hero().Stamina().Restore();
    Step(0.5);
    EXPECT_NEAR(StaminaSpent(), SwordPrice(1.5f), kind == Kind::Sprint ? 1 : 0);
    StepUntilFree();
    Step(0.5);
    _played.clear();
  };
  // With the stick at rest a dodge is a step back; the next block pushes the stick first and gets
  // a roll.
  Tap(Dodge);
  TapAfter(0.15, LightAttack);
  expectSpecial(Kind::StepBack, true);

  Push({0, 1});
  TapAfter(0.2, Dodge);
  TapAfter(0.2, LightAttack);
  expectSpecial(Kind::Roll, true);

  Push({0, 1});
  TapAfter(0.2, Sprint);
  TapAfter(0.5, LightAttack);
  expectSpecial(Kind::Sprint, false);
}

TEST_F(SwordAttacks, TwoWeaponsTakeTurns) {
  Hero().Equipment().EquipSecondaryHand(Give("Item-Xiphos"));
  Step(0.2);
  for (int i = 0; i < 100 && _played.size() < 3; ++i) TapAfter(0.05, LightAttack);
  ASSERT_EQ(_played.size(), 3u);
  // Expects right, left, right: the index 1 in the middle is the left hand's turn.
  for (size_t i = 0; i < 3; ++i) EXPECT_EQ(_played[i]->Hand, i == 1 ? WeaponData::Hand::Left : WeaponData::Hand::Right);
}

TEST_F(SwordAttacks, APressThatHadToWaitIsTheOtherWeaponsTurnToo) {
  Hero().Equipment().EquipSecondaryHand(Give("Item-Xiphos"));
  Step(0.2);
  // The pauses put the second press in the middle of the swing and near its end, and the last row
  // repeats the early one with a heavy blow, as the turn must pass in each case.
  for (const auto [pause, next] :
       {std::pair{0.3, LightAttack}, std::pair{0.6, LightAttack}, std::pair{0.3, HeavyAttack}}) {
    SCOPED_TRACE(pause);
    _played.clear();
    Tap(LightAttack);
    TapAfter(pause, next);
    Step(1.5);
    ASSERT_EQ(_played.size(), 2u);
    EXPECT_NE(_played[1]->Hand, _played[0]->Hand);
  }
}

TEST_F(SwordAttacks, TheRecordDecidesWhatIsPlayedAndDealt) {
  struct Word {};
  Health& dummy = Dummy({0, 0, 1.6f});
  Tags ofHit;
  // Copies the tags out of the event, since they are examined long after the hit is over.
  dummy.DamageTaken.Add(&dummy, [&](const DamageTakenEventArgs& hit) { ofHit = hit.CustomData(); });
  // A deferred heavy press must leave no trace, while the light one gets a new animation, three
  // times the damage, a tag and data for the hit.
  Attacker().AttackStarting.Add(HandlerPlace::Swap, &dummy, [](PlayerAttackStart& start) {
    if (start.Kind == Kind::Heavy) {
      start.Defer();
      return;
    }
    start.Animation = "Hero-Light-3";
    start.DamageScale *= 3;
    start.ExtraTags = AnimationTags::Tag::ShieldBreak;
    start.HitData.Add(Word{});
  });
  // Has to run after the handler above: a deferred press already counts as cancelled and passes,
  // so just the light one throws. TakeErrors therefore finds one error, and the blow still lands
  // with the changes made before the throw.
  Attacker().AttackStarting.Add(HandlerPlace::Swap, &dummy, [](PlayerAttackStart& start) {
    if (!start.IsCancelled) throw std::runtime_error("a broken mechanic");
  });

  // The free attack must survive the deferred heavy press and be used up by the light one, which
  // is why no stamina is spent and none is left over.
  Attacker().AllowFreeAttack(5);
  Tap(HeavyAttack);
  TapAfter(0.1, LightAttack);
  StepUntilFree();
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(Played(), Names{"Hero-Light-3"});
  EXPECT_NEAR(Lost(dummy), 3 * Hero().Stats().HeroStatValue(HeroStat::AverageDamage), 1);
  ASSERT_TRUE(ofHit.Has<Word>());
  EXPECT_TRUE(ofHit.Get<AnimationTags>()->Has(AnimationTags::Tag::ShieldBreak));
  EXPECT_EQ(StaminaSpent(), 0);
  EXPECT_FALSE(Attacker().HasFreeAttack());
}

TEST_F(SwordAttacks, ASwingGoesOnInTheStateThatAMechanicHandsIt) {
  Health& dummy = Dummy({0, 0, 1.6f});
  Tap(HeavyAttack);
  Step(0.15);
  const auto next = Hero().Animator()->Play({.Animation = "Hero-Light-2", .LockLayer = true, .IgnoreLocked = true});
  // Moves the running swing to the new state before it has hit. The blow still lands, and its
  // price stays that of the heavy attack it began as.
  _played.at(0)->ContinueIn(next, 0.2f);
  StepUntilFree();
  EXPECT_GT(Lost(dummy), 0);
  EXPECT_EQ(StaminaSpent(), SwordPrice(1.5f));
}

TEST_F(SwordAttacks, HeavyMovesAreAskedInTheirOrderUntilOneTakesThePress) {
  using enum HeavyMove;
  std::vector<HeavyMove> asked;
  std::optional<HeavyMove> taker;
  // Registered in a mixed-up order on purpose: the order of asking must come from the place of
  // each move, not from the order of the Set calls.
  for (HeavyMove place : {ChargedSwingArm, DoubleHeavy, WeaponThrow, PolliceVerso, Backstab})
    Attacker().HeavyActions().Moves(place).Set(&Hero(), [&, place](PlayerAttackStart&) {
      asked.push_back(place);
      return place == taker;
    });
  auto press = [&](ControlId control) {
    TapAfter(0.3, control);
    StepUntilFree();
    // Hands over the list and empties it in one go, so each press reports just the moves asked for
    // it.
    return std::exchange(asked, {});
  };
  EXPECT_TRUE(press(LightAttack).empty());
  taker = DoubleHeavy;
  // ChargedSwingArm is asked even though DoubleHeavy has taken the press, whereas PolliceVerso
  // below ends the round at once.
  EXPECT_EQ(press(HeavyAttack), (std::vector{Backstab, PolliceVerso, WeaponThrow, DoubleHeavy, ChargedSwingArm}));
  taker = PolliceVerso;
  EXPECT_EQ(press(HeavyAttack), (std::vector{Backstab, PolliceVerso}));
  taker.reset();
  Hero().Exhaustion().Exhaust();
  EXPECT_EQ(press(HeavyAttack), std::vector{PolliceVerso});
}

TEST_F(SwordAttacks, APressThatBecomesAnotherMoveKeepsItsStepOfTheChain) {
  bool parries = true;
  // The first press turns into a parry and plays nothing. If it had used up a step, the second
  // press would not play Hero-Heavy-1.
  Attacker().HeavyActions().Moves(HeavyMove::Parry).Set(&Hero(), [&](PlayerAttackStart& start) {
    if (parries) start.Cancel();
    return parries;
  });
  TapAfter(0.3, HeavyAttack);
  parries = false;
  TapAfter(0.3, HeavyAttack);
  EXPECT_EQ(Played(), Names{"Hero-Heavy-1"});
}

TEST_F(SwordAttacks, ALightBlowGlancesOffAWallUntilHeLearnsBetter) {
  // The box is 1 m deep around Z 1.1, so its near face is 0.6 m from the hero, within reach of the
  // blade.
  Box({0, 1.5f, 1.1f}, {6, 3, 1});
  auto recoils = [&] {
    TapAfter(0.5, LightAttack);
    const bool did = StepUntil([] { return Playing().contains("recoil"); }, 0.6);
    StepUntilFree();
    return did;
  };
  EXPECT_TRUE(recoils());
  Learn("Mastery-Warfare-CloseQuarters");
  EXPECT_FALSE(recoils());
}

TEST_F(Attacks, BareHandsHurtToo) {
  Health& dummy = Dummy({0, 0, 1.2f});
  Tap(LightAttack);
  StepUntilFree();
  EXPECT_GT(Lost(dummy), 0);
  EXPECT_TRUE(Attacker().IsUnarmed(_played.at(0)->Weapon));
}

TEST_F(SwordAttacks, AKickCutsInLungesAndIsReportedOnceForEachTarget) {
  Health& dummy = Dummy({0, 0, 2.6f});
  std::vector<std::string> heard;
  // Writes "strayed" for a wrong target or direction, so a kick that misbehaves shows up in the
  // compared list instead of going unnoticed.
  Attacker().KickLanded.Add(&dummy, [&](const KickHit& hit) {
    heard.push_back(hit.Target().Get() == &dummy && hit.Forward().Z > 0.9f ? "landed" : "strayed");
  });
  Attacker().KickSwung.Add(&dummy, [&](KickAttackTag&) { heard.push_back("swung"); });

  Tap(HeavyAttack);
  Step(0.1);
  Attacker().Kick();
  StepUntilFree();
  EXPECT_EQ(heard, (std::vector<std::string>{"landed", "swung"}));
  EXPECT_GT(Lost(dummy), 0);
  EXPECT_NEAR(Position().Z, 1.5, 0.25);
  // A tenth of 105 is 10.5, which becomes 11.
  EXPECT_EQ(StaminaSpent(), 11) << "a tenth of the pool, rounded up, and nothing for the blow that it cut short";
}

TEST_F(Attacks, ABowShootsAtATapAndAtTheEndOfAHold) {
  Wear("Item-HuntingBow");
  Health& dummy = Dummy({0, 0, 6});
  int shots = 0;
  Attacker().OnShot.Add(&dummy, [&](ShootingProjectileEventArgs) { ++shots; });
  Learn("Mastery-Hunting-Base");  // arrows don't scatter

  TapAfter(0.3, LightAttack);
  Step(1.2);
  EXPECT_EQ(shots, 1);
  EXPECT_GT(Lost(dummy), 0);
  EXPECT_EQ(StaminaSpent(), Attacker().WeaponStaminaPrice());

  // Sets the spent stamina back to 0, so each later check sees the price of one shot although the
  // shot counter runs on.
  Hero().Stamina().Restore();
  Hold(HeavyAttack);
  Step(2);
  EXPECT_EQ(std::pair(shots, StaminaSpent()), std::pair(1, 0));
  Release(HeavyAttack);
  Step(0.2);
  EXPECT_EQ(std::pair(shots, StaminaSpent()), std::pair(2, Attacker().WeaponStaminaPrice()));

  StepUntilFree();
  Step(0.3);
  // Let go after 0.2 s, the bow still finishes its draw and looses one arrow by itself.
  Hold(HeavyAttack);
  Step(0.2);
  Release(HeavyAttack);  // before the bow is drawn
  EXPECT_TRUE(StepUntilFree());
  EXPECT_EQ(shots, 3);

  const Ref<Transform> mark = Hero().Tf().FindChild("reticle");
  Hold(HeavyAttack);
  Step(1.2);
  ASSERT_TRUE(mark->Object().ActiveInTree());
  Hero().Health()->TakeDamage(9999);
  Step(1.2);
  EXPECT_FALSE(mark->Object().ActiveInTree()) << "the dead aim at nothing";
}

TEST_F(Attacks, AnAimEndsWhateverComesBetweenTheDrawAndTheRelease) {
  Wear("Item-HuntingBow");
  Wear("Item-HealPotion");
  int shots = 0;
  Attacker().OnShot.Add(&Hero(), [&](ShootingProjectileEventArgs) { ++shots; });
  const struct {
    const char* What;
    std::function<void()> Happen;
    // Shots expected after the release: a sip or a short fall leaves the aim alive, while changing
    // the set calls it off.
    int Shots;
  } cases[] = {{"a sip", [&] { Tap(Drink); }, 1},
               {"a drop",
                [&] {
                  Hero().Mover().Warp({0, 0.75f, 0});
                  Step();
                },
                1},
               {"the other set",
                [&] {
                  // Kept as the last case, because nothing here switches back to the set with the
                  // bow.
                  Tap(PadControl::DpadLeft);
                  Step(0.4);
                },
                0}};
  for (auto& between : cases) {
    shots = 0;
    Hold(HeavyAttack);
    Step(1.2);
    ASSERT_EQ(Playing(), "Overdraw-Arrow") << between.What;
    between.Happen();
    Release(HeavyAttack);
    EXPECT_TRUE(StepUntilFree()) << between.What;
    EXPECT_EQ(shots, between.Shots) << between.What;
    Step(0.5);
  }
}

TEST_F(Attacks, AKickSendsALooseCrateFlying) {
  SceneObject& crate = Box({0, 0.4f, 2.6f}, {0.8f, 0.8f, 0.8f});
  crate.SetLayer(Layers::Index("draggable"));
  crate.Add<RigidBody>().SetMass(50);
  Step(0.3);
  Attacker().Kick();
  StepUntilFree();
  // The crate started with its centre at 2.6, so the kick has to move it by more than 0.7 m.
  EXPECT_GT(crate.Tf().Position().Z, 3.3f);
}
}  // namespace
