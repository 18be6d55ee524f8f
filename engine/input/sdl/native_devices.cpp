#include "engine/input/sdl/native_devices.hpp"

#include <SDL2/SDL.h>
#include <unicode/uchar.h>

#include "engine/app/window.hpp"
#include "engine/camera/screen.hpp"
#include "engine/core/enum_names.hpp"
#include "engine/core/log.hpp"
#include "engine/core/utf8.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/input/key_labels.hpp"
#include "engine/input/mouse_cursor.hpp"

// A gamepad, or a joystick whose layout the system doesn't know.
struct NativeDevices::Pad {
  SDL_JoystickID Id;
  SDL_GameController* Controller;
  SDL_Joystick* Joystick;
  Ref<InputDevice> Device;
  Vec2 Sticks[2];  // kept here, since x and y are reported one by one

  ~Pad() {
    if (Device) Input::Disconnect(*Device);
    if (Controller)
      SDL_GameControllerClose(Controller);
    else
      SDL_JoystickClose(Joystick);
  }
};

namespace {
constexpr uint32_t Subsystems = SDL_INIT_GAMECONTROLLER | SDL_INIT_JOYSTICK;

std::optional<Key> KeyOf(SDL_Scancode code) {
  if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return Key(int(Key::A) + code - SDL_SCANCODE_A);
  if (code == SDL_SCANCODE_0) return Key::Digit0;
  if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9) return Key(int(Key::Digit1) + code - SDL_SCANCODE_1);
  if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
  if (code == SDL_SCANCODE_KP_0) return Key::Numpad0;
  if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9) return Key(int(Key::Numpad1) + code - SDL_SCANCODE_KP_1);
  static constexpr std::pair<SDL_Scancode, Key> others[] = {
      {SDL_SCANCODE_SPACE, Key::Space},
      {SDL_SCANCODE_RETURN, Key::Enter},
      {SDL_SCANCODE_TAB, Key::Tab},
      {SDL_SCANCODE_ESCAPE, Key::Escape},
      {SDL_SCANCODE_BACKSPACE, Key::Backspace},
      {SDL_SCANCODE_DELETE, Key::Delete},
      {SDL_SCANCODE_INSERT, Key::Insert},
      {SDL_SCANCODE_HOME, Key::Home},
      {SDL_SCANCODE_END, Key::End},
      {SDL_SCANCODE_PAGEUP, Key::PageUp},
      {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
      {SDL_SCANCODE_UP, Key::UpArrow},
      {SDL_SCANCODE_DOWN, Key::DownArrow},
      {SDL_SCANCODE_LEFT, Key::LeftArrow},
      {SDL_SCANCODE_RIGHT, Key::RightArrow},
      {SDL_SCANCODE_GRAVE, Key::Backquote},
      {SDL_SCANCODE_MINUS, Key::Minus},
      {SDL_SCANCODE_EQUALS, Key::Equals},
      {SDL_SCANCODE_LEFTBRACKET, Key::LeftBracket},
      {SDL_SCANCODE_RIGHTBRACKET, Key::RightBracket},
      {SDL_SCANCODE_BACKSLASH, Key::Backslash},
      {SDL_SCANCODE_SEMICOLON, Key::Semicolon},
      {SDL_SCANCODE_APOSTROPHE, Key::Quote},
      {SDL_SCANCODE_COMMA, Key::Comma},
      {SDL_SCANCODE_PERIOD, Key::Period},
      {SDL_SCANCODE_SLASH, Key::Slash},
      {SDL_SCANCODE_LSHIFT, Key::LeftShift},
      {SDL_SCANCODE_RSHIFT, Key::RightShift},
      {SDL_SCANCODE_LCTRL, Key::LeftCtrl},
      {SDL_SCANCODE_RCTRL, Key::RightCtrl},
      {SDL_SCANCODE_LALT, Key::LeftAlt},
      {SDL_SCANCODE_RALT, Key::RightAlt},
      {SDL_SCANCODE_CAPSLOCK, Key::CapsLock},
      {SDL_SCANCODE_KP_ENTER, Key::NumpadEnter},
      {SDL_SCANCODE_KP_PLUS, Key::NumpadPlus},
      {SDL_SCANCODE_KP_MINUS, Key::NumpadMinus},
      {SDL_SCANCODE_KP_MULTIPLY, Key::NumpadMultiply},
      {SDL_SCANCODE_KP_DIVIDE, Key::NumpadDivide},
      {SDL_SCANCODE_KP_PERIOD, Key::NumpadPeriod},
  };
  for (auto& [scancode, key] : others)
    if (scancode == code) return key;
  return std::nullopt;
}

