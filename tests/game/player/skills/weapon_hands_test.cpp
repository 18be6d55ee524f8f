/*
 * Checks that a watch on the hero's hands reports a new weapon, a deactivated arm and a switch of
 * the main hand, and that it falls silent once its handles are dropped.
 */
#include "game/player/skills/weapon_hands.hpp"

#include "game/player/equipment/player_equipment.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
class HandsWatch : public HeroTest {};

TEST_F(HandsWatch, TellsOfEveryChangeUntilItEnds) {
  int changes = 0;
  const auto hears = [&](FunctionRef<void()> change) {
    // Starting from zero each time ties the calls to this one change; their number doesn't matter.
    changes = 0;
    change();
    return changes > 0;
  };
  auto watches = WeaponHands::Watch(&Hero(), {&Hero(), [&] { ++changes; }});
  PlayerEquipment& equipment = Hero().Equipment();
  EXPECT_TRUE(hears([] { Wear("Item-Xiphos"); }));
  EXPECT_TRUE(hears([&] { equipment.RightArm().Deactivator.Activate("test"); }));
  EXPECT_TRUE(hears([&] {
    equipment.SwitchMainHand();
    Step(2);
  }));

  watches.clear();
  EXPECT_FALSE(hears([&] { equipment.RightArm().Deactivator.TryDeactivate("test"); }));
  EXPECT_TRUE(WeaponHands::Watch(nullptr, {&Hero(), [] {}}).empty());
}
}  // namespace
