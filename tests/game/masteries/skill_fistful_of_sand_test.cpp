/*
 * Checks how the sand picks its aim, how its dust is scaled, and what a throw does to a real
 * enemy. The first two tests call the formulas with plain numbers. The fixture then adds the skill
 * to the hero directly, without a slot, so Activate starts the throw. Mana and blindness must come
 * together partway through the animation, or not at all if it is interrupted.
 */
#include "game/masteries/skills/rogue/skill_fistful_of_sand.hpp"

#include "game/enemies/framework/ai.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
using Sand = Skill_FistfulOfSand;

TEST(FistfulOfSand, AimsAtTheLockedOrTheNearestInFront) {
  // Each candidate has a position and a radius, and the reach of 4 is measured to its edge: 4.2 -
  // 0.4 = 3.8 is within, 5 - 0.4 = 4.6 is not. The height of 9 doesn't matter.
  const Sand::Candidate near{{0, 9, 2}, 0.4f}, far{{0, 0, 4.2f}, 0.4f}, behind{{0, 0, -1}, 0.4f},
      aside{{1, 0, 0.1f}, 0.4f}, within{{0, 0, 0}, 0.4f}, outside{{0, 0, 5}, 0.4f};
  const struct {
    std::vector<Sand::Candidate> Enemies;
    int Locked, Aim;
  } cases[] = {
      {{far, near, near}, -1, 1},  // the first of two enemies that are equally near
      {{near, behind}, 1, 1},      // a locked enemy is the aim wherever it stands,
      {{near, outside}, 1, 0},     // but only within reach
      {{behind, aside, outside}, -1, -1},
      {{behind, within}, -1, 1},
      {{}, -1, -1},
  };
  for (const auto& [enemies, locked, aim] : cases)
    EXPECT_EQ(Sand::AimAt({}, Vec3::Forward, enemies, locked, 4, 0.5f), aim) << &enemies - &cases[0].Enemies;
  // The enemy is 45 degrees off. The angle is that of the whole cone, so 91 allows 45.5 to each
  // side and 89 only 44.5.
  EXPECT_TRUE(Sand::InCone({}, Vec3::Forward, {{1, 0, 1}, 0}, 4, 91));
  EXPECT_FALSE(Sand::InCone({}, Vec3::Forward, {{1, 0, 1}, 0}, 4, 89));
}

TEST(FistfulOfSand, FliesAsFarAsItReaches) {
  // (4 - 0.5) / 7 = 0.5. A start beyond the reach and a speed of 0 both give 0 instead of a
  // negative number or a division by zero.
  EXPECT_NEAR(Sand::DustSpeedScale(4, 0.5f, 7), 0.5f, 1e-5);
  EXPECT_EQ(Sand::DustSpeedScale(4, 5, 7), 0);
  EXPECT_EQ(Sand::DustSpeedScale(4, 0.5f, 0), 0);
}

class ThrownSand : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    Learn("Mastery-Rogue-FistfulOfSand", 1);
    Victim = Spawn("Enemy-Satyr", {0, 0, 2.5f}).Find<AI>();
    Victim->AttackBlocker.Activate(&Hero());
    const auto node = Facade::GetMasteryData<RogueMasteryData>()->FistfulOfSand;
    Skill = &node->AddSkillComponentTo(Hero().Object());
    Step(0.1);
  }
  static int ManaSpent() { return Hero().ManaPool().MaxValue() - Hero().ManaPool().Value(); }
  Ref<AI> Victim;
  Ref<PlayerSkillBase> Skill;
};

TEST_F(ThrownSand, BlindsForAWhile) {
  Skill->Activate(Hero().Object());
  Step(0.2);
  // Starting the throw is free: the mana goes only later, by the time the enemy is blind.
  EXPECT_EQ(ManaSpent(), 0);
  Step(0.3);
  EXPECT_EQ(ManaSpent(), 10);
  EXPECT_TRUE(EnemyBlindness::IsBlindedBy(Victim, Sand::BlindKey));
  Step(3.2);
  EXPECT_FALSE(EnemyBlindness::IsBlind(Victim));
}

TEST_F(ThrownSand, StaysInTheHandOfWhoIsInterrupted) {
  Skill->Activate(Hero().Object());
  Step(0.1);
  // The hit takes over after 0.1 s, before the moment at which the sand would leave the hand.
  Hero().Animator()->Play({.Animation = "Armed-GetHit-F1", .IgnoreLocked = true});
  Step(0.5);
  EXPECT_EQ(ManaSpent(), 0);
  EXPECT_FALSE(EnemyBlindness::IsBlind(Victim));
}
}  // namespace
