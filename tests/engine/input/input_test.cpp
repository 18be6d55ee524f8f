/*
 * Checks the way from device events to actions. Tests queue values for controls of four connected
 * devices, run Input::Update and compare the texts that handlers on the actions have noted. The
 * actions come from the Bindings text. Later tests cover fingers, controls drawn on the screen
 * that feed a virtual gamepad, and a player who is paired with devices. Nothing that is queued
 * reaches an action before the next update.
 */
#include "engine/input/input.hpp"

#include <gtest/gtest.h>

#include "engine/core/core.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/input/action.hpp"
#include "engine/input/action_bindings.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/input/input_player.hpp"
#include "engine/input/on_screen_control.hpp"
#include "engine/scene/scene.hpp"

namespace {
// Attack and Kick share buttonEast on purpose, and only Attack's binding to it belongs to the
// group "Gamepad". The kinds differ too: without one an action is a button, while PassThrough and
// Value report changes differently.
constexpr const char* Bindings = R"({"name": "Test", "maps": [
  {"name": "Gameplay", "actions": [
    {"name": "Attack", "bindings": [{"path": "<Gamepad>/buttonEast", "groups": ["Gamepad"]}, {"path": "<Keyboard>/l"},
                                    {"path": "<Mouse>/leftButton"}]},
    {"name": "Kick", "bindings": [{"path": "<Gamepad>/buttonEast"}, {"path": "<Keyboard>/c"}]},
    {"name": "Roll", "kind": "PassThrough", "bindings": [{"path": "<Gamepad>/buttonNorth"}, {"path": "<Keyboard>/space"}]},
    {"name": "Move", "kind": "Value", "bindings": [{"path": "<Gamepad>/leftStick"},
      {"up": "<Keyboard>/w", "down": "<Keyboard>/s", "left": "<Keyboard>/a", "right": "<Keyboard>/d"}]},
    {"name": "Pick", "kind": "Value", "onPress": true, "bindings": [{"path": "<Gamepad>/rightStick"}]},
    {"name": "Block", "bindings": [{"path": "<Keyboard>/shift"}]},
    {"name": "Up", "bindings": [{"path": "<Gamepad>/leftStick/up"}, {"path": "<Gamepad>/dpad/up"}]}]},
  {"name": "Global", "actions": [
    {"name": "ShowMouse", "kind": "Value", "bindings": [{"path": "<Mouse>/delta"}]},
    {"name": "Slot", "bindings": [{"path": "<Keyboard>/1"}]}]}]})";

// Devices for the tests, and what the actions reported.
struct InputTest : testing::Test {
  // The handlers are added in its name. As the first member it is destroyed last, after the
  // actions and Told.
  Entity Whole;
  InputDevice& Pad = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "Pad"});
  InputDevice& Keys = Input::Connect({.Kind = DeviceKind::Keyboard, .Name = "Keys"});
  InputDevice& Mouse = Input::Connect({.Kind = DeviceKind::Mouse, .Name = "Mouse"});
  InputDevice& Screen = Input::Connect({.Kind = DeviceKind::Touchscreen, .Name = "Screen"});
  std::unique_ptr<ActionSet> Actions = std::make_unique<ActionSet>(ReadJson<ActionSetData>(Bindings));
  std::vector<std::string> Told;

  InputTest() {
    for (auto& map : Actions->Maps())
      for (auto& action : map->Actions()) {
        // The phase is appended to the action's name, so a press of Attack is noted as "Attack
        // starts", then "Attack", and its end as "Attack ends".
        auto note = [this](const char* phase) {
          return [this, phase](InputAction& a) { Told.push_back(a.Name() + phase); };
        };
        action->Started.Add(&Whole, note(" starts"));
        action->Performed.Add(&Whole, note(""));
        action->Cancelled.Add(&Whole, note(" ends"));
      }
    Actions->Enable();
    Input::Update();
  }
  ~InputTest() override {
    // The actions go first, so disconnecting the devices has nobody left to report to.
    Actions.reset();
    // Walks a copy of the list, since Disconnect is about the devices in the list itself.
    for (auto* device : std::vector(Input::Devices())) Input::Disconnect(*device);
    Input::Update();
  }

  std::vector<std::string> Send(InputDevice& device, ControlId control, Vec2 value) {
    Input::Queue(device, control, value);
    return Update();
  }
  std::vector<std::string> Send(InputDevice& device, ControlId control, float value) {
    return Send(device, control, Vec2{value, 0});
  }
  std::vector<std::string> Update() {
    // Told holds only what this one update reports. What a direct call such as Disable reports is
    // added to the texts of the update before, unless the test clears them.
    Told.clear();
    Input::Update();
    return Told;
  }
  InputAction& Action(std::string_view name) { return *Actions->Find(name); }
  using Texts = std::vector<std::string>;
};

