// The settings window, by fingers and by a gamepad.
#include "engine/platform/platform_host.hpp"
#include "game/ui/windows/settings/window_settings.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
// Two drivers act on the same window: Fingers by touch, and Ui for the buttons of the gamepad.
// Changing from Tap to Press within a test is therefore a change of the input device. Each test
// starts on the page of sounds, opened by touch.
struct SettingsWindow : KitTest {
  void SetUp() override {
    KitTest::SetUp();
    Open(WindowOf<Window_Settings>);
    Tap("soundTab");
  }
  static Settings& Saved() { return SharedSave().Settings; }
  void Tap(std::string_view path) {
    Fingers.Click(path);
    Step(Animation);
  }
  void Press(PadControl button) {
    Ui.Press(button);
    Step(Animation);
  }
  UiDriver Fingers{UiDriver::By::Touch};
};
// On the default host the page of controls has no rows for vibration, as the gamepad's test
// checks. They are there when the host is a phone.
struct SettingsWindowOnAPhone : SettingsWindow {
  void PrepareHost(PlatformHost& host) override { host.Device.Kind = PlatformKind::Android; }
};

TEST_F(SettingsWindow, EachVolumeIsWrittenByItsSliderAndFollowedFromElsewhere) {
  const std::pair<std::string, ObservableProperty<float> Settings::*> volumes[]{
      {"master", &Settings::Volume},      {"music", &Settings::VolumeMusic}, {"effects", &Settings::VolumeFx},
      {"interface", &Settings::VolumeUi}, {"voices", &Settings::VolumeNpc},  {"ambience", &Settings::VolumeAmbient}};
  for (auto& [row, volume] : volumes) {
    SCOPED_TRACE(row);
    // The drag is far longer than it needs to be, so that it ends at the slider's lower end and
    // the value is exactly 0.
    Fingers.Drag(row + "/handle", {-600, 0});
    EXPECT_EQ(Saved().*volume, 0.f);
    // 1.7 is beyond the slider's range and would read 170%. The row limits what it shows to 100%,
    // but mustn't write the limited value back.
    Saved().*volume = 1.7f;
    EXPECT_EQ(std::tuple(Ui.Read(row + "/label"), Ui.Read(row + "Value")), std::tuple("100%", "100%"));
    EXPECT_EQ(Saved().*volume, 1.7f) << "showing it writes nothing";
  }
}

TEST_F(SettingsWindow, AGamepadChoosesTheSticksModeAndReachesTheEditor) {
  // The tap in SetUp has left the selection at the tab, so Down enters the page and Up returns
  // from it.
  Press(PadControl::DpadDown);
  Press(PadControl::DpadUp);
  ASSERT_EQ(Focused(), "soundTab");
  Press(PadControl::DpadRight);
  Press(PadControl::ButtonSouth);
  EXPECT_FALSE(Ui.Has("soundPage") || Ui.Has("vibration") || Ui.Has("shakeVibration"));
  // From the tab, the first Down reaches customize and the second moveStick.
  Press(PadControl::DpadDown);
  Press(PadControl::DpadDown);
  EXPECT_EQ(Ui.Read("moveStickValue"), "Floating");
  const std::string description = Ui.Read("moveStickDescription");

  // South opens the list of modes at Floating, Up moves to Fixed and the second South takes it.
  // The settings are topmost again afterwards, so the list has closed.
  Press(PadControl::ButtonSouth);
  Press(PadControl::DpadUp);
  Press(PadControl::ButtonSouth);
  EXPECT_EQ(Saved().MobileUI.MoveStickMode, MoveStickModes::MoveStickFixed);
  EXPECT_EQ(std::tuple(Topmost(), Ui.Read("moveStick/control")), std::tuple("Window-Settings", "Fixed"));
  EXPECT_NE(Ui.Read("moveStickDescription"), description);

  EXPECT_TRUE(Ui.Has("customize/dot"));
  Press(PadControl::DpadUp);
  Press(PadControl::ButtonSouth);
  EXPECT_EQ(Topmost(), "Window-SettingsMobileControls");
  EXPECT_TRUE(Saved().MobileControlsEditorOpened);
}

TEST_F(SettingsWindow, AGamepadThatIsTakenUpAfterATapBeginsAtTheTabsAndTurnsThemByItsShoulders) {
  // A tap on an empty corner leaves nothing selected. The first press of Down then just selects
  // the current tab, and it takes another one to enter the page.
  Fingers.Click(Vec2{5, 5});
  Press(PadControl::DpadDown);
  EXPECT_EQ(Focused(), "soundTab");
  Press(PadControl::DpadDown);
  // The shoulder turns the tab from inside the page. The control that was selected goes with the
  // old page, so the selection must move to the new tab.
  Press(PadControl::RightShoulder);
  EXPECT_TRUE(Ui.Has("controlsPage") && !Ui.Has("soundPage"));
  EXPECT_EQ(Focused(), "controlsTab");
  Press(PadControl::DpadDown);
  EXPECT_EQ(Focused(), "customize");
}

TEST_F(SettingsWindow, ATabThatIsLeftAndTakenAgainAtOnceKeepsItsPage) {
  // Clicks without a step, so the sound page is asked to return while it has barely begun to
  // leave. Its unfinished departure mustn't hide it later.
  Fingers.Click("controlsTab");
  Tap("soundTab");
  EXPECT_TRUE(Ui.Has("soundPage"));
  EXPECT_FALSE(Ui.Has("controlsPage"));
  Press(PadControl::DpadDown);
  // Left lowers the master volume if Down has entered the page, and would do nothing to it if the
  // selection had stayed at the tabs.
  Press(PadControl::DpadLeft);
  EXPECT_LT(Saved().Volume, 1.f) << "the tabs lead into it again";
}

TEST_F(SettingsWindowOnAPhone, TheRowOfShakesGoesWithVibrationAndTheSelectionLeavesIt) {
  Tap("controlsTab");
  Tap("shakeVibration/control");
  EXPECT_FALSE(Saved().ShakeVibration);
  EXPECT_EQ(Ui.Read("shakeVibrationValue"), "Off");
  // Written to the save and not by the switch, so the window has to follow the setting itself. The
  // selection stood on the row that now disappears and moves to layout.
  Saved().Vibration = false;
  Step(Animation);
  EXPECT_FALSE(Ui.Has("shakeVibration") || Ui.Has("shakeVibrationValue"));
  EXPECT_TRUE(Ui.Has("layout/outline"));
  Tap("vibration/control");
  EXPECT_TRUE(Saved().Vibration && Ui.Has("shakeVibration"));
}
}  // namespace
