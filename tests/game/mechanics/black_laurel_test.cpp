// The dead whom the black laurel raises: who rises, whom they serve, and that none of them stays.
#include "game/enemies/framework/boss.hpp"
#include "game/mechanics/allies/summoned_ally.hpp"
#include "game/player/attack/player_execution.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Has the hero slay or execute enemies with the power on his weapon, and counts who then stands on
// his side. Risen looks through all living AIs for those of the human faction, so neither enemies
// nor bodies count. The cooldown tells whether the power took a victim, even before anyone has
// risen.
class BlackLaurel : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    Power = Load<UniqueMechanic>("Power-CommandOfTheDead");
    Wield(*Power);
  }
  static void Slay(AI& enemy) { Hit(enemy, 9999, Hero().Object(), {DamageType::Strike}); }
  static void Slay(std::initializer_list<SpawnOverride> given = {}) { Slay(Statue("Enemy-Satyr", {0, 0, 3}, given)); }

  static std::vector<Ref<AI>> Risen() {
    std::vector<Ref<AI>> risen;
    for (const Ref<AI>& ai : AI::Instances())
      if (ai && ai->Faction() == Faction::Humans && ai->Health()->IsAlive()) risen.push_back(ai);
    return risen;
  }
  static bool StepUntilRisen(size_t count) {
    return StepUntil([=] { return Risen().size() == count; }, 1);
  }
  bool IsResting() const { return Mechanics().Cooldowns.IsActive(Power); }

  Ptr<UniqueMechanic> Power;
};

TEST_F(BlackLaurel, WhomTheHeroSlaysServesHimForAMinute) {
  // Held as a reference that empties when the satyr is destroyed, to prove that the servant takes
  // his place and doesn't join him.
  const Ref<AI> slain = &Statue("Enemy-Satyr", {0, 0, 3});
  Slay(*slain);
  ASSERT_TRUE(StepUntilRisen(1));
  Step();
  EXPECT_FALSE(slain);
  const Ref<AI> first = Risen()[0];
  EXPECT_LT(Distance(first->Tf().Position(), {0, 0, 3}), 1);
  EXPECT_FALSE(first->GivesKillLoot());

  Slay();
  Step(25);
  EXPECT_EQ(Risen().size(), 1u) << "the power rests";
  ASSERT_TRUE(StepUntil([&] { return !IsResting(); }, 6));
  Slay();
  ASSERT_TRUE(StepUntilRisen(2));
  // If the rest lasts 30 s, the first servant is about 58 s old after this step and 62 s after the
  // next, on either side of his minute.
  Step(28);
  EXPECT_TRUE(first && first->Health()->IsAlive());
  Step(4);
  EXPECT_EQ(Risen().size(), 1u) << "his time is up";
  Step(6);
  EXPECT_FALSE(first);
}

TEST_F(BlackLaurel, WhomTheHeroExecutesRisesWhenThatIsOver) {
  PlayerExecution& execution = *Hero().Find<PlayerExecution>();
  const Ref<AI> victim = &Statue("Enemy-Satyr", {0, 0, 2});
  execution.Execute(*victim, nullptr, 0).Detach();
  // The power claims its victim during the execution, but the body must stay until the end, as the
  // execution still needs it.
  ASSERT_TRUE(StepUntil([&] { return IsResting(); }, 3));
  ASSERT_TRUE(StepUntil([&] { return !execution.IsExecuting(); }, 3));
  EXPECT_TRUE(victim);
  EXPECT_TRUE(StepUntilRisen(1));
}

TEST_F(BlackLaurel, BossesAndSummonsStayDead) {
  // An empty component that marks an ordinary satyr as a boss, so that he differs from the other
  // victims in nothing else.
  class Crown : public Component, public IBoss {};
  Slay({{.Name = "summoned"}});
  AI& boss = Statue("Enemy-Satyr", {0, 0, 3});
  boss.Object().Add<Crown>();
  Slay(boss);
  EXPECT_FALSE(IsResting());
  // An ordinary victim in the same place does set off the cooldown, so the check before didn't
  // pass merely because the power was idle.
  Slay();
  EXPECT_TRUE(IsResting());
}

TEST_F(BlackLaurel, ItsServantsFallWhenItIsTakenOff) {
  const auto sword = RightHand().Item();
  // The sword goes either right after the kill, while the servant is still on his way, or once he
  // stands. In the first case nothing may be left at once; in the second a body remains, which
  // must be gone 7 s later.
  for (const bool isOnHisWay : {true, false}) {
    SCOPED_TRACE(isOnHisWay);
    Slay();
    if (!isOnHisWay) ASSERT_TRUE(StepUntilRisen(1));
    ASSERT_EQ(Scenes::FindAll<SummonedAlly>().size(), 1u);
    RightHand().Equip(nullptr);
    Step();
    EXPECT_TRUE(Risen().empty());
    EXPECT_EQ(Scenes::FindAll<SummonedAlly>().empty(), isOnHisWay) << "a body lies there for a while";
    Step(7);
    EXPECT_TRUE(Risen().empty());
    EXPECT_TRUE(Scenes::FindAll<SummonedAlly>().empty());
    RightHand().Equip(sword);
    Step(0.3);
  }
}

// Uses the plain fixture, since here the power has to come from the worn pieces and not from
// Wield.
class BlackLaurelSet : public PowerTest {};

TEST_F(BlackLaurelSet, IsWholeWithEitherHeadpiece) {
  const auto power = Load<UniqueMechanic>("Power-CommandOfTheDead");
  auto isAtWork = [&] { return Mechanics().IsSetMechanic(power); };
  for (const char* piece : {"Item-GeneralCuirass", "Item-GeneralGreaves", "Item-GeneralBracers", "Item-GeneralSignet"})
    Wear(piece);
  Wear("Item-LaurelSword");
  // Four pieces and the sword aren't enough; either headpiece completes the set, and without the
  // sword it is broken again.
  EXPECT_FALSE(isAtWork());
  Wear("Item-LaurelWreath");
  EXPECT_TRUE(isAtWork());
  Wear("Item-GeneralHelmet");
  EXPECT_TRUE(isAtWork());
  RightHand().Equip(nullptr);
  Step(0.3);
  EXPECT_FALSE(isAtWork());
}

TEST_F(BlackLaurelSet, LiftsTheCurseWhileAnythingCarriesThePower) {
  const auto power = Load<UniqueMechanic>("Power-LiftedCurse");
  // Taken before the cuirass goes on, because that lowers the maximum. From 100 health, lifting
  // the curse would have to give back 10.
  const int tenth = Hero().Health()->MaxValue() / 10;
  Wear("Item-GeneralCuirass");
  const int cursed = Hero().Health()->MaxValue();
  auto gained = [&](void (PlayerUniqueMechanics::*change)(UniqueMechanic&)) {
    (Mechanics().*change)(*power);
    Step();
    return Hero().Health()->MaxValue() - cursed;
  };
  // Two carriers give the tenth once, not twice, and it stays until the second of them is gone.
  // The four gains are therefore a tenth, a tenth, a tenth and 0.
  EXPECT_EQ(gained(&PlayerUniqueMechanics::Register), tenth);
  EXPECT_EQ(gained(&PlayerUniqueMechanics::Register), tenth);
  EXPECT_EQ(gained(&PlayerUniqueMechanics::Unregister), tenth);
  EXPECT_EQ(gained(&PlayerUniqueMechanics::Unregister), 0);
}
}  // namespace
