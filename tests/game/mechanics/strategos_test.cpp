// The powers of the strategos: when hoplites come and leave, how a crowd weakens blows, and what each fourth hit does.
#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/allies/summoned_ally.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Registers the powers directly, with no items worn, and removes them the same way. The phalanx is
// watched in the scene over its whole life, from the call to the last hoplite's going. The other
// two powers are tested by raising the validation events by hand and reading the damage their
// listeners leave, so no real fight is needed.
class Strategos : public PowerTest {
 protected:
  static constexpr double Check = 0.3;

  static void Complete(std::string_view power) { Mechanics().Register(*Load<UniqueMechanic>(power)); }
  static void Break(std::string_view power) { Mechanics().Unregister(*Load<UniqueMechanic>(power)); }
  // Starts from the same place on each call: three enemies stand at X -1.5, -0.5 and 0.5, all 4
  // ahead.
  static void Surround(int enemies) {
    for (int i = 0; i < enemies; ++i) Statue("Enemy-Satyr", {float(i) - 1.5f, 0, 4});
  }
  // Leaves out the ordinary ally that some tests place beside the hero.
  static std::vector<Ref<AI>> Hoplites() {
    std::vector<Ref<AI>> hoplites = AI::PlayerAlliesNear(Hero().Tf().Position(), 100);
    std::erase_if(hoplites, [](const Ref<AI>& ally) { return !ally->IsSummoned; });
    return hoplites;
  }
  // Also looks for SummonedAlly, which exists before a hoplite joins the allies, so those on their
  // way are not overlooked.
  static bool AllHaveGone() { return Hoplites().empty() && Scenes::FindAll<SummonedAlly>().empty(); }
  static int Taken(int damage) {
    DamageValidationEventArgs hit;
    hit.ModifiedDamage = damage;
    Hero().Stats().DamageTakenValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
};

TEST_F(Strategos, ThreeEnemiesCallHoplitesWhomNothingHurtsForTwentySeconds) {
  Complete("Strategos-Phalanx");
  Ally({2, 0, 0});
  Surround(2);
  // Too far off to count as the third enemy, so nobody comes until one more stands near.
  Statue("Enemy-Satyr", {0, 0, 8.5f});
  Step(Check);
  EXPECT_TRUE(AllHaveGone());
  Surround(1);
  ASSERT_TRUE(StepUntil([] { return Hoplites().size() == 2; }, 2));
  Step(Check);

  const Ref<AI> hoplite = Hoplites()[0];
  EXPECT_EQ(hoplite->OutgoingDamageScaler.Multiplier(), 1.25f);
  const DamagePair blow = hoplite->FixedHitDamage();
  EXPECT_EQ(blow.Type, DamageType::Magical);
  EXPECT_EQ(blow.Value, RoundToInt(Hero().Stats().CalculateAverageDamage(DamageType::Any) / 2));
  Hit(*hoplite, 9999, Hero().Object(), {DamageType::Slash});
  // A small blow with a large fixed amount must fail as well as a large plain one.
  Hit(*hoplite, 1, Hero().Object(), {DamageType::Slash, FixedDamageTag{9999}});
  EXPECT_EQ(Lost(*hoplite), 0);

  // With the 0.3 s above this makes 18.8 s, still within the twenty; the next 2 s go past them.
  Step(18.5);
  EXPECT_EQ(Hoplites().size(), 2u);
  Step(2);
  EXPECT_TRUE(Hoplites().empty());
  // He no longer counts as an ally, but his body stays for a short while to kneel.
  ASSERT_TRUE(hoplite);
  EXPECT_EQ(Shows(*hoplite), "Kneel");
  Step(2);
  EXPECT_FALSE(hoplite);
  Step(5);
  EXPECT_TRUE(AllHaveGone()) << "the phalanx rests";
}

TEST_F(Strategos, HoplitesLeaveWithTheSetEvenOnTheirWay) {
  AI& ally = Ally({2, 0, 0});
  Surround(3);
  for (const bool isOnTheirWay : {true, false}) {
    SCOPED_TRACE(isOnTheirWay);
    Complete("Strategos-Phalanx");
    ASSERT_TRUE(StepUntil([] { return Scenes::FindAll<SummonedAlly>().size() == 2; }, 1));
    if (!isOnTheirWay) ASSERT_TRUE(StepUntil([] { return Hoplites().size() == 2; }, 2));
    // The ordinary ally is strengthened too, and loses it in the same moment as the set, before
    // any frame passes.
    EXPECT_EQ(ally.OutgoingDamageScaler.Count(), 1);
    Break("Strategos-Phalanx");
    EXPECT_EQ(ally.OutgoingDamageScaler.Count(), 0);
    Step();
    EXPECT_TRUE(Hoplites().empty());
    Step(7);
    EXPECT_TRUE(AllHaveGone());
  }
}

TEST_F(Strategos, ACrowdSoftensItsOwnBlows) {
  Complete("Strategos-InTheThickOfIt");
  Ally({2, 0, 0});
  Statue("Enemy-Satyr", {0, 0, 6.5f});
  EXPECT_EQ(Taken(100), 100);
  // Each enemy takes 5 off a blow of 100, up to four of them. Of 10 that leaves 9.5, rounded to
  // 10, and later 8.5, rounded to 8.
  for (const auto& [left, leftOfTen] : {std::pair(95, 10), {90, 9}, {85, 8}, {80, 8}, {80, 8}}) {
    Surround(1);
    EXPECT_EQ(Taken(100), left);
    EXPECT_EQ(Taken(10), leftOfTen) << "halves go to the even number";
  }
  Break("Strategos-InTheThickOfIt");
  EXPECT_EQ(Taken(100), 100);
}

TEST_F(Strategos, EachFourthHitInARowOnOneEnemyIsWorthTwo) {
  Complete("Strategos-Tactics");
  AI& one = Statue("Enemy-SatyrBrute", {0, 0, 2});
  AI& other = Statue("Enemy-SatyrBrute", {2, 0, 0});
  auto dealt = [](AI& enemy, Tags tags = {}) {
    DamageValidationEventArgs hit;
    hit.Sender = enemy.Health();
    hit.OriginalDamage = hit.ModifiedDamage = 7;
    hit.CustomData = std::move(tags);
    Hero().OutgoingDamageValidation.Raise(hit);
    return hit.ModifiedDamage;
  };
  // The 0.1 s makes this a new swing; hits with no time between them count as one.
  auto swing = [&](AI& enemy) {
    Step(0.1);
    return dealt(enemy);
  };
  for (int hit = 1; hit <= 3; ++hit) EXPECT_EQ(swing(one), 7);
  // Were it counted, this would be the fourth hit and worth 14.
  EXPECT_EQ(dealt(one), 7) << "the same swing";
  Step(0.1);
  // Burning and thorns come after three counted hits, yet neither is doubled nor uses up the
  // fourth.
  EXPECT_EQ(dealt(one, {TickDamageType::Dot}), 7);
  EXPECT_EQ(dealt(one, {ThornsTag{}}), 7);
  EXPECT_EQ(swing(one), 14);
  EXPECT_EQ(dealt(one), 14) << "the same swing";

  for (int hit = 1; hit <= 3; ++hit) EXPECT_EQ(swing(one), 7);
  // A hit on somebody else breaks the row, so the next one is the first again and not the fourth.
  EXPECT_EQ(swing(other), 7);
  EXPECT_EQ(swing(one), 7) << "he must begin again";
}
}  // namespace
