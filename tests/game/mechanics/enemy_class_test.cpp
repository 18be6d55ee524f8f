/*
 * Checks how enemies are sorted by rank and kind, how they are found by distance, and how their
 * place along a path is measured. The first test places real enemy templates and compares each
 * with a table row. The second sets living, dead and allied fighters at exact distances so that
 * each limit is met from both sides. The third needs no enemies, only points and a sloping path.
 */
#include "game/mechanics/enemies/enemy_class.hpp"

#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct EnemyClassTest : EnemyTest {};
}  // namespace

TEST_F(EnemyClassTest, KnowsWhatKindOfEnemyItIs) {
  struct Case {
    std::string_view Address;
    EnemyRank Rank;
    bool Humanoid, Beast, Ranged;
  };
  constexpr Case cases[] = {{"Enemy-Satyr", EnemyRank::Regular, true, false, false},
                            {"Enemy-SatyrArcher", EnemyRank::Regular, true, false, true},
                            {"Enemy-Archer", EnemyRank::Regular, true, false, true},
                            {"Enemy-Boar", EnemyRank::Regular, false, true, false},
                            {"Enemy-Hound", EnemyRank::Regular, false, true, false},
                            {"Enemy-Bat", EnemyRank::Regular, false, true, false},
                            {"Enemy-Plant", EnemyRank::Regular, false, true, false},
                            {"Enemy-Scorpion", EnemyRank::Regular, false, true, false}};
  float x = -10;
  for (const Case& one : cases) {
    SCOPED_TRACE(one.Address);
    AI& enemy = Statue(one.Address, {x += 3, 0, 12});
    // Waits only for the rows marked as ranged, because those enemies may need some frames before
    // they count as such; for the others the condition holds at once.
    StepUntil([&] { return !one.Ranged || EnemyClass::IsRanged(&enemy); });
    EXPECT_EQ(EnemyClass::RankOf(enemy), one.Rank);
    EXPECT_EQ(EnemyClass::IsHumanoid(&enemy), one.Humanoid);
    EXPECT_EQ(EnemyClass::IsBeast(&enemy), one.Beast);
    EXPECT_EQ(EnemyClass::IsRanged(&enemy), one.Ranged);
  }
  EXPECT_EQ(EnemyClass::RankOf(true, true), EnemyRank::Boss);

  struct Crown : Component, IBoss {};
  AI& satyr = *AI::Instances().front();
  // The loop has already asked for this satyr's rank, so becoming a boss afterwards must not
  // change the answer.
  satyr.Object().Add<Crown>();
  EXPECT_TRUE(EnemyClass::IsRegular(&satyr)) << "the rank is that of the first question";
  EXPECT_FALSE(EnemyClass::IsRegular(nullptr) || EnemyClass::IsBeast(nullptr) || EnemyClass::IsRanged(nullptr));
}

TEST_F(EnemyClassTest, FindsWhoStandsNear) {
  AI& near = Statue("Enemy-Satyr", {0, 0, 3});
  AI& far = Statue("Enemy-Satyr", {0, 0, 6});
  AI& dead = Statue("Enemy-Satyr", {0, 0, 2});
  AI& ally = Ally({0, 0, 5});
  dead.Health()->Kill();

  // The satyrs stand at 3 and exactly 6, so both count; the dead one at 2 and the ally at 5 don't.
  EXPECT_EQ(EnemyClass::CountEnemiesNear({}, 6), 2) << "the radius counts";
  EXPECT_EQ(EnemyClass::CountEnemiesNear({}, 6, &near), 1);
  EXPECT_EQ(EnemyClass::NearestEnemy({}, 10), Ref<AI>(&near));
  EXPECT_EQ(EnemyClass::NearestEnemy({}, 10, nullptr, [&](AI& enemy) { return &enemy != &near; }), Ref<AI>(&far));
  EXPECT_EQ(EnemyClass::NearestEnemy({}, 2.9f), nullptr);
  // The two living satyrs are exactly 3 apart. The dead one is only 1 away and the ally 2, so
  // counting either would break the check at 2.9.
  EXPECT_TRUE(EnemyClass::AnyOtherEnemyNear(&near, 3));
  EXPECT_FALSE(EnemyClass::AnyOtherEnemyNear(&near, 2.9f)) << "the dead and the allies are none";
  EXPECT_TRUE(EnemyClass::AnyAllyNear({0, 0, 3}, 2));
  EXPECT_FALSE(EnemyClass::AnyAllyNear({0, 0, 3}, 1.9f));

  EXPECT_EQ(EnemyClass::TryGetFoe(&dead.Object()), Ref<AI>(&dead));
  // A dead enemy still passes as a foe but not as an enemy, while Behind returns even an ally.
  EXPECT_EQ(EnemyClass::TryGetEnemy(&dead.Object()), nullptr);
  EXPECT_EQ(EnemyClass::TryGetFoe(&ally.Object()), nullptr);
  EXPECT_EQ(EnemyClass::Behind(&ally.Object()), Ref<AI>(&ally));

  const float reach = 3 - near.ControllerRadius();
  EXPECT_TRUE(EnemyClass::IsNextTo(&near, &far, reach + 0.01f)) << "a regular target counts as a point";
  EXPECT_FALSE(EnemyClass::IsNextTo(&near, &far, reach - 0.01f));
  EXPECT_FALSE(EnemyClass::IsNextTo(&near, &near, 5));
}

TEST_F(EnemyClassTest, MeasuresPathsOnTheGround) {
  constexpr Vec3 from{0, 0, 0}, to{0, 2, 4};
  // Height and sideways distance don't matter here: 1 of the path's 4 units along Z gives 0.25.
  EXPECT_FLOAT_EQ(EnemyClass::AlongPath({3, 9, 1}, from, to), 0.25f);
  EXPECT_EQ(EnemyClass::AlongPath({0, 0, -2}, from, to), 0);
  EXPECT_EQ(EnemyClass::AlongPath({0, 0, 9}, from, to), 1);
  EXPECT_EQ(EnemyClass::AlongPath({0, 0, 9}, from, from + Vec3::Up), 0) << "a path without length";

  // The radii add up to 1, so a point 1 to the side just touches and one at 1.01 doesn't.
  EXPECT_TRUE(EnemyClass::TouchesPath(Vec3{1, 1, 2}, 0.5f, from, to, 0.5f));
  EXPECT_FALSE(EnemyClass::TouchesPath(Vec3{1.01f, 1, 2}, 0.5f, from, to, 0.5f));
  // Halfway along, the path has risen to height 1: a point 1.4 above that touches it, one 1.5
  // above doesn't.
  EXPECT_TRUE(EnemyClass::TouchesPath(Vec3{0, 2.4f, 2}, 0.5f, from, to, 0)) << "measured from its slope";
  EXPECT_FALSE(EnemyClass::TouchesPath(Vec3{0, 2.5f, 2}, 0.5f, from, to, 0));
}
