// The whole game as a player starts it: from the boot scene on, with its saves in a folder of the test's.
#pragma once
#include "tests/game/support/game_test.hpp"

// Nothing runs before Boot. EndGame and another Boot are a restart of the program. Functions that wait throw if the
// game doesn't get that far.
class WholeGameTest : public GameTest {
 protected:
  void SetUp() override {}

  void Boot();  // only loads the first scene
  void BootToMenu();
  void BootToWorld();

  static void AwaitMenu(double limit = 30);  // until Play is shown
  static void AwaitWorld();                  // until the loading screen has gone and the hero obeys
};
