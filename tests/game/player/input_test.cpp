/*
 * Feeds simulated keys, mouse and pad into a spawned hero and checks the animation, aim, target or
 * window state that results. Input goes in through Push, Hold or Tap, Step lets frames pass, and
 * the hero's parts are read afterwards, so a check placed before its Step would see the old state.
 * Pushed sticks and held controls stay as they are until changed, and several tests build on that.
 * The last test needs no hero: it completes tasks by hand to show how a waiting press is kept or
 * dropped.
 */
#include "engine/camera/camera.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/input/queued_press.hpp"
#include "game/player/input/target_health_bar.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
using LockStates = PlayerTargetFinder::LockStates;

struct HeroInput : HeroTest {
  static PlayerTargetFinder& Finder() { return Hero().TargetFinder(); }
  // Projects with the camera as it stands now. The pixel stays put afterwards, so once the camera
  // moves it means another place in the world.
  void PointAt(Vec3 place) {
    const Vec3 pixel = Camera::Main()->ToScreen(place);
    Push({pixel.X, pixel.Y}, MouseControl::Position);
  }
};

TEST_F(HeroInput, ButtonsThatShareAControlAreToldApart) {
  // The order in Held counts: Space before D plays core_main_back, while D before Space plays the
  // low roll, because the direction is then already there when the dodge comes.
  const struct {
    std::vector<ControlId> Held;
    std::string_view Starts;
  } presses[] = {{{LightAttack}, "Hero-Punch"},
                 {{Modifier, LightAttack}, "Armed-Attack-Kick"},
                 {{Dodge}, "core_main_back"},
                 {{Modifier, Dodge}, "Movement-Unarmed"},
                 {{Key::C}, "Armed-Attack-Kick"},
                 {{Key::L}, "Hero-Punch"},
                 {{Key::Space}, "core_main_back"},
                 {{Key::Space, Key::D}, "core_main_back"},
                 {{Key::D, Key::Space}, "OneHand_Base_Low_Roll"},
                 {{Key::E, Key::L}, "Hero-Punch"},
                 {{Key::E, Key::Space}, "core_main_back"},
                 {{Key::LeftShift}, "Movement-Block"}};
  for (auto& press : presses) {
    // A new hero for each row keeps the animation of the last press from being taken for the
    // result of this one.
    SpawnHero();
    for (ControlId control : press.Held) Hold(control);
    Step();
    EXPECT_TRUE(Playing().starts_with(press.Starts)) << press.Held.back().ToString() << " plays " << Playing();
    for (ControlId control : press.Held) Release(control);
    Step();
  }
}

TEST_F(HeroInput, KeysTakeUpSpeedAndStopAtOnce) {
  Hold(Key::D);
  Step();
  // Speeding up is gradual, so one frame after the press the direction has reached about 1/6
  // instead of 1. Stopping isn't: one frame after the release it is exactly zero.
  EXPECT_NEAR(Hero().Mover().InputMoveDirection().X, 1 / 6.f, 0.01f);
  Step(1);
  EXPECT_GT(Position().X, 2);
  Release(Key::D);
  Step();
  EXPECT_EQ(Hero().Mover().InputMoveDirection(), Vec3::Zero);
}

TEST_F(HeroInput, AnOpenWindowTakesAllButTheWindowKeys) {
  Wear("Item-Xiphos");
  // The stick stays pushed through the whole test. So the zero direction below is the window's
  // doing, and the hero walks again after closing without a new push.
  Push({0, 1});
  Tap(PadControl::Start);
  ASSERT_TRUE(StepUntil([] { return WindowManager::ActiveWindows.Any(); }));
  Tap(LightAttack);
  Tap(PadControl::DpadRight);
  Step(1);
  EXPECT_TRUE(Hero().Equipment().IsArmed() && Playing(1) == "None") << "there the cross moves the focus";
  EXPECT_FALSE(Hero().Input().IsGameplayEnabled() || Hero().Animator()->Is("attack"));
  EXPECT_EQ(Hero().Mover().InputMoveDirection(), Vec3::Zero);

  Tap(PadControl::Start);
  ASSERT_TRUE(StepUntil([] { return WindowManager::ActiveWindows.IsEmpty(); }));
  Step(1.1);  // until the camera is back from the menu's view
  EXPECT_GT(Hero().Mover().InputMoveDirection().Z, 0.99f);
}