// What is printed on the key, or "" to use its name. Digits keep their names: they are printed on the key even where
// typing them takes Shift. Keys of other scripts than Latin, Greek and Cyrillic keep theirs, since Latin letters are
// printed on them too.
std::string LabelOf(Key key) {
  for (int code = 0; code < SDL_NUM_SCANCODES; ++code) {
    if (KeyOf(SDL_Scancode(code)) != key) continue;
    const SDL_Keycode letter = SDL_GetKeyFromScancode(SDL_Scancode(code));
    std::string label;
    constexpr SDL_Keycode AfterCyrillic = 0x530;
    const bool isPrinted = letter > ' ' && letter < AfterCyrillic && letter != SDLK_DELETE;
    if (isPrinted && !(key >= Key::Digit0 && key <= Key::Digit9)) Utf8::Append(label, char32_t(u_toupper(letter)));
    return label;
  }
  return {};
}

std::optional<PadControl> ButtonOf(uint8_t button) {
  switch (button) {
    case SDL_CONTROLLER_BUTTON_A: return PadControl::ButtonSouth;
    case SDL_CONTROLLER_BUTTON_B: return PadControl::ButtonEast;
    case SDL_CONTROLLER_BUTTON_X: return PadControl::ButtonWest;
    case SDL_CONTROLLER_BUTTON_Y: return PadControl::ButtonNorth;
    case SDL_CONTROLLER_BUTTON_BACK: return PadControl::Select;
    case SDL_CONTROLLER_BUTTON_START: return PadControl::Start;
    case SDL_CONTROLLER_BUTTON_LEFTSTICK: return PadControl::LeftStickPress;
    case SDL_CONTROLLER_BUTTON_RIGHTSTICK: return PadControl::RightStickPress;
    case SDL_CONTROLLER_BUTTON_LEFTSHOULDER: return PadControl::LeftShoulder;
    case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER: return PadControl::RightShoulder;
    case SDL_CONTROLLER_BUTTON_DPAD_UP: return PadControl::DpadUp;
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN: return PadControl::DpadDown;
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT: return PadControl::DpadLeft;
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT: return PadControl::DpadRight;
    default: return std::nullopt;
  }
}

std::optional<MouseControl> ButtonOfMouse(uint8_t button) {
  switch (button) {
    case SDL_BUTTON_LEFT: return MouseControl::LeftButton;
    case SDL_BUTTON_MIDDLE: return MouseControl::MiddleButton;
    case SDL_BUTTON_RIGHT: return MouseControl::RightButton;
    case SDL_BUTTON_X1: return MouseControl::BackButton;
    case SDL_BUTTON_X2: return MouseControl::ForwardButton;
    default: return std::nullopt;
  }
}

DeviceDescription Describe(DeviceKind kind, SDL_Joystick* joystick, SDL_GameControllerType type) {
  const char* name = SDL_JoystickName(joystick);
  DeviceDescription description{.Kind = kind, .Name = name ? name : "", .Product = name ? name : ""};
  // A real device with the same name as the virtual one would be mistaken for it in the log.
  if (description.Name == EnumName(kind)) description.Name += " 1";
  description.IsPlayStation =
      type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
  description.Capabilities = fmt::format(R"({{"vendorId":{},"productId":{}}})", SDL_JoystickGetVendor(joystick),
                                         SDL_JoystickGetProduct(joystick));
  return description;
}