TEST_F(InputTest, ControlsAreFoundByTheirPaths) {
  struct Case {
    const char* Path;
    std::optional<ControlId> Control;
  } cases[] = {{"<Gamepad>/leftStick", PadControl::LeftStick},
               {"<gamepad>/dpad/up", PadControl::DpadUp},
               {"<Touchscreen>/Press", TouchControl::Press},
               {"<Keyboard>/1", Key::Digit1},
               {"<Keyboard>/F10", Key::F10},
               {"<Keyboard>/leftStick", std::nullopt},
               {"leftStick", std::nullopt},
               {"<Wheel>/x", std::nullopt}};
  // The device's name may be in any case. The last three paths fail for a control that a keyboard
  // hasn't, a missing device and an unknown one. What parses must also survive being printed and
  // parsed again.
  for (auto& [path, control] : cases) {
    EXPECT_EQ(ControlId::Parse(path), control) << path;
    if (control) EXPECT_EQ(ControlId::Parse(control->ToString()), control);
  }
}

TEST_F(InputTest, TheContentCheckFindsControlsThatNobodyHas) {
  auto bindings = Make<ActionBindings>();
  // leftStickPress is a real control and raises no problem; leftBoot isn't, and the binding of
  // keys lacks its right. The check collects both problems, while making an ActionSet from the
  // same data throws.
  bindings->Data = ReadJson<ActionSetData>(R"({"maps": [{"name": "Map", "actions": [{"name": "Run", "bindings": [
    {"path": "<Gamepad>/leftStickPress"}, {"path": "<Gamepad>/leftBoot"},
    {"up": "<Keyboard>/w", "down": "<Keyboard>/s", "left": "<Keyboard>/a"}]}]}]})");
  Checker check;
  bindings->Validate(check);
  ASSERT_EQ(check.Problems.size(), 2u);
  EXPECT_NE(check.Problems[0].find("binds Map/Run to \"<Gamepad>/leftBoot\""), std::string::npos);
  EXPECT_THROW(ActionSet set(bindings->Data), std::runtime_error);
}

TEST_F(InputTest, ButtonsPressOnceHoweverManyControlsAreHeld) {
  EXPECT_EQ(Send(Keys, Key::L, 1), (Texts{"Attack starts", "Attack"}));
  EXPECT_EQ(Action("Attack").Driver(), &Keys);
  EXPECT_TRUE(Action("Attack").PressedThisUpdate());
  EXPECT_EQ(Send(Mouse, MouseControl::LeftButton, 1), Texts{});
  EXPECT_FALSE(Action("Attack").PressedThisUpdate());
  // The mouse button still holds Attack, so it ends only with the last control let go.
  EXPECT_EQ(Send(Keys, Key::L, 0), Texts{});
  EXPECT_EQ(Send(Mouse, MouseControl::LeftButton, 0), Texts{"Attack ends"});
  EXPECT_EQ(Action("Attack").Driver(), &Mouse);

  Input::Queue(Pad, PadControl::ButtonEast, 1);  // one control drives both, and a tap within one frame isn't lost
  EXPECT_EQ(Send(Pad, PadControl::ButtonEast, 0),
            (Texts{"Attack starts", "Attack", "Kick starts", "Kick", "Attack ends", "Kick ends"}));
  // The press is remembered for this update although the button is up again at its end.
  EXPECT_TRUE(Action("Kick").PressedThisUpdate());
  EXPECT_FALSE(Action("Kick").IsPressed());
}

