/*
 * Tries out charged swings, paired weapons, the riposte, the leap and the whirl, and above all
 * what they leave behind. The fixture remembers the last attack that was played, and tests read
 * its scale and tags after driving the hero by held and tapped buttons or by a skill in slot "1".
 * Moves change the root motion and the animator's speed while they run, so many tests end by
 * checking that the multiplier is 1 again. The first test compares the moves with the animation
 * data that they rely on, and the last one checks plain arithmetic.
 */
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/moves/defence/player_deadly_riposte.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/masteries/moves/swings/player_charged_swing.hpp"
#include "game/masteries/moves/swings/player_dual_stance.hpp"
#include "game/masteries/skills/warfare/skill_leap_strike.hpp"
#include "game/masteries/skills/warfare/skill_war_wind.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/skills/player_skills.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
using Kind = PlayerAttackKind;
using Hand = WeaponData::Hand;

class WarfareMoves : public FightTest {
 protected:
  // The base must run first, since it provides the hero whose attacker is listened to here.
  void SetUp() override {
    FightTest::SetUp();
    GiveStaminaOf105();
    Hero().Attacker().AttackPlayed.Add(&Hero(), [this](PlayerAttackStart& start) { _last = &start; });
  }
  static PlayerChargedSwing& Charged() { return *Hero().Find<PlayerChargedSwing>(); }
  static PlayerDualStance& Dual() { return *Hero().Find<PlayerDualStance>(); }
  // A value of 1 means that no move still stretches or shortens the hero's steps.
  static float RootMotion() { return Hero().Mover().RootMotionScaler.Multiplier(); }
  static int Lost(const Health& health) { return health.MaxValue() - health.Value(); }

  // Waits until the equipment itself reports a pair, because taking up the second weapon takes
  // time. It returns nothing, as a gtest ASSERT needs a void function.
  void WearPair(std::string_view weapon) {
    Wear(weapon);
    Hero().Equipment().EquipSecondaryHand(Give(weapon));
    ASSERT_TRUE(StepUntil([] { return Hero().Equipment().IsDual(); }, 5));
    Step(0.5);
  }
  // Returns the damage to a dummy in front of the hero if the heavy attack is held this long.
  int HeavyFor(double seconds) {
    // Each call has a dummy of its own and restores the stamina afterwards, so the results of
    // several calls can be compared.
    Health& dummy = Dummy({0, 0, 1.6f});
    Hold(HeavyAttack);
    Step(seconds);
    Release(HeavyAttack);
    Step();
    StepUntilFree();
    const int lost = Lost(dummy);
    dummy.Object().Destroy();
    Step(0.5);
    Hero().Stamina().Restore();
    return lost;
  }
  void Slot(std::string_view node) {
    Learn(node);
    HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = Load<MasterySkillData>(node)->Guid();
    Step();
    // A full pool makes sure that the press which follows isn't refused for its price.
    Hero().ManaPool().Restore();
  }
  static void PressSkill() {
    Hero().Skills().PressSkill("1");
    Step();
    Hero().Skills().ReleaseSkill("1");
  }
  Ptr<PlayerAttackStart> _last;
};

// Events of the animation state begin and end a swing.
TEST_F(WarfareMoves, EveryStateHasTheEventsThatItsMoveAwaits) {
  const auto animator = Load<AnimatorController>("Hero-Animator");
  // Looks for the named events in any order and allows others beside them. With an empty list,
  // only the state itself has to exist.
  auto expect = [&](Name state, std::initializer_list<std::string_view> events) {
    EXPECT_TRUE(animator->HasState(0, state)) << state.Text();
    const auto& told = animator->State(0, state).Clip->Events;
    for (const std::string_view event : events)
      EXPECT_TRUE(std::ranges::any_of(told, [&](auto& one) { return one.Text.Text() == event; }))
          << state.Text() << " lacks " << event;
  };
  // A swing with one weapon is told by one pair of events, a swing with two by a pair for each
  // hand.
  const std::initializer_list<std::string_view> single{"attack", "hit"},
      both{"attack-right", "attack-left", "hit-right", "hit-left"};
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  // With all of them learned, the moves on offer are limited only by the weapons and the kind of
  // attack.
  const WarfareMasteryData::Learned all{true, true, true};

  for (const char* name : {"Item-Xiphos", "Item-SatyrBlade", "Item-Harpe", "Item-BronzeDagger", "Item-WoodmansAxe",
                           "Item-AshSpear", "Item-WickerShield"}) {
    const Ref<WeaponData> weapon = Load<WeaponData>(name);
    const DualStanceFamily family = DualStanceFamilyOf(weapon.Get());
    EXPECT_FALSE(Charged().PartsOf(weapon.Get()).empty()) << name;
    for (const auto& parts : Charged().PartsOf(weapon.Get())) {
      // Nothing strikes during the charge and the hold, so these need no events. The release
      // carries the blow.
      expect(parts.Charge, {});
      expect(parts.Hold, {});
      expect(parts.Release, single);
    }
    expect(warfare->LeapStrike->LeapOf(family, false).State, single);
    expect(warfare->LeapStrike->LeapOf(family, true, weapon.Get()).State, both);

    const PlayerHands pair{weapon, weapon, false, true};
    for (const Kind kind : {Kind::Combo, Kind::Heavy, Kind::Sprint, Kind::Roll, Kind::StepBack})
      for (const bool holds : {false, true}) {
        const DualAttacks moves = Dual().AttacksOf(all, kind, pair, holds);
        EXPECT_FALSE(moves.empty()) << name;
        for (const DualAttack& move : moves) {
          expect(move.State, both);
          const auto* parts = Charged().TryGetPairParts(move.State);
          // Only a heavy attack that is held must have parts for charging. Other moves may lack
          // them, but whichever has them needs all three states with their events.
          if (kind == Kind::Heavy && holds) EXPECT_TRUE(parts) << move.State.Text() << " can't be held";
          if (!parts) continue;
          expect(parts->Charge, {});
          expect(parts->Hold, {});
          expect(parts->Release, both);
        }
      }
  }
  expect("straight_sword_main_guard_counter_01", single);
  // The last turn has to lie within the clip, or the state would end before that turn came.
  EXPECT_GT(animator->State(0, warfare->WarWind->State).Clip->Length, warfare->WarWind->Turns.back());
}

