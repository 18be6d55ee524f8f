// Fingers rearrange the controls of the real HUD, on a phone with a notch.
#include <map>
#include <ranges>

#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control_setting.hpp"
#include "game/ui/windows/settings/window_settings_mobile_controls.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
// Opens the editor above a real HUD. The editor shows a copy of the controls, settingsInstance,
// whose parts are the twins that the tests drag, while the HUD keeps the controls that are played
// with.
struct LayoutEditor : HeroTest {
  // A spot without a control, for touches that should hit nothing.
  static constexpr Vec2 Nowhere{1300, 330};
  static constexpr double Animation = 0.4;

  void SetUp() override {
    HeroTest::SetUp();
    // Without an event system no touch would reach the controls, and a second one would be too
    // many.
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    // The safe area leaves out 110 pixels on both sides, as a notch does.
    Ui.Screen(2400, 1080, Rect{{110, 0}, {2290, 1080}});
    Spawn("GuiOverlay");
    Spawn("Hud");
    Ui.Click(Nowhere);  // the first touch shows the controls
    Step(0.1);
    Window = Finish(WindowManager::OpenWindowAsync(WindowOf<Window_SettingsMobileControls>));
    Step(Animation);
  }

  Rect PlaceOf(std::string_view path) { return Ui.Find(path).Find<UiRect>()->ScreenRect(); }
  // Unlike Drag, this sends one phase at a time, so a test can look at the state in the middle of
  // a gesture. It needs an earlier touch, such as the one in SetUp, because it uses the
  // touchscreen that was last used.
  void Finger(FingerPhase phase, Vec2 at, int finger = 0) {
    Input::QueueFinger(*Input::LastUsed(DeviceKind::Touchscreen), finger, phase, at);
    Step(2 * Frame);
  }
  void Drag(std::string_view path, Vec2 by) {
    Ui.Drag(path, by);
    Step(Animation);
  }

  // The rectangles of everything that can be moved, by name, on each of three screens.
  std::map<std::string, Rect> PlacesBelow(std::string_view root, std::string_view zone, std::string_view stick) {
    std::map<std::string, Rect> places;
    // Controls that are hidden at the moment are switched on, so that their places are compared as
    // well.
    for (auto control : Ui.Find(root).FindAllBelow<UIControl>(true)) control->Object().SetActive(true);
    // The last of these screens stays in effect for the caller.
    for (const Vec2 screen : {Vec2{2400, 1080}, {1280, 720}, {2048, 1536}}) {
      Ui.Screen(int(screen.X), int(screen.Y), Rect{{60, 0}, screen});
      Step(0.1);
      // The width keeps the entries of the three screens apart, as in "Roll at 1280".
      auto note = [&](std::string_view name, Rect place) { places[fmt::format("{} at {}", name, screen.X)] = place; };
      for (auto control : Ui.Find(root).FindAllBelow<UIControl>(true)) {
        const Rect place = control->Find<UiRect>()->ScreenRect();
        note(control->Object().Name, place);
        // Even a control that was dragged to the edge of a large screen must stay within reach on
        // a small one.
        EXPECT_TRUE(Rect({}, screen).Contains(place.Center())) << control->Object().Name;
      }
      note("zone", PlaceOf(zone));
      note("MoveStick", PlaceOf(stick));
    }
    return places;
  }

  UiDriver Ui{UiDriver::By::Touch};
  Ref<Window_SettingsMobileControls> Window;
};