float Share(int16_t axis) { return std::max(-1.f, float(axis) / 32767); }

// Pixels per unit of the window coordinates that SDL reports.
Vec2 PixelsPerPoint(uint32_t window) {
  int width = 0, height = 0;
  if (SDL_Window* found = SDL_GetWindowFromID(window)) SDL_GetWindowSize(found, &width, &height);
  return width > 0 && height > 0 ? Screen::Size() / Vec2{float(width), float(height)} : Vec2{1, 1};
}
Vec2 ScreenPoint(uint32_t window, int x, int y) {
  const Vec2 fromAbove = PixelsPerPoint(window) * Vec2{float(x), float(y)};
  return {fromAbove.X, Screen::Size().Y - fromAbove.Y};
}
}  // namespace

NativeDevices::NativeDevices()
    : _keyboard(&Input::Connect({.Kind = DeviceKind::Keyboard, .Name = "Keyboard"})),
      _mouse(&Input::Connect({.Kind = DeviceKind::Mouse, .Name = "Mouse"})) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // don't report fingers as a mouse, or the mouse as a finger
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // identify face buttons by their places
  if (SDL_InitSubSystem(Subsystems) != 0) Log::Warning("Gamepads can't be used: {}", SDL_GetError());
  for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
    if (SDL_TouchID id = SDL_GetTouchDevice(i); SDL_GetTouchDeviceType(id) == SDL_TOUCH_DEVICE_DIRECT)
      TouchscreenOf(id);
  Window::Received.Add(this, &NativeDevices::Receive);
  Input::TypingChanged.Add(this, &NativeDevices::FollowTyping);
  MouseCursor::Changed.Add(this, &NativeDevices::FollowCursor);
  KeyLabels::OfSystem = &LabelOf;
  FollowTyping();
  FollowCursor();
}

NativeDevices::~NativeDevices() {
  KeyLabels::OfSystem = nullptr;
  _pads.clear();
  for (auto& device : {_keyboard, _mouse})
    if (device) Input::Disconnect(*device);
  for (auto& [id, device] : _touchscreens)
    if (device) Input::Disconnect(*device);
  if (_cursor) SDL_FreeCursor(_cursor);
  SDL_QuitSubSystem(Subsystems);
}

void NativeDevices::Receive(const SDL_Event& event) {
  if (!_keyboard || !_mouse) return;
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      if (auto key = KeyOf(event.key.keysym.scancode); key && !event.key.repeat)
        Input::Queue(*_keyboard, *key, event.type == SDL_KEYDOWN ? 1.f : 0.f);
      break;
    case SDL_KEYMAPCHANGED: KeyLabels::Changed.RaiseGuarded(); break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LetGoOfPointers();
      break;
    case SDL_TEXTINPUT: Type(event.text.text); break;

    case SDL_MOUSEMOTION:
      Input::Queue(*_mouse, MouseControl::Position, ScreenPoint(event.motion.windowID, event.motion.x, event.motion.y));
      Input::Queue(*_mouse, MouseControl::Delta,
                   PixelsPerPoint(event.motion.windowID) * Vec2{float(event.motion.xrel), float(-event.motion.yrel)});
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      _missed &= ~SDL_BUTTON(event.button.button);
      if (auto button = ButtonOfMouse(event.button.button)) {
        Input::Queue(*_mouse, MouseControl::Position,
                     ScreenPoint(event.button.windowID, event.button.x, event.button.y));
        Input::Queue(*_mouse, *button, event.type == SDL_MOUSEBUTTONDOWN ? 1.f : 0.f);
      }
      break;
    case SDL_MOUSEWHEEL:
      Input::Queue(*_mouse, MouseControl::Scroll,
                   Vec2{event.wheel.preciseX, event.wheel.preciseY} * InputFeel::WheelNotch);
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: MoveFinger(event); break;

    case SDL_JOYDEVICEADDED: AddPad(event.jdevice.which); break;  // comes for gamepads as well
    case SDL_JOYDEVICEREMOVED: RemovePad(event.jdevice.which); break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      if (auto* pad = Find(event.cbutton.which, DeviceKind::Gamepad))
        if (auto button = ButtonOf(event.cbutton.button))
          Input::Queue(*pad->Device, *button, event.cbutton.state ? 1.f : 0.f);
      break;
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
      if (auto* pad = Find(event.jbutton.which, DeviceKind::Joystick); pad && event.jbutton.button < 12)
        Input::Queue(*pad->Device, JoystickControl(event.jbutton.button), event.jbutton.state ? 1.f : 0.f);
      break;
    case SDL_CONTROLLERAXISMOTION:
    case SDL_JOYAXISMOTION: MoveAxis(event); break;
    default: break;
  }
}