TEST_F(InputTest, PassThroughTellsEveryChange) {
  // No start and no end are told, only the change itself. Sending the same value again is no
  // change.
  EXPECT_EQ(Send(Pad, PadControl::ButtonNorth, 1), Texts{"Roll"});
  EXPECT_TRUE(Action("Roll").IsPressed());
  EXPECT_EQ(Send(Pad, PadControl::ButtonNorth, 1), Texts{});
  EXPECT_EQ(Send(Pad, PadControl::ButtonNorth, 0), Texts{"Roll"});
  EXPECT_FALSE(Action("Roll").IsPressed());
}

TEST_F(InputTest, ValuesFollowTheControlThatIsPushedTheMost) {
  EXPECT_EQ(Send(Pad, PadControl::LeftStick, Vec2{0.1f, 0}), Texts{}) << "within the dead zone";
  EXPECT_EQ(Send(Pad, PadControl::LeftStick, Vec2{0, 0.5f}), (Texts{"Move starts", "Move"}));
  // The key counts as a full push of 1, more than the stick's 0.5, so the keyboard takes over.
  EXPECT_EQ(Send(Keys, Key::A, 1), Texts{"Move"});
  EXPECT_EQ(Action("Move").Value2(), (Vec2{-1, 0}));
  EXPECT_EQ(Action("Move").Driver(), &Keys);
  Send(Keys, Key::W, 1);
  // Left and up together would be the square root of 2 long, about 1.41, and are brought back to
  // 1.
  EXPECT_NEAR(Action("Move").Value(), 1, 1e-6) << "diagonal keys are no faster";
  Input::Queue(Keys, Key::W, 0);
  Send(Keys, Key::A, 0);
  // Both keys were let go within one update; the stick is still held at 0.5 and drives again.
  EXPECT_EQ(Action("Move").Driver(), &Pad);
  // Up is a button on the same stick: 0.5 wasn't enough to press it, the full push is.
  EXPECT_EQ(Send(Pad, PadControl::LeftStick, Vec2{0, 1}), (Texts{"Move", "Up starts", "Up"}));
  EXPECT_EQ(Action("Move").Value2(), (Vec2{0, 1}));
  EXPECT_EQ(Send(Pad, PadControl::LeftStick, Vec2{}), (Texts{"Move ends", "Up ends"}));

  // With onPress a value reports like a button: 0.4 is too little, 0.9 starts it, and nothing more
  // comes until the stick has been let go.
  EXPECT_EQ(Send(Pad, PadControl::RightStick, Vec2{0.4f, 0}), Texts{});
  EXPECT_EQ(Send(Pad, PadControl::RightStick, Vec2{0.9f, 0}), (Texts{"Pick starts", "Pick"}));
  EXPECT_EQ(Send(Pad, PadControl::RightStick, Vec2{1, 0}), Texts{}) << "one choice a push";
  EXPECT_EQ(Send(Pad, PadControl::RightStick, Vec2{}), Texts{"Pick ends"});
}

TEST_F(InputTest, MotionsAddUpAndEndWithTheUpdate) {
  Input::Queue(Mouse, MouseControl::Delta, Vec2{3, 0});
  // Two motions in one update are performed one by one, but the device's value is their sum, (3,
  // 0) + (1, 1).
  EXPECT_EQ(Send(Mouse, MouseControl::Delta, Vec2{1, 1}), (Texts{"ShowMouse starts", "ShowMouse", "ShowMouse"}));
  EXPECT_EQ(Mouse.Value(MouseControl::Delta), (Vec2{4, 1}));
  // No event is needed for the end: a motion falls back to zero with the next update.
  EXPECT_EQ(Update(), Texts{"ShowMouse ends"});
}

TEST_F(InputTest, SwitchingAMapOffCancelsWhatIsHeld) {
  Send(Keys, Key::L, 1);
  Send(Keys, Key::W, 1);
  Send(Keys, Key::Digit1, 1);
  Told.clear();
  auto& gameplay = (*Actions)["Gameplay"];
  gameplay.Disable();
  // Disable reports at once, without an update.
  EXPECT_EQ(Told, (Texts{"Attack ends", "Move ends"}));
  EXPECT_FALSE(gameplay.AnyEnabled());
  EXPECT_EQ(Action("Move").Value2(), Vec2());
  EXPECT_TRUE(Action("Slot").IsPressed()) << "the other map goes on";
  EXPECT_EQ(Send(Keys, Key::C, 1), Texts{});

  gameplay.Enable();
  // L is held as well, but Attack stays silent until the key has been released and pressed again.
  EXPECT_EQ(Update(), (Texts{"Move starts", "Move"})) << "values take what is held, buttons wait for a new press";
  EXPECT_EQ(Send(Keys, Key::L, 0), Texts{});
  EXPECT_EQ(Send(Keys, Key::L, 1), (Texts{"Attack starts", "Attack"}));
}

