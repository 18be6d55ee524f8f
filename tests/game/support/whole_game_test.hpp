// The whole game as a player starts it: from the boot scene on, with its saves in a folder of the test's.
#pragma once
#include "tests/game/support/game_test.hpp"

// Nothing runs at first. EndGame and another Boot are a restart of the program. A step that doesn't come about throws.
class WholeGameTest : public GameTest {
 protected:
  void SetUp() override {}

  void Boot();  // loads the first scene, no more
  void BootToMenu();
  void BootToWorld();

  static void AwaitMenu(double limit = 30);  // until Play is shown
  static void AwaitWorld();                  // until the loading screen has gone and the hero obeys
};