TEST_F(HeroInput, AClickAimsWhereTheMouseIsAndPicksTheEnemyUnderIt) {
  Health &near = Dummy({1.5f, 0, 0}), &far = Dummy({-3.5f, 0, 0});
  Step(0.1);
  EXPECT_EQ(Finder().CurrentTarget().Get(), &near);
  // The spot is about 0.7 from the far dummy and 4.5 from the near one, so a click beside an enemy
  // still picks it.
  PointAt({-3, 0, 0.5f});
  Tap(MouseControl::LeftButton);
  EXPECT_EQ(Finder().CurrentTarget().Get(), &far);

  Step(1.5);
  PointAt({0, 0, -4});
  Step(0.05);
  EXPECT_TRUE(Hero().Input().IsMouseControl());
  const Vec3 aimed = Hero().Input().MouseWorldPosition;
  EXPECT_LT(Distance(aimed, {0, 0, -4}), 0.3f);
  Hold(Key::LeftShift);
  Step(0.5);
  EXPECT_LT(Angle(Hero().Tf().Forward(), Flat(Hero().Input().MouseWorldPosition - Position())), 2);
}

TEST_F(HeroInput, TargetsAreTheNearestUntilOneIsPickedAndEndWithTheirLives) {
  Health &left = Dummy({-2, 0, 0}), &right = Dummy({3, 0, 0});
  // At a distance of 9 this dummy is beyond the unarmed hero's reach, hence two detected targets
  // out of three.
  Dummy({0, 0, 9});
  Step(0.1);
  EXPECT_EQ(Finder().DetectedTargets().size(), 2u);
  EXPECT_EQ(Finder().CurrentTarget().Get(), &left);
  // The filter accepts colliders with a positive X, so the right dummy at 3 now beats the left one
  // at 2.
  Finder().PreferredTargets.Add(&right, [](Collider& collider) { return collider.Tf().Position().X > 0; });
  Step();
  EXPECT_EQ(Finder().CurrentTarget().Get(), &right);

  Hold(Modifier);
  Step();
  // Picking with the stick locks the target and outranks the preference, which is still
  // registered.
  Push({-1, 0}, PadControl::RightStick);
  Step(0.1);
  EXPECT_EQ(Finder().LockState(), LockStates::Locked);
  EXPECT_EQ(Finder().CurrentTarget().Get(), &left);
  left.TakeDamage(250);
  EXPECT_EQ(Finder().CurrentIndicator()->FindBelow<TargetHealthBar>()->Value(), 0.75f);

  // Death ends the lock and leaves no target, although the right dummy is in range; it takes a
  // press of the stick to choose again.
  left.Kill();
  Step(0.1);
  EXPECT_EQ(Finder().LockState(), LockStates::Disabled);
  EXPECT_FALSE(Finder().CurrentTarget());
  EXPECT_EQ(Scenes::FindAll<InteractableIndicator>().size(), 1u);
  Tap(PadControl::RightStickPress);
  EXPECT_EQ(Finder().CurrentTarget().Get(), &right);

  Wear("Item-HuntingBow");
  EXPECT_EQ(Finder().DetectedTargets().size(), 2u);  // a bow also finds the far target
}

TEST_F(HeroInput, OnePressWaitsForItsTurnAndOthersAreDropped) {
  const auto queue = std::make_unique<QueuedPress>();
  std::string started;
  // Takes the name by value, since the callback may run long after this call has returned.
  auto press = [&](Task<bool> turn, char name) { queue->Wait(turn, {queue.get(), [&, name] { started += name; }}); };
  const CompletionSource<bool> first(nullptr), second(nullptr);
  press(first.Task(), 'a');
  // Dropped, because 'a' is already waiting. Then 'c' is lost as its turn ends with false, and 'd'
  // starts at once as its turn is already done.
  press(first.Task(), 'b');
  first.TrySet(true);
  press(second.Task(), 'c');
  second.TrySet(false);
  press(first.Task(), 'd');
  EXPECT_EQ(started, "ad");
}
}  // namespace