TEST_F(WarfareMoves, AHeavyBlowGrowsWithTheTimeForWhichItIsHeld) {
  Wear("Item-Xiphos");
  // Measured before the skill is learned, as the base for the factors below.
  const int ordinary = HeavyFor(0.05);
  Learn("Mastery-Warfare-ChargedSwing", 3);
  const int tapped = HeavyFor(0.05), half = HeavyFor(1), full = HeavyFor(2.5);
  EXPECT_NEAR(tapped, ordinary, 2);
  // One second adds 0.6 of the ordinary damage, half of the 1.2 that a full charge adds. An
  // ordinary blow of 20 would thus become 32, and 44 at full charge.
  EXPECT_NEAR(half, ordinary * 1.6, 3);
  EXPECT_NEAR(full, ordinary * 2.2, 3);
  EXPECT_EQ(RootMotion(), 1);
  // Both bits of the mask must be set. A test for a nonzero result would be content with one of
  // them.
  EXPECT_EQ(int(_last->ExtraTags) & 5, 5) << "a full charge hurls the enemy back";
}

TEST_F(WarfareMoves, AStrikeThatThrowsHimEndsTheChargeAndWalkingDoesnt) {
  Wear("Item-Xiphos");
  Learn("Mastery-Warfare-ChargedSwing");
  Hero().Mover().AllowMovementBlend();  // as if left over from an earlier move
  Hold(HeavyAttack);
  Step(1);
  // Movement blending is allowed at this point, so the push could turn the pose into walking. The
  // charge has to hold its state all the same.
  Push({1, 0});
  Step(0.5);
  EXPECT_EQ(Playing(), "straight_sword_main_charged_attack_01_hold");
  // The push ends before the knockdown, so that the knockdown alone is what ends the charge.
  Push({});
  Hero().Mover().KnockDown();
  Step(0.2);
  EXPECT_EQ(Playing(), "Armed-Knockdown");
  EXPECT_FALSE(Charged().Continues(*_last));
  // The button was held throughout the fall. Letting it go now must not leave the hero stuck in a
  // charge that is already over.
  Release(HeavyAttack);
  EXPECT_TRUE(StepUntilFree());
}

TEST_F(WarfareMoves, AfterAParryWhoCantBeExecutedIsStruckHarderOnce) {
  Wear("Item-Xiphos");
  Learn("Mastery-Warfare-DeadlyRiposte", 3);
  const Ref<AI> satyr = Spawn("Enemy-Satyr", {0, 0, 1.6f}, Quat::Look(-Vec3::Forward)).Find<AI>();
  satyr->AttackBlocker.Activate();
  satyr->IsSummoned = true;  // summoned enemies are never executed
  int countered = 0;
  satyr->Health()->DamageTaken.Add(
      &Hero(), [&](const DamageTakenEventArgs& hit) { countered += hit.CustomData().Has<CounterStrikeHitTag>(); });
  // Raises the event directly, as the satyr's attacks are blocked and there is nothing to parry.
  Hero().Find<PlayerParry>()->Parried.Raise(*satyr);
  Tap(HeavyAttack);
  EXPECT_EQ(Playing(), "straight_sword_main_guard_counter_01");
  EXPECT_NEAR(_last->DamageScale, 2.1, 0.01);
  StepUntilFree();
  // Counts the hits that carry the tag, so a blow that struck twice would be noticed.
  EXPECT_EQ(countered, 1);
  Step(0.3);
  Tap(HeavyAttack);
  EXPECT_TRUE(Playing().starts_with("Hero-Heavy")) << "one for each parry";
}

