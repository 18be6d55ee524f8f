/*
 * Two satyrs are lifted and set down through their holders, one of them killed in between: SetDown
 * gives the living one its controller back, the end of the holder gives it its AI back, and the
 * dead one stays disabled.
 */
#include "game/dungeons/spawns/held_enemy.hpp"

#include "game/enemies/framework/enemy_leash.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class HeldEnemies : public EnemyTest {};

TEST_F(HeldEnemies, GoOnAtTheirNewHomeAndTheDeadStayAsTheyFell) {
  AI& alive = Enemy("Enemy-Satyr", {3, 0, 3});
  AI& dead = Enemy("Enemy-Satyr", {-3, 0, 3});
  {
    HeldEnemy first(alive, "test"), second(dead, "test");
    HeldEnemy moved = std::move(first);
    for (HeldEnemy* held : {&moved, &second}) held->Lift(HeldEnemy::Water::SparesIt);
    EXPECT_FALSE(alive.Enabled() || alive.Controller()->Enabled());
    dead.Health()->Kill();
    for (HeldEnemy* held : {&moved, &second}) held->SetDown({4, 0, 4});
    EXPECT_TRUE(alive.Controller()->Enabled());
    EXPECT_FALSE(alive.Enabled());
  }
  EXPECT_TRUE(alive.Enabled());
  EXPECT_FALSE(alive.MoverDisabler.IsActive());
  EXPECT_FALSE(dead.Enabled());
}
}  // namespace