TEST_F(LayoutEditor, WhatItShowsIsWhatIsPlayedWithOnEveryScreen) {
  Drag("Roll", {-540, 60});
  Drag("controlSize/handle", {60, 0});
  Drag("stickZone/upperRight", {-150, -120});
  Drag("stickZone", {80, 40});
  Drag("stickZone/MoveStick", {90, 50});
  Drag("allButtonsSize/handle", {30, 0});
  Drag("Potion", {-1300, 500});  // where smaller screens have no room
  MobileUI& saved = ControlLayout::Saved();
  EXPECT_EQ(saved["Roll"].AnchoredPosition->X, -540);
  EXPECT_GT(saved["Roll"].LocalScale, 1.2f);
  EXPECT_GT(saved.Scale, 1.1f);
  // The corner was moved by (-150, -120) and then the zone with it by (80, 40), which adds up to
  // (-70, -80).
  EXPECT_EQ(saved.MoveStickZone.OffsetMax.Value(), (Vec2Int{-70, -80}));
  EXPECT_EQ(saved.MoveStick().AnchoredPosition->X, 90);

  const auto shown = PlacesBelow("settingsInstance", "stickZone", "stickZone/MoveStick");
  Ui.Click("done");
  Step(Animation);
  const auto played = PlacesBelow("Hud", "MoveStickZone", "MoveStickZone/background");
  // Both sides must have the same names, otherwise the lookup with at() below would throw.
  ASSERT_TRUE(std::ranges::equal(std::views::keys(shown), std::views::keys(played)));
  for (const auto& [name, place] : shown)
    EXPECT_LT(Distance(place.Min, played.at(name).Min) + Distance(place.Max, played.at(name).Max), 3) << name;
}

TEST_F(LayoutEditor, AMovedButtonWorksInItsNewPlaceAndItsTwinMovesNobody) {
  Wear("Item-WickerShield");
  const Vec2 old = PlaceOf("Block").Center(), moved = old + Vec2{-700, 0};
  // Holding the twin is a drag in the editor and must not make the hero behind it block.
  Finger(FingerPhase::Down, old);
  Step(0.3);
  EXPECT_FALSE(Hero().Blocker().IsBlocking());
  Finger(FingerPhase::Moved, moved);
  Finger(FingerPhase::Up, moved);
  Step(Animation);
  Ui.Click("done");
  Step(Animation);
  EXPECT_FALSE(Window);
  EXPECT_FALSE(Ui.Has("settingsInstance"));

  // After the window is gone, a touch in the old place does nothing and the same touch 700 pixels
  // further left blocks.
  for (const auto& [at, blocks] : {std::pair{old, false}, {moved, true}}) {
    Finger(FingerPhase::Down, at);
    Step(0.5);
    EXPECT_EQ(Hero().Blocker().IsBlocking(), blocks);
    Finger(FingerPhase::Up, at);
  }
}

TEST_F(LayoutEditor, ThePanelOfAControlFollowsTheSelectionAndCoversNeitherItNorTheOtherPanel) {
  EXPECT_FALSE(Ui.Has("controlPanel"));
  // Goes through each twin, since a panel that fits beside one may cover another or leave the
  // screen near an edge.
  for (auto twin : Ui.Find("settingsInstance").FindAllBelow<UIControlSetting>()) {
    SCOPED_TRACE(twin->Object().Name);
    Ui.Click(twin->ScreenRect().Center());
    Step();
    ASSERT_TRUE(twin->IsSelected());
    const Rect panel = PlaceOf("controlPanel");
    EXPECT_FALSE(panel.Touches(twin->ScreenRect()) || panel.Touches(PlaceOf("overlay/panel")));
    // On the screen of 2400 by 1080, the panel keeps 20 pixels from the left and right edges and
    // stays between 20 and 930 in height.
    EXPECT_TRUE(panel.Min.X >= 20 && panel.Min.Y >= 20 && panel.Max.X <= 2380 && panel.Max.Y <= 930);
    // A second click on the same twin takes the selection back, and the panel goes with it at
    // once.
    Ui.Click(twin->ScreenRect().Center());
    EXPECT_FALSE(twin->IsSelected() || Ui.Has("controlPanel"));
  }

  Ui.Click("Kick");
  Step();
  EXPECT_EQ(Ui.Read("controlTitle"), "Kick");
  Ui.Click(PlaceOf("controlTitle").Center());
  EXPECT_TRUE(Ui.Has("controlPanel")) << "the panel itself is no background";
  Ui.Click(Vec2{1150, 100});
  EXPECT_FALSE(Ui.Has("controlPanel"));
}

