/*
 * Puts a skill into slot "2" by way of a mastery node and the save, presses the slot and counts
 * the activations. Mana, capacity and cooldown limit the uses, a dodge delays them, and summons
 * add a limit of their own and a recall by a long press. The two small skills below succeed
 * without any animation of their own, so a test sees just the rules of the slot.
 */
#include "game/player/skills/player_skills.hpp"

#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Reports success within the activation itself, so an accepted press counts at once. Because it
// queues presses, one made during a dodge is kept for later.
class Shout : public PlayerSkillBase {
  bool QueuesPress() const override { return true; }
  void ActivateInternal(SceneObject&, Callback<void()> onSuccess) override { onSuccess(); }
};

class RaiseZombie : public Skill_SummonBase {
  std::string SummonTemplateAddress() const override { return "Enemy-Zombie"; }
  int MaxCount() const override { return 2; }
  IObservableProperty<bool>& RecallHintShown() const override { return _hintShown; }
  Name RecallHintKey() const override { return {}; }
  // Detaching lets the summoning run on after this call, which has nobody to wait for it.
  void SummonSuccess() override { SummonAt(Tf().Position() + Vec3::Forward * 2).Detach(); }
  // Mutable because the const getter above hands out a reference that can be written to.
  mutable ObservableProperty<bool> _hintShown{this};
};

REGISTER_TYPE(Shout);
REGISTER_TYPE(RaiseZombie);

// A mastery node whose skill costs 10 mana. Up to two uses of the skill may cool down at the same time.
template <class Skill> class Node : public ActiveMasteryNodeOf<MasteryTree::Spirit, Skill> {
 public:
  Node() {
    this->_manaPrice = {10};
    this->_cooldown = {2};
  }
  std::optional<int> Capacity() const override { return 2; }
};

class Skills : public FightTest {
 protected:
  // The node is registered before the save names it, so that its key can be found when the slot
  // changes. The step then lets the slot create the skill.
  template <class Skill> void Slot() {
    const auto node = Assets::Create<Node<Skill>>("node");
    Facade::MasterySkills.Add("node", node);
    SlotValue() = std::string("node");
    Slots().Activated.Add(&Hero(), [this](std::string_view, PlayerSkillBase&) { ++_uses; });
    Step();
  }
  static ObservableProperty<std::string>& SlotValue() {
    return HeroSave().Progress.Player.Masteries.ActiveSkillSlots["2"];
  }
  static PlayerSkills& Slots() { return Hero().Skills(); }
  // Holds the slot for the given time; the default of one frame makes it a tap.
  static void Press(double seconds = Frame) {
    Slots().PressSkill("2");
    Step(seconds);
    Slots().ReleaseSkill("2");
  }
  int _uses = 0;
};

TEST_F(Skills, AreLimitedByManaAndCapacity) {
  Slot<Shout>();
  std::optional<int> shownCapacity;
  Slots().Cooldown.Add(&Hero(), [&](std::string_view, const auto& tick) { shownCapacity = tick.RemainingCapacity; });
  // One point short of the price of 10.
  Hero().ManaPool().SetValue(9);
  Press();
  EXPECT_EQ(_uses, 0);

  Hero().ManaPool().SetValue(20);
  Press();
  Press();
  // The 20 mana pay for exactly two uses, which also fill both places of the capacity. Refilling
  // the mana afterwards shows that the capacity alone stops the third press.
  EXPECT_EQ(std::tuple(_uses, Hero().ManaPool().Value(), shownCapacity), std::tuple(2, 0, 0));
  Hero().ManaPool().Restore();
  Press();
  EXPECT_EQ(_uses, 2);

  Step(2.1);
  EXPECT_EQ(shownCapacity, std::nullopt);
  Press();
  EXPECT_EQ(_uses, 3);

  // The use just made is still cooling down when the skill is taken out, which is what the last
  // check relies on.
  SlotValue() = std::string();
  Step();
  EXPECT_FALSE(Hero().Find<Shout>());
  SlotValue() = std::string("node");
  Step(0.1);
  EXPECT_EQ(shownCapacity, std::nullopt) << "the new skill doesn't show the cooldown of the old one";
}

TEST_F(Skills, AResetDoesNotCancelTheCooldownOfTheNextUse) {
  Slot<Shout>();
  Press();
  // The first cooldown is cut short and a second one starts. Whatever the first left running must
  // not end the second.
  Slots().SkillIn("2")->RestoreCooldown();
  Press(0.5);
  EXPECT_TRUE(Slots().SkillIn("2")->IsRecharging());
}

TEST_F(Skills, APressDuringADodgeWaitsForItsEnd) {
  Slot<Shout>();
  Push({0, 1});
  Step(0.2);
  Tap(Dodge);
  Step(0.1);
  Press();
  // Two presses during one dodge still give a single use after it.
  Press();
  EXPECT_EQ(_uses, 0);
  Step(1.5);
  EXPECT_EQ(_uses, 1);
}

TEST_F(Skills, SummonsJoinHisSideUpToTheirLimitAndComeBackAtALongPress) {
  Slot<RaiseZombie>();
  auto cast = [&] {
    Hero().ManaPool().Restore();
    Press();
    // Longer than the cooldown of 2 seconds, so it is the limit of two summons that refuses the
    // third cast, and that cast doesn't count as a use.
    Step(2.2);
    return Skill_SummonBase::TotalAliveSummons();
  };
  EXPECT_EQ(cast(), 1);
  EXPECT_EQ(cast(), 2);
  EXPECT_EQ(cast(), 2);
  EXPECT_EQ(_uses, 2);
  const auto summons = Hero().Find<RaiseZombie>()->AliveSummons();
  EXPECT_EQ(summons.at(0)->Find<AI>()->Faction(), Faction::Humans);

  // A summon that is left this far behind dies within about a second.
  summons[0]->Find<AI>()->TeleportTo({35, 0, 0});
  Step(1.1);
  EXPECT_FALSE(summons[0]->IsAlive());

  Press(0.5);
  Step(1.5);
  EXPECT_EQ(Skill_SummonBase::TotalAliveSummons(), 1) << "neither a tap nor a recall";

  constexpr ControlId button = PadControl::ButtonWest;
  // This part goes through the real buttons, so that his death interrupts a hold in progress. The
  // wait after the release is longer than the 1.1 seconds that do recall the summon below.
  Hold(Modifier);
  Step();
  Hold(button);
  Step(0.3);
  EXPECT_TRUE(Slots().TryGetHold("2"));
  Hero().Health()->Kill();
  Step();
  Release(button);
  Release(Modifier);
  Step(1.2);
  EXPECT_EQ(Skill_SummonBase::TotalAliveSummons(), 1) << "he died with his finger on the button";
  Hero().Revive();
  StepUntilFree();
  Press(1.1);
  Step(1.5);
  EXPECT_EQ(Skill_SummonBase::TotalAliveSummons(), 0);
}
}  // namespace
