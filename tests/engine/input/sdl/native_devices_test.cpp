/*
 * Sends SDL events to the native input devices and checks what Input then tells of them. The
 * fixture owns the devices and raises events on Window::Received; Input::Update has to follow
 * before the results are read. The first test builds its events by hand, while the second lets SDL
 * make them through a virtual gamepad.
 */
#include "engine/input/sdl/native_devices.hpp"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/app/window.hpp"
#include "engine/camera/screen.hpp"
#include "engine/input/input_feel.hpp"

namespace {
struct NativeDevicesTest : testing::Test {
  std::unique_ptr<NativeDevices> Devices = std::make_unique<NativeDevices>();
  NativeDevicesTest() { Screen::SetSize({2000, 1000}); }
  ~NativeDevicesTest() override {
    Devices.reset();
    FrameLoop::Step();  // it is freed at the end of this frame, and its devices in the next
    FrameLoop::Step();
  }
  void Handle(SDL_Event event) { Window::Received.Raise(event); }
  // Empties SDL's queue first and updates once after it, so all events that have come by then
  // count in the same update.
  void HandleAll() {
    for (SDL_Event event; SDL_PollEvent(&event);) Handle(event);
    Input::Update();
  }
};

TEST_F(NativeDevicesTest, KeysTextAndMouse) {
  SDL_Event down{.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_W}}};
  Handle(down);
  SDL_Event typed{.text = {.type = SDL_TEXTINPUT, .text = "wé"}};
  Handle(typed);
  // SDL counts y down from the top, Input up from the bottom. On this screen of height 1000 the
  // last event, the button at y 998, gives 1000 - 998 = 2, and a move of 2 downwards is a delta of
  // -2.
  Handle({.motion = {.type = SDL_MOUSEMOTION, .x = 100, .y = 1000, .xrel = 1, .yrel = 2}});
  Handle({.wheel = {.type = SDL_MOUSEWHEEL, .preciseY = -1}});
  Handle({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .x = 100, .y = 998}});
  Input::Update();
  EXPECT_TRUE(Input::PressedThisUpdate(Key::W));
  std::u32string text;
  for (auto& event : Input::Events())
    if (event.What == InputEvent::Kind::Character) text += event.Character;
  EXPECT_EQ(text, U"wé");
  EXPECT_EQ(Input::Value(MouseControl::Position), (Vec2{100, 2}));
  EXPECT_EQ(Input::Value(MouseControl::Delta), (Vec2{1, -2}));
  EXPECT_EQ(Input::Value(MouseControl::Scroll), (Vec2{0, -InputFeel::WheelNotch}));
  EXPECT_TRUE(Input::IsPressed(MouseControl::RightButton));
}

TEST_F(NativeDevicesTest, GamepadsComeAndGo) {
  const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                              SDL_CONTROLLER_BUTTON_MAX, 0);
  if (index < 0) GTEST_SKIP() << SDL_GetError();
  HandleAll();
  auto* pad = Input::LastUsed(DeviceKind::Gamepad);
  ASSERT_TRUE(pad);
  EXPECT_TRUE(pad->Info.Native);
  EXPECT_NE(pad->Info.Capabilities.find("\"vendorId\":"), std::string::npos);

  SDL_Joystick* joystick = SDL_JoystickOpen(index);
  SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_B, 1);
  // SDL's stick is negative upwards, so this reads as 1 up, and exactly 1, although -32768 / 32767
  // would go past it.
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTY, -32768);
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
  SDL_JoystickUpdate();
  HandleAll();
  EXPECT_TRUE(pad->IsPressed(PadControl::ButtonEast));
  EXPECT_EQ(pad->Value(PadControl::LeftStick), (Vec2{0, 1}));
  EXPECT_EQ(pad->Value(PadControl::RightTrigger).X, 1);
  SDL_JoystickClose(joystick);

  SDL_JoystickDetachVirtual(index);
  HandleAll();
  EXPECT_EQ(Input::LastUsed(DeviceKind::Gamepad), nullptr);
}
}  // namespace
