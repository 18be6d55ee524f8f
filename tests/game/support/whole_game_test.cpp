/*
 * Boots the game from its first scene and waits for the menu and then the world. The waits step
 * frames until the goal is there and the loading screen has gone, and throw with the active
 * scene's name if the limit runs out. BootToWorld goes through BootToMenu, because Play is pressed
 * there.
 */
#include "tests/game/support/whole_game_test.hpp"

#include <fmt/format.h>

#include "engine/ui/ui_driver.hpp"
#include "game/app/menu/menu.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"

namespace {
bool IsUncovered() { return Facade::LoadingScreen->IsFullHided() && !Facade::LoadingScreen->IsInProcess(); }

void Reach(std::string_view goal, FunctionRef<bool()> isThere, double limit) {
  // The exception leaves the test at once, where a failed expectation would let it go on without
  // its goal.
  if (!GameTest::StepUntil(isThere, limit))
    throw std::runtime_error(fmt::format("the game doesn't come to {}: it is in {}", goal, Scenes::Active().Name()));
}
}  // namespace

void WholeGameTest::Boot() {
  StartGame(Start::ForBoot);
  Finish(Assets::LoadScene("Boot", SceneMode::Alone).Wait());
}

void WholeGameTest::BootToMenu() {
  Boot();
  AwaitMenu();
}

void WholeGameTest::BootToWorld() {
  BootToMenu();
  Finish(Menu::PressPlay());
  AwaitWorld();
}

void WholeGameTest::AwaitMenu(double limit) {
  Reach(
      "the menu", [] { return Menu::IsHeroReady() && IsUncovered() && UiDriver().Has("playHolder/play"); }, limit);
}

void WholeGameTest::AwaitWorld() {
  Reach(
      "the world",
      [] { return Facade::Gameplay && Facade::Player && IsUncovered() && Facade::Player->Input().Enabled(); }, 30);
}