TEST_F(LayoutEditor, ADragHidesThePanelsAndSnapsOnlyWhileThatIsSwitchedOn) {
  // Kick is dragged to 4 pixels off the level of Roll, near enough to snap, so it should end up
  // exactly level.
  const Vec2 from = PlaceOf("Kick").Center(), nearlyLevel{1300, PlaceOf("Roll").Center().Y + 4};
  auto panel = Ui.Find("overlay/panel").Find<UiGroup>();
  Finger(FingerPhase::Down, from);
  Finger(FingerPhase::Moved, nearlyLevel);
  Step(Animation);
  // Being invisible isn't enough: a panel that still caught touches would be in the way of the
  // drag.
  EXPECT_EQ(std::tuple(panel->Alpha(), panel->BlocksHits()), std::tuple(0.f, false));
  EXPECT_NEAR(PlaceOf("Kick").Center().Y, nearlyLevel.Y - 4, 0.5);
  EXPECT_NEAR(PlaceOf("guideY").Center().Y, nearlyLevel.Y - 4, 0.5);
  // Across the other axis nothing is near enough to snap to, so no second guide appears.
  EXPECT_FALSE(Ui.Has("guideX"));
  Finger(FingerPhase::Up, nearlyLevel);
  Step(Animation);
  EXPECT_EQ(panel->Alpha(), 1);
  EXPECT_FALSE(Ui.Has("guideY"));
  EXPECT_EQ(Ui.Read("controlTitle"), "Kick");

  Ui.Click("snap/control");
  // Kick is level with Roll now. With snapping switched off, the 4 pixels must remain instead of
  // being pulled back.
  Drag("Kick", {-60, 4});
  EXPECT_NEAR(PlaceOf("Kick").Center().Y, nearlyLevel.Y, 0.5);
}

TEST_F(LayoutEditor, WhatOneFingerDragsIsNotTakenByASecond) {
  using enum FingerPhase;
  // Snapping would change the distances that are compared at the end.
  ControlLayout::Saved().SnapToButtons = false;
  constexpr Vec2 Way{-20, 20}, Aside{0, 30};
  // Once both fingers are on the same button, once on two corners of the stick's zone, where each
  // corner could start a drag of its own.
  for (const auto& [dragged, byFirst, bySecond] :
       {std::tuple{"Attack", "Attack", "Attack"}, {"stickZone", "stickZone/upperRight", "stickZone/lowerRight"}}) {
    SCOPED_TRACE(dragged);
    const Vec2 corner = PlaceOf(dragged).Max;
    const Vec2 first = PlaceOf(byFirst).Center(), second = PlaceOf(bySecond).Center() + Aside;
    Finger(Down, first);
    Finger(Moved, first + Way);
    Finger(Down, second, 1);
    Finger(Moved, second + Aside, 1);
    Finger(Moved, first + Way * 2);
    // The second finger leaves first. Its release must not end the drag of the first one.
    Finger(Up, second + Aside, 1);
    EXPECT_FALSE(Ui.Find("overlay/panel").Find<UiGroup>()->BlocksHits()) << "the drag goes on";
    Finger(Moved, first + Way * 3);
    Finger(Up, first + Way * 3);
    // The corner has moved by three times Way, that is by (-60, 60), with nothing added from the
    // second finger.
    EXPECT_LT(Distance(PlaceOf(dragged).Max, corner + Way * 3), 1);
  }
}

TEST_F(LayoutEditor, ASizeStaysWhileTheFingerOnItsSliderOnlyTrembles) {
  // A live reference to the saved size, whereas chosen below is a copy to compare it with.
  const ObservableProperty<float>& size = ControlLayout::Saved()["Potion"].LocalScale;
  Ui.Click("Potion");
  Step();
  const Vec2 handle = PlaceOf("controlSize/handle").Center(), held = handle + Vec2{40, 0};
  Finger(FingerPhase::Down, handle);
  Finger(FingerPhase::Moved, held);
  const float chosen = size;
  ASSERT_GT(chosen, 1);
  // The finger moves up and down by one pixel but not along the slider, so the size has no reason
  // to change, not even by a little in each frame.
  for (int i = 1; i <= 10; ++i) Finger(FingerPhase::Moved, held + Vec2{0, float(i % 2)});
  EXPECT_FLOAT_EQ(size, chosen);

  Finger(FingerPhase::Up, held);
  // After the release, the panel stands at its usual distance from the button, which has grown in
  // the meantime.
  EXPECT_NEAR(PlaceOf("Potion").Min.X - PlaceOf("controlPanel").Max.X, Window->ControlPanelGap, 1);
}

