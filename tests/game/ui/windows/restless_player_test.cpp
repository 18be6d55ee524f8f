// A player who presses whatever he sees, with every device and without waiting. RESTLESS_SEEDS=100 runs 100 seeds.
#include <cstdlib>

#include "engine/core/random.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/input/player_input.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
// A text that isn't a number counts as 0 and leaves no seeds to run.
int Seeds() {
  const char* asked = std::getenv("RESTLESS_SEEDS");
  return asked ? std::atoi(asked) : 3;
}

class RestlessPlayer : public WholeGameTest, public testing::WithParamInterface<int> {
 protected:
  // Returns a copy. The range must not be empty, which is why UseAControl checks its list first.
  template <class Range> auto AnyOf(const Range& all) { return all[size_t(_chance.Int(int(std::size(all))))]; }

  void GiveSomething() {
    constexpr const char* items[]{"Item-Xiphos",       "Item-HuntingBow",    "Item-WickerShield", "Item-LinenCuirass",
                                  "Item-BronzeHelmet", "Item-BronzeGreaves", "Item-HealPotion",   "Item-Hide",
                                  "Item-RepairHammer", "Item-SatyrBlade"};
    HeroTest::Give(AnyOf(items));
  }

  void UseAControl() {
    std::vector<UiSelectable*> controls = UiSelectable::Active();
    // In nine of ten cases the choice is limited to the topmost window. Otherwise it may fall on a
    // control behind it, as with a player who taps past a window.
    if (const auto window = WindowManager::ActiveWindows.Topmost(); window && _chance.Int(10) > 0)
      std::erase_if(controls, [&](auto* control) { return !control->Tf().IsUnder(window->Tf()); });
    if (controls.empty()) return;
    (_chance.Int(2) ? _mouse : _finger).Click(AnyOf(controls)->Area().ScreenRect().Center());
  }

  void DoSomething() {
    using enum PadControl;
    constexpr PadControl buttons[]{DpadLeft,   DpadUp,      DpadRight, DpadDown,     ButtonSouth,   ButtonSouth,
                                   ButtonWest, ButtonNorth, Start,     LeftShoulder, RightShoulder, ButtonEast};
    constexpr Key keys[]{Key::I, Key::U, Key::Escape};
    // Out of 200 rolls, 120 use a control, 60 press a pad button, 14 press a key, 5 give an item
    // and a single one deals heavy damage.
    const int roll = _chance.Int(200);
    if (roll < 120) {
      UseAControl();
      return;
    }
    if (roll < 180) {
      _mouse.Press(AnyOf(buttons));
      return;
    }
    if (roll < 194) {
      _mouse.Press(AnyOf(keys));
      return;
    }
    // The player may have gone back to the menu, where there is no hero to give anything to or to
    // hurt.
    if (!Facade::Gameplay || !Facade::Player) return;
    if (roll < 199) {
      GiveSomething();
      return;
    }
    Facade::Player->Health()->TakeDamage(10000, nullptr, {});
  }

  // Separate from the game's own random numbers, so the choices here don't shift when the game
  // draws more or fewer of them.
  RandomStream _chance{GetParam()};
  UiDriver _mouse, _finger{UiDriver::By::Touch};
};

TEST_P(RestlessPlayer, CausesNoErrorAndCanPlayOnAfterwards) {
  _mouse.Screen(1920, 1080);
  BootToWorld();
  Random::Seed(GetParam());
  for (int i = 0; i < 20; ++i) GiveSomething();
  // Stops at the first failure, so that the log ends close to its cause.
  for (int i = 0; i < 600 && !HasFailure(); ++i) {
    DoSomething();
    Step(Frame * _chance.Int(1, 20));
  }

  // Repeated for 15 seconds, since closing one window or waiting may bring up another.
  for (int i = 0; i < 30; ++i) {
    WindowManager::CloseAllWindows();
    Step(0.5);
  }
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
  if (_mouse.Has("applySelect")) _mouse.Click("applySelect");
  // The random presses may have ended in the menu. The world is then entered again, so that the
  // final checks hold for both outcomes.
  if (!Facade::Gameplay) {
    AwaitMenu();
    _mouse.Click("playHolder/play");
  }
  AwaitWorld();
  // A window that paused the game and didn't undo it would show here, even though it is closed.
  EXPECT_EQ(Time::Scale(), 1);
  const Vec3 from = Facade::Player->Tf().Position();
  _mouse.Tilt(PadControl::LeftStick, {0, -1}, 60);
  EXPECT_GT(Distance(Facade::Player->Tf().Position(), from), 1);
}

TEST_F(WholeGameTest, ButtonsThatArePressedWhileTheWorldLoadsCauseNoError) {
  BootToMenu();
  UiDriver ui;
  ui.Click("playHolder/play");
  InputDevice& pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "test"});
  // Left and right take turns, so each frame brings a new press and not just a held button.
  for (int frame = 0; frame < 600; ++frame) {  // one of the two directions is pressed in every frame
    Input::Queue(pad, PadControl::DpadLeft, float(frame % 2));
    Input::Queue(pad, PadControl::DpadRight, float(1 - frame % 2));
    Step();
  }
  Input::Disconnect(pad);
  AwaitWorld();
}

// The end of the range is excluded: the default of 3 gives the seeds 0, 1 and 2.
INSTANTIATE_TEST_SUITE_P(Seeds, RestlessPlayer, testing::Range(0, Seeds()));
}  // namespace
