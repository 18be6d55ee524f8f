/*
 * Checks the marks that a power sets before enemies who meet its condition near the hero. Refresh
 * asks the condition for the enemies around him and hands out or takes back marks, at intervals
 * unless it is forced. The tests count the marks in use, let two owners compete for the same
 * enemy, and compare allocations.
 */
#include "game/mechanics/marks/enemy_marks.hpp"

#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "tests/allocations.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct EnemyMarksTest : EnemyTest {
  std::unique_ptr<EnemyMarks> MakeMarks(std::string_view name) {
    return std::make_unique<EnemyMarks>(Hero(), name, Load<Template>("EnemyMark"), Color::White);
  }
  static int Seen() {
    // Counts only marks that have an enemy, so one that still hangs below the hero without one
    // adds nothing.
    return int(std::ranges::count_if(Hero().FindAllBelow<EnemyMark>(), [](auto mark) { return bool(mark->Enemy()); }));
  }
  static constexpr auto Everybody = [](AI&) { return true; };
};
}  // namespace

TEST_F(EnemyMarksTest, StandBeforeThoseWhoQualifyNearTheHero) {
  AI& near = Statue("Enemy-Satyr", {0, 0, 4});
  AI& boar = Statue("Enemy-Boar", {3, 0, 4});
  Statue("Enemy-Satyr", {0, 0, 9});
  const auto marks = MakeMarks("a");
  marks->Refresh(Everybody);
  EXPECT_EQ(Seen(), 2);
  Step();
  const Ref<EnemyMark> mark = *marks->Marked().Find(&near);
  EXPECT_LT(Length(Flat(mark->Tf().Position() - near.Tf().Position())), 0.6);
  EXPECT_GT(mark->Tf().Position().Y, 0.8);

  marks->Refresh([&](AI& enemy) { return &enemy == &boar; });
  EXPECT_EQ(Seen(), 2) << "not before its interval";
  marks->Refresh([&](AI& enemy) { return &enemy == &boar; }, true);
  EXPECT_EQ(Seen(), 1);
  boar.Object().DestroyNow();
  // Lets the interval pass so that the next unforced Refresh really asks. Its condition throws,
  // which is reported once and costs the satyr its mark.
  Step(0.3);
  marks->Refresh([](AI&) -> bool { throw std::runtime_error("no answer"); });
  EXPECT_EQ(Seen(), 0);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(EnemyMarksTest, OfTwoPowersWithOneTemplateOnlyTheFirstMarksAnEnemy) {
  Statue("Enemy-Satyr", {0, 0, 4});
  auto first = MakeMarks("a"), second = MakeMarks("b");
  first->Refresh(Everybody);
  second->Refresh(Everybody);
  EXPECT_EQ(Seen(), 1);
  // Destroying the first owner frees its mark, after which the second may mark the enemy it had to
  // leave out before.
  first = nullptr;
  Step();
  EXPECT_EQ(Seen(), 0);
  second->Refresh(Everybody, true);
  EXPECT_EQ(Seen(), 1);
}

TEST_F(EnemyMarksTest, MarkedAndHeldEnemiesAllocateNothing) {
  for (int i = 0; i < 6; ++i) Statue(i % 2 ? "Enemy-Satyr" : "Enemy-Boar", {float(i) - 3, 0, 4});
  const auto marks = MakeMarks("a");
  auto play = [&](int frames) {
    for (; frames > 0; --frames) {
      marks->Refresh([&](AI& enemy) { return EnemyBlindness::IsBlind(&enemy); });
      Step();
    }
  };
  auto allocatedInASecond = [&] {
    // These frames absorb what is allocated only once after a change, so that just the 60 frames
    // that follow are compared.
    play(120);
    const long before = Allocations();
    play(60);
    return Allocations() - before;
  };
  const long usual = allocatedInASecond();
  for (const Ref<AI> enemy : AI::Instances()) {
    EnemyBlindness::Blind(enemy, "a", 60);
    EnemyStand::Begin(enemy, "a", "Fear");
  }
  EXPECT_LE(allocatedInASecond(), usual);
  EXPECT_EQ(Seen(), 6);
}
