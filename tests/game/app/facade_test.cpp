/*
 * Runs the bare fixture three times, the last with its services started.
 */
#include "tests/game/support/game_test.hpp"

TEST_F(GameTest, A) { Step(1); }
TEST_F(GameTest, B) { Step(); }
TEST_F(GameTest, C) { StartServices(); }