TEST_F(InputTest, AHandlerMaySwitchTheMapOffOrDeleteTheSet) {
  // Added after the fixture's handler, so "Attack starts" is noted before the map goes off.
  // Neither Attack's performing nor the Kick on the same button follows.
  Action("Attack").Started.Add(&Whole, [&](InputAction&) { (*Actions)["Gameplay"].Disable(); });
  EXPECT_EQ(Send(Pad, PadControl::ButtonEast, 1), Texts{"Attack starts"}) << "and the kick is off already";
  // Deletes the set while one of its own handlers is being called. From here on Actions is null,
  // so Action must not be used any more.
  Action("Slot").Performed.Add(&Whole, [&](InputAction&) { Actions.reset(); });
  EXPECT_EQ(Send(Keys, Key::Digit1, 1), (Texts{"Slot starts", "Slot"}));
  EXPECT_EQ(Send(Keys, Key::Digit1, 0), Texts{});
}

TEST_F(InputTest, MaskAndDevicesNarrowWhatIsHeard) {
  // Kick's binding to the same button has no group, so the mask silences it.
  Actions->SetBindingMask("Gamepad");
  EXPECT_EQ(Send(Keys, Key::L, 1), Texts{});
  EXPECT_EQ(Send(Pad, PadControl::ButtonEast, 1), (Texts{"Attack starts", "Attack"}));
  Actions->SetBindingMask({});
  // Both buttons are let go before the devices are narrowed, so that the presses below are new
  // ones.
  Send(Pad, PadControl::ButtonEast, 0);
  Send(Keys, Key::L, 0);
  Actions->SetDevices(std::vector<Ref<InputDevice>>{&Keys});
  EXPECT_EQ(Send(Pad, PadControl::ButtonEast, 1), Texts{});
  EXPECT_EQ(Send(Keys, Key::C, 1), (Texts{"Kick starts", "Kick"}));
}

TEST_F(InputTest, ADeviceThatGoesLetsGo) {
  // The binding says only "shift", which the right one satisfies.
  Send(Keys, Key::RightShift, 1);
  EXPECT_TRUE(Action("Block").IsPressed());
  Input::Disconnect(Keys);
  // The key was never released; the end comes with the first update after the device has gone.
  EXPECT_EQ(Update(), Texts{"Block ends"});
  EXPECT_EQ(Action("Block").Driver(), nullptr);
  EXPECT_EQ(Input::LastUsed(DeviceKind::Keyboard), nullptr);
  EXPECT_FALSE(Input::IsPressed(Key::RightShift));
}

TEST_F(InputTest, FingersAreFollowedOneByOne) {
  int presses = 0;
  Input::AnyPress.Add(&Whole, [&](InputDevice&, ControlId) { ++presses; });
  // 7 and 9 are the fingers' ids. They tell the touches apart, and the list keeps the order in
  // which they came down.
  Input::QueueFinger(Screen, 7, FingerPhase::Down, {10, 10});
  Input::QueueFinger(Screen, 9, FingerPhase::Down, {50, 50});
  Input::QueueFinger(Screen, 7, FingerPhase::Moved, {12, 10});
  Input::Update();
  EXPECT_EQ(presses, 2);
  ASSERT_EQ(Screen.Fingers().size(), 2u);
  EXPECT_EQ(Screen.Fingers()[0].Position, (Vec2{12, 10}));
  // Start stays where the finger came down while Position follows it, which makes the delta 12 -
  // 10 = 2.
  EXPECT_EQ(Screen.Fingers()[0].Start, (Vec2{10, 10}));
  EXPECT_EQ(Screen.Value(TouchControl::Delta), (Vec2{2, 0}));
  EXPECT_EQ(Input::Events().size(), 3u);
  Input::QueueFinger(Screen, 7, FingerPhase::Up, {12, 10});
  Input::Update();
  EXPECT_TRUE(Screen.IsPressed(TouchControl::Press)) << "the other is still there";
  // A finger that is lost counts as lifted, and with it the last one has gone.
  Input::QueueFinger(Screen, 9, FingerPhase::Lost, {});
  Input::Update();
  EXPECT_FALSE(Screen.IsPressed(TouchControl::Press));
}