TEST_F(LayoutEditor, TheSizeOfAllSaysHowLargeTheyAre) {
  MobileUI& saved = ControlLayout::Saved();
  for (const float attack : {1.f, 2.f}) {
    saved["Attack"].LocalScale = attack;
    // Pulls far past the end of the slider, so the result is the largest size allowed and not a
    // chosen one.
    Drag("allButtonsSize/handle", {600, 0});
    const float size = saved.Scale;
    // With Attack at its normal size the limit is 2, shown as 200%. When Attack itself is doubled,
    // the limit has to be lower.
    EXPECT_EQ(size == 2, attack == 1) << "with a huge button there is less room";
    EXPECT_NEAR(Ui.Find("settingsInstance/Kick").Tf().LocalScale().X, size, 0.001);
    EXPECT_EQ(Ui.Read("allButtonsSize/label"), fmt::format("{:.0f}%", size * 100));
  }
  // The lower limit from the second round, as Attack is still doubled. One press to the right must
  // not pass it, while one to the left still works.
  const float largest = saved.Scale;
  Ui.Press(PadControl::DpadRight);
  Step(Animation);
  EXPECT_FLOAT_EQ(saved.Scale, largest) << "nor does a gamepad get beyond it";
  Ui.Press(PadControl::DpadLeft);
  Step(Animation);
  EXPECT_LT(saved.Scale, largest);
}

TEST_F(LayoutEditor, OneSliderServesEachControlInTurnAndResetsGoBackToTheDesign) {
  MobileUI& saved = ControlLayout::Saved();
  // Taken before the first change, as the measure for both resets.
  const Rect roll = PlaceOf("Roll"), potion = PlaceOf("Potion"), zone = PlaceOf("stickZone");
  Drag("Roll", {-700, 0});
  Drag("controlSize/handle", {500, 0});
  Drag("Potion", {-500, 0});
  // The slider was left at its upper end for Roll. Selecting Potion must show Potion's own size
  // and not pass Roll's 200% on to it.
  EXPECT_EQ(Ui.Read("controlSize/label"), "100%");
  Drag("controlSize/handle", {-500, 0});
  EXPECT_EQ(std::tuple(saved["Roll"].LocalScale.Value(), saved["Potion"].LocalScale.Value()), std::tuple(2.f, 0.5f));

  // Resets the selected control alone: Potion is back, and Roll stays where it was dragged.
  Ui.Click("controlReset");
  EXPECT_EQ(std::tuple(PlaceOf("Potion"), Ui.Read("controlSize/label")), std::tuple(potion, "100%"));
  EXPECT_NE(PlaceOf("Roll"), roll);

  Drag("stickZone", {50, 50});
  Drag("allButtonsSize/handle", {-40, 0});
  Ui.Click("snap/control");
  // Collapsing hides the button for resetting everything, and a second click brings it back for
  // the next step.
  Ui.Click("collapse");
  EXPECT_FALSE(Ui.Has("resetAll"));
  Ui.Click("collapse");
  Ui.Click("resetAll");
  Step();
  EXPECT_EQ(std::tuple(PlaceOf("Roll"), PlaceOf("stickZone")), std::tuple(roll, zone));
  // The reset also ends the selection but leaves snapping switched off, since that is a choice of
  // the player and not part of the layout.
  EXPECT_FALSE(Ui.Has("controlPanel") || saved.SnapToButtons);
}

TEST_F(LayoutEditor, TheCopyGoesWithAWindowThatIsLeftInMidDragOrDestroyed) {
  const Vec2 from = PlaceOf("Kick").Center();
  Finger(FingerPhase::Down, from);
  Finger(FingerPhase::Moved, Nowhere);
  // Leaves the window while the finger is still down. The rest of the gesture then reaches an
  // editor that is closing and must neither fail nor keep it alive.
  WindowManager::HandleBack();
  Finger(FingerPhase::Moved, from);
  Finger(FingerPhase::Up, from);
  Step(Animation);
  EXPECT_FALSE(Window || Ui.Has("settingsInstance"));

  // Destroyed without being closed first. The copy of the controls has to go on this path, too.
  Finish(WindowManager::OpenWindowAsync(WindowOf<Window_SettingsMobileControls>))->Object().Destroy();
  Step(3 * Frame);
  EXPECT_FALSE(Ui.Has("settingsInstance"));
}
}  // namespace