// Releases mouse buttons and fingers when the window loses the focus, since another window gets their release events.
// SDL releases the keys itself.
void NativeDevices::LetGoOfPointers() {
  _missed = SDL_GetMouseState(nullptr, nullptr);
  for (uint8_t button = SDL_BUTTON_LEFT; button <= SDL_BUTTON_X2; ++button)
    Input::Queue(*_mouse, *ButtonOfMouse(button), 0.f);
  for (auto& touchscreen : _touchscreens)
    if (touchscreen.Device)
      for (const Finger& finger : touchscreen.Device->Fingers())
        Input::QueueFinger(*touchscreen.Device, finger.Id, FingerPhase::Lost, finger.Position);
}

// Reads the buttons in _missed from the system itself, until SDL reports their press or release.
void NativeDevices::HearMissedButtons() {
  if (!_missed || !_mouse || !SDL_GetMouseFocus() || !SDL_GetKeyboardFocus()) return;
  const uint32_t held = SDL_GetGlobalMouseState(nullptr, nullptr);
  for (uint8_t button = SDL_BUTTON_LEFT; button <= SDL_BUTTON_X2; ++button)
    if (_missed & SDL_BUTTON(button)) Input::Queue(*_mouse, *ButtonOfMouse(button), held & SDL_BUTTON(button) ? 1.f : 0.f);
}

void NativeDevices::Type(std::string_view text) {
  for (size_t at = 0; at < text.size();)
    if (char32_t character = Utf8::Next(text, at); character >= ' ' && character != 0x7F)
      Input::QueueCharacter(*_keyboard, character);
}

void NativeDevices::AddPad(int index) {
  const SDL_JoystickID id = SDL_JoystickGetDeviceInstanceID(index);
  if (std::ranges::any_of(_pads, [&](auto& pad) { return pad->Id == id; })) return;
  SDL_GameController* controller = SDL_IsGameController(index) ? SDL_GameControllerOpen(index) : nullptr;
  SDL_Joystick* joystick = controller ? SDL_GameControllerGetJoystick(controller) : SDL_JoystickOpen(index);
  if (!joystick) {
    Log::Warning("A gamepad can't be used: {}", SDL_GetError());
    return;
  }
  auto& device = Input::Connect(Describe(controller ? DeviceKind::Gamepad : DeviceKind::Joystick, joystick,
                                         SDL_GameControllerTypeForIndex(index)));
  _pads.emplace_back(new Pad{id, controller, joystick, &device, {}});
}

void NativeDevices::RemovePad(int id) {
  std::erase_if(_pads, [&](auto& pad) { return pad->Id == id; });
}

NativeDevices::Pad* NativeDevices::Find(int id, DeviceKind kind) {  // gamepads are reported as joysticks too
  for (auto& pad : _pads)
    if (pad->Id == id && pad->Device && pad->Device->Info.Kind == kind) return pad.get();
  return nullptr;
}