TEST_F(WarfareMoves, TwoBladesStrikeTogetherAndInTurn) {
  WearPair("Item-Xiphos");
  Health& dummy = Dummy({0, 0, 1.6f});
  Learn("Mastery-Warfare-DualStance");
  Learn("Mastery-Warfare-ChargedSwing");
  std::vector<std::string_view> played;
  Hero().Attacker().AttackPlayed.Add(&Hero(), [&](PlayerAttackStart& s) { played.push_back(s.Animation.Text()); });
  // Taps go on until four attacks have played, with a limit of 200 rounds or 20 s in case none
  // comes. Stamina is refilled in each round so that it can't break the chain.
  for (int i = 0; i < 200 && played.size() < 4; ++i) {
    Tap(HeavyAttack);
    Step(0.1);
    Hero().Stamina().Restore();
  }
  StepUntilFree();
  // The pause ends the combo. The fourth blow was the first of a new chain, so without the pause
  // the fifth would be number 02 and not 01 again.
  Step(0.3);
  Tap(HeavyAttack);
  Step(0.1);  // a press counts as a tap only after its release
  StepUntilFree();
  EXPECT_EQ(played, (std::vector<std::string_view>{"warfare_blades_heavy_01", "warfare_blades_heavy_02",
                                                   "warfare_blades_heavy_03", "warfare_blades_heavy_01",
                                                   "warfare_blades_heavy_01"}));
  EXPECT_GT(Lost(dummy), 0);

  Tap(LightAttack);
  StepUntilFree();
  EXPECT_TRUE(played.back().starts_with("Hero-Light-1")) << "light ones need the blade dance";
  EXPECT_EQ(RootMotion(), 1);
  EXPECT_EQ(Hero().Animator()->SpeedScaler.Count(), 0);
}

TEST_F(WarfareMoves, ALeapStopsAtADropAndLeavesHisStepFree) {
  Wear("Item-Xiphos");
  Slot("Mastery-Warfare-LeapStrike");
  Box({0, 4.5f, 0}, {6, 1, 6});  // a roof at 5 m that ends 3 m in front of the hero
  Hero().Mover().Warp({0, 5, 0});
  Step(0.3);
  PressSkill();
  EXPECT_EQ(Playing(), "straight_sword_main_jump_attack_01_sequence");
  StepUntilFree();
  // The roof ends at 3 m, so he has to stop shortly before it, and his height of 5 m shows that he
  // didn't fall.
  EXPECT_NEAR(Position().Z, 2.7, 0.2);
  EXPECT_NEAR(Position().Y, 5, 0.1);
  EXPECT_EQ(RootMotion(), 1);
}

TEST_F(WarfareMoves, ALeapLandsOnTheLockedEnemyAlsoWhenItsSlotIsEmptied) {
  Wear("Item-Xiphos");
  Slot("Mastery-Warfare-LeapStrike");
  const Ref<AI> boar = Spawn("Enemy-Boar", {0, 0, 4}).Find<AI>();
  boar->AttackBlocker.Activate();
  Step(0.5);
  PressSkill();
  Step(0.2);
  // The slot is emptied in the middle of the leap. The move must nevertheless land its blow and
  // tidy up after itself.
  HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = std::string();
  StepUntilFree();
  EXPECT_LT(boar->Health()->Value(), boar->Health()->MaxValue());
  EXPECT_EQ(RootMotion(), 1);
  const auto blade = Hero().Equipment().ActiveRightArmSlot()->Instance().As<MeleeWeapon>();
  // The blade has to be at rest and without the leap's hit data, or a later swing could begin with
  // what this one left.
  EXPECT_FALSE(blade->IsSwinging());
  EXPECT_TRUE(blade->AttackHitData.IsEmpty());
}

