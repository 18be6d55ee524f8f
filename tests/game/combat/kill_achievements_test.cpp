/*
 * Checks which kills achievements count: a test kills hounds with chosen damage tags and reads the
 * completed steps back from the shared save.
 */
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/save/schema/shared/shared_storage.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class KillAchievementsTest : public EnemyTest {
 protected:
  void SetUp() override {
    EnemyTest::SetUp();
    StartServices();
  }
  static void KillOne(Tags by, std::initializer_list<SpawnOverride> overrides = {}) {
    AI& hound = Statue("Enemy-Hound", {0, 0, 12}, overrides);
    // The burn comes before the kill, so a hound slain by Slash still took fire damage in its
    // life; that alone gives the one step of kills-by-fire.
    hound.Health()->TakeDamage(1, nullptr, {DamageType::Burn});
    hound.Health()->Kill(std::move(by));
    Step();
    hound.Object().DestroyNow();
  }
  static int StepsOf(std::string id) { return SharedSave().Achievements[id].CompletedSteps; }
};

TEST_F(KillAchievementsTest, AllDamageOfALifeCountsButNotThatOfTheSummoned) {
  KillOne({DamageType::Slash});
  KillOne({DamageType::Fire}, {{.Name = "summoned"}});
  EXPECT_EQ(StepsOf("kills-by-fire"), 1);
  EXPECT_EQ(StepsOf("kills-by-cold"), 0);
}

TEST_F(KillAchievementsTest, AnotherKillBreaksARowOfAimedShotsAndOnlyAnotherThrowThatOfASpear) {
  const Tags aimed{BowAimingAttack{}}, firstThrow{SpearThrowId{1}}, secondThrow{SpearThrowId{2}};
  // The longest row of aimed shots here is two, and secondThrow stands at two kills despite the
  // bow shots between; one more of either completes a step at three.
  for (const Tags& kill : {aimed, aimed, firstThrow, secondThrow, aimed, secondThrow, aimed, aimed}) KillOne(kill);
  EXPECT_EQ(StepsOf("aimed-kills-in-a-row"), 0);
  EXPECT_EQ(StepsOf("kills-with-one-spear"), 0);
  KillOne(aimed);
  KillOne(secondThrow);
  EXPECT_EQ(StepsOf("aimed-kills-in-a-row"), 1);
  EXPECT_EQ(StepsOf("kills-with-one-spear"), 1);
}
}  // namespace