void NativeDevices::MoveAxis(const SDL_Event& event) {
  if (event.type == SDL_JOYAXISMOTION) {
    auto* pad = Find(event.jaxis.which, DeviceKind::Joystick);
    if (!pad || event.jaxis.axis > 1) return;
    Vec2& stick = pad->Sticks[0];
    if (event.jaxis.axis == 0)
      stick.X = Share(event.jaxis.value);
    else
      stick.Y = -Share(event.jaxis.value);
    Input::Queue(*pad->Device, JoystickControl::Stick, stick);
    return;
  }
  auto* pad = Find(event.caxis.which, DeviceKind::Gamepad);
  if (!pad) return;
  const float value = Share(event.caxis.value);
  auto& [left, right] = pad->Sticks;
  switch (event.caxis.axis) {
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT: Input::Queue(*pad->Device, PadControl::LeftTrigger, value); return;
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: Input::Queue(*pad->Device, PadControl::RightTrigger, value); return;
    case SDL_CONTROLLER_AXIS_LEFTX:
      left.X = value;
      Input::Queue(*pad->Device, PadControl::LeftStick, left);
      return;
    case SDL_CONTROLLER_AXIS_LEFTY:
      left.Y = -value;
      Input::Queue(*pad->Device, PadControl::LeftStick, left);
      return;
    case SDL_CONTROLLER_AXIS_RIGHTX:
      right.X = value;
      Input::Queue(*pad->Device, PadControl::RightStick, right);
      return;
    case SDL_CONTROLLER_AXIS_RIGHTY:
      right.Y = -value;
      Input::Queue(*pad->Device, PadControl::RightStick, right);
      return;
    default: return;
  }
}

void NativeDevices::MoveFinger(const SDL_Event& event) {
  if (SDL_GetTouchDeviceType(event.tfinger.touchId) != SDL_TOUCH_DEVICE_DIRECT) return;  // a touchpad is a mouse
  const FingerPhase phase = event.type == SDL_FINGERDOWN ? FingerPhase::Down
                            : event.type == SDL_FINGERUP ? FingerPhase::Up
                                                         : FingerPhase::Moved;
  Input::QueueFinger(TouchscreenOf(event.tfinger.touchId), int(event.tfinger.fingerId), phase,
                     Vec2{event.tfinger.x, 1 - event.tfinger.y} * Screen::Size());
}

InputDevice& NativeDevices::TouchscreenOf(int64_t id) {
  for (auto& touchscreen : _touchscreens)
    if (touchscreen.Id == id && touchscreen.Device) return *touchscreen.Device;
  auto& device = Input::Connect({.Kind = DeviceKind::Touchscreen, .Name = "Touchscreen"});
  _touchscreens.push_back({id, &device});
  return device;
}

void NativeDevices::FollowTyping() {
  SDL_SetHint("SDL_ENABLE_SCREEN_KEYBOARD", Input::TypingMode() == Input::Typing::On ? "1" : "0");
  if (Input::TypingMode() == Input::Typing::Off)
    SDL_StopTextInput();
  else
    SDL_StartTextInput();
}

void NativeDevices::FollowCursor() {
  SDL_ShowCursor(MouseCursor::IsVisible() ? SDL_ENABLE : SDL_DISABLE);
  const Ptr<Texture>& image = MouseCursor::Image();
  if (image == _cursorImage) return;
  _cursorImage = image;
  SDL_Cursor* old = std::exchange(_cursor, nullptr);
  if (image && image->Format() == PixelFormat::Rgba8 && image->IsThere()) {
    const size_t row = size_t(image->Width()) * 4;
    std::vector<uint8_t> fromAbove;
    for (size_t y = size_t(image->Height()); y--;)
      fromAbove.insert(fromAbove.end(), &image->Pixels()[y * row], &image->Pixels()[y * row] + row);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(fromAbove.data(), image->Width(), image->Height(), 32,
                                                              int(row), SDL_PIXELFORMAT_RGBA32);
    _cursor = SDL_CreateColorCursor(surface, int(MouseCursor::Hotspot().X), int(MouseCursor::Hotspot().Y));
    SDL_FreeSurface(surface);
  }
  SDL_SetCursor(_cursor ? _cursor : SDL_GetDefaultCursor());
  if (old) SDL_FreeCursor(old);
}