TEST_F(WarfareMoves, TheWarWindStrikesAllAroundAndThrowsThemBack) {
  Wear("Item-Xiphos");
  Slot("Mastery-Warfare-WarWind");
  std::vector<Ref<AI>> boars;
  // One stands in front and one behind, as a swing that only reached forward would miss the
  // second.
  for (const Vec3 at : {Vec3{0, 0, 1.6f}, Vec3{0, 0, -1.8f}}) {
    boars.push_back(Spawn("Enemy-Boar", at).Find<AI>());
    boars.back()->AttackBlocker.Activate();
  }
  Step(0.2);
  // Taken for the boar behind him, which must end up more than 1 m farther away.
  const float before = Distance(boars[1]->Tf().Position(), Position());
  PressSkill();
  StepUntilFree();
  for (const Ref<AI> boar : boars) EXPECT_LT(boar->Health()->Value(), boar->Health()->MaxValue());
  EXPECT_GT(Distance(boars[1]->Tf().Position(), Position()), before + 1);
  EXPECT_EQ(RootMotion(), 1);

  const Ref<WeaponData> sword = Load<WeaponData>("Item-Xiphos"), axe = Load<WeaponData>("Item-WoodmansAxe"),
                        spear = Load<WeaponData>("Item-AshSpear"), twoHanded = Load<WeaponData>("Item-Labrys");
  // Two swords strike with both hands, but a sword with an axe only with the right. An axe alone
  // in the left hand strikes there, while a spear beside the sword or a two-handed weapon leaves
  // no striking hand at all.
  const struct {
    PlayerHands Hands;
    std::vector<Hand> Striking;
  } cases[] = {{{sword, sword, false, true}, {Hand::Right, Hand::Left}},
               {{sword, axe, false, true}, {Hand::Right}},
               {{nullptr, axe}, {Hand::Left}},
               {{sword, spear, false, true}, {}},
               {{twoHanded}, {}}};
  for (const auto& [hands, striking] : cases)
    EXPECT_EQ(Skill_WarWind::StrikingHands(hands), striking) << hands.ToString();
}

// Whatever cuts a move short, the hero can then walk at his usual speed and use his weapons.
TEST_F(WarfareMoves, NothingIsLeftOfOneThatIsCutShort) {
  Wear("Item-Xiphos");
  Learn("Mastery-Warfare-ChargedSwing");
  const std::function<void()> moves[] = {[&] { Hold(HeavyAttack); }, [&] { PressSkill(); }};
  const std::function<void()> cuts[] = {[] { Hero().Equipment().SwitchMainHand(); },
                                        [] { Hero().Equipment().Deequip(*Hero().Equipment().RightArm().Item()); },
                                        [] { Hero().Mover().KnockDown(); },
                                        [] {
                                          // He is revived within the cut itself, because the loop
                                          // goes on with the same hero.
                                          Hero().Health()->Kill();
                                          Step(0.5);
                                          Hero().Revive();
                                        }};
  // Two skills, two ways to begin and four cuts make 16 rounds. The charged swing is also tried
  // with either skill in the slot.
  for (const char* skill : {"Mastery-Warfare-WarWind", "Mastery-Warfare-LeapStrike"})
    for (const auto& move : moves)
      for (const auto& cut : cuts) {
        // Two of the cuts switch or take off the sword, so it is put on again for each round.
        Wear("Item-Xiphos");
        Slot(skill);
        StepUntilFree();
        move();
        Step(0.25);
        // Makes sure that there is a move to cut short. Otherwise the checks below would pass
        // without showing anything.
        EXPECT_TRUE(Hero().Animator()->Is("attack")) << Playing();
        cut();
        Step(0.25);
        // Let go only after the cut, so a held charge is ended by the cut and not by its own
        // release. The button mustn't stay down for the next round either.
        Release(HeavyAttack);
        Step(3);
        EXPECT_TRUE(StepUntilFree());
        EXPECT_EQ(RootMotion(), 1);
        EXPECT_EQ(Hero().Animator()->SpeedScaler.Count(), 0);
        EXPECT_FALSE(Hero().Animator()->IsLocked());
        // Without this, the next round's press could fall into the cooldown and begin no move.
        Hero().Skills().SkillIn("1")->RestoreCooldown();
      }
}

TEST_F(WarfareMoves, ShovesAreSharedOutAmongTheTurns) {
  const auto node = Assets::Create<WarfareMastery_WarWind>("wind");
  // Thrown holds the distance covered up to and including each turn, so its last value is the
  // whole 2.5. Equal shares give 1.25 and then 2.5. If the shares are missing or add up to zero,
  // the last turn does all the shoving, and a single share for three turns is spread evenly: 0.83,
  // 1.67, 2.5.
  const struct {
    std::vector<float> Turns, Shares, Thrown;
  } cases[] = {{{1, 2}, {0, 1}, {0, 2.5f}},
               {{1, 2}, {1, 1}, {1.25f, 2.5f}},
               {{1, 2}, {0, 0}, {0, 2.5f}},
               {{1, 2, 3}, {1}, {2.5f / 3, 5.f / 3, 2.5f}},
               {{1, 2}, {}, {0, 2.5f}}};
  for (const auto& [turns, shares, thrown] : cases) {
    node->Turns = turns;
    node->ShoveShares = shares;
    for (int i = 0; i < int(thrown.size()); ++i) EXPECT_NEAR(node->ThrownBy(i), thrown[size_t(i)], 1e-4f);
  }
}
}  // namespace
