/*
 * Checks the search radius for targets against a table of hands and skills: it is 4 unless a far
 * skill meets the weapon it needs, or he holds a bow, which widens it to 10 without any skill.
 */
#include "game/player/equipment/player_hands.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "tests/game/support/hero_test.hpp"

using TargetRadiusTest = HeroTest;

TEST_F(TargetRadiusTest, ASkillWidensItOnlyWithItsWeaponInHand) {
  const Ref<WeaponData> sword = Load<WeaponData>("Item-Xiphos"), shield = Load<WeaponData>("Item-WickerShield");
  // Skills without their weapon change nothing, as the first two rows show, and neither does a
  // shield without its throw.
  const struct {
    PlayerHands Hands;
    PlayerTargetFinder::FarSkills Skills;
    float Radius;
  } cases[] = {
      {{}, {true, true, true, true}, 4},
      {{sword}, {.SpearThrow = true, .KnifeThrow = true, .ShieldThrow = true}, 4},
      {{sword}, {.LeapStrike = true}, 10},
      {{sword, shield}, {}, 4},
      {{sword, shield}, {.ShieldThrow = true}, 10},
      {{nullptr, Load<WeaponData>("Item-HuntingBow")}, {}, 10},
  };
  for (const auto& [hands, skills, radius] : cases)
    EXPECT_EQ(Hero().TargetFinder().RadiusFor(hands, skills), radius) << hands.ToString();
}
