// The game with a screen, and a driver that uses its interface by the names of objects.
#pragma once
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "tests/game/support/game_test.hpp"

class KitTest : public GameTest {
 protected:
  using State = WindowBase::WindowState;
  static constexpr double Animation = 0.4;  // in seconds; by then most windows have opened or closed

  void SetUp() override {
    GameTest::SetUp();
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(1920, 1080);
  }

  template <class T> static Ref<T> Open(TWindowHandler<T> handler) {
    const Ref<T> window = Finish(WindowManager::OpenWindowAsync(handler));
    Step(Animation);
    return window;
  }
  static std::string Topmost() {
    const auto window = WindowManager::ActiveWindows.Topmost();
    return window ? std::string(window->Handler()->Path.Text()) : "";
  }
  static std::string Focused() {
    const SceneObject* selected = UiEvents::Current()->Selected();
    return selected ? selected->Name : "";
  }

  UiDriver Ui;
};