TEST_F(InputTest, ControlsOnTheScreenFeedAVirtualGamepad) {
  // Created inactive, so that both paths are set before the controls come on and look for their
  // device.
  auto& object = Scenes::Active().Create("Controls", nullptr, false);
  auto& stick = object.Add<OnScreenControl>();
  auto& button = object.Add<OnScreenControl>();
  stick.Path = "<Gamepad>/leftStick";
  button.Path = "<Gamepad>/buttonEast";
  EXPECT_EQ(Input::Devices().size(), 4u);
  object.SetActive(true);
  Update();
  // One more than the fixture's four: both controls share a single virtual gamepad.
  ASSERT_EQ(Input::Devices().size(), 5u);
  auto& gamepad = *Input::Devices().back();
  EXPECT_EQ(gamepad.Info.Name, "Gamepad");
  EXPECT_FALSE(gamepad.Info.Native);

  stick.Send(Vec2());
  stick.Send(Vec2{0, 1});  // replaces the idle value that was sent before it
  button.Send(1);
  Update();
  EXPECT_EQ(Action("Move").Value2(), (Vec2{0, 1}));
  EXPECT_TRUE(Action("Attack").IsPressed());

  // Turns null when the device goes. The plain reference mustn't be read after that.
  Ref<InputDevice> device = &gamepad;
  button.SetEnabled(false);
  Update();
  // Switching one control off releases only its own button; the stick keeps its push.
  EXPECT_FALSE(Action("Attack").IsPressed());
  EXPECT_TRUE(Action("Move").IsPressed());
  object.SetActive(false);
  object.SetActive(true);  // connects a new gamepad in place of the old one
  Update();
  EXPECT_FALSE(device);
  // The push was kept by the old gamepad, and the new one starts at rest.
  EXPECT_EQ(Action("Move").Value2(), Vec2());
  stick.Send(Vec2{1, 0});
  Update();
  EXPECT_EQ(Action("Move").Value2(), (Vec2{1, 0}));
  object.DestroyNow();
  Update();
  EXPECT_EQ(Input::Devices().size(), 4u);
  EXPECT_EQ(Action("Move").Value2(), Vec2());
}

TEST_F(InputTest, APlayerOwnsTheGamepadThatHePressedLast) {
  auto& object = Scenes::Active().Create("Player");
  auto& player = object.Add<InputPlayer>();
  int changes = 0;
  InputPlayer::PairingChanged.Add(&Whole, [&] { ++changes; });
  auto& second = Input::Connect({.Kind = DeviceKind::Gamepad, .Name = "Second", .IsPlayStation = true});
  Send(Keys, Key::A, 1);
  Send(Pad, PadControl::ButtonEast, 1);
  Send(Pad, PadControl::ButtonNorth, 1);
  EXPECT_EQ(player.Devices(), (std::vector<Ref<InputDevice>>{&Keys, &Pad}));
  // One change for the keyboard and one for the pad. The second press on the same pad pairs
  // nothing new.
  EXPECT_EQ(changes, 2);
  Send(second, PadControl::LeftStick, Vec2{1, 0});
  EXPECT_EQ(player.Devices().back(), &Pad) << "a stick that moves is no press";
  Send(second, PadControl::Start, 1);
  // The newly pressed gamepad replaces the old one, and the keyboard stays.
  EXPECT_EQ(player.Devices(), (std::vector<Ref<InputDevice>>{&Keys, &second}));
  Input::Disconnect(second);
  Update();
  // The player doesn't fall back to the first pad, though it is still connected; that would take a
  // press.
  EXPECT_EQ(player.Devices(), std::vector<Ref<InputDevice>>{&Keys});
  // The handler above refers to the local changes, which ends with this body, while the fixture
  // disconnects its devices afterwards. The player has to be gone by then.
  object.DestroyNow();
}
}  // namespace
