/*
 * Turns SDL events into values queued on the devices of Input. Start connects a keyboard, a mouse
 * and the touchscreens known by then; gamepads and joysticks come and go with events, and a
 * touchscreen can also appear with its first touch. The lists and references below are shared by
 * these functions: Handle finds the event's device there, translates the button, axis or place,
 * and queues the result. Before Start and after Stop it ignores events, as keyboard and mouse are
 * empty then. Queued positions and sticks count upwards, while SDL counts them downwards.
 */
#include "engine/input/system_input.hpp"

#include <SDL.h>

#include "engine/core/enum_names.hpp"
#include "engine/core/log.hpp"
#include "engine/core/utf8.hpp"
#include "engine/input/input.hpp"
#include "engine/input/input_feel.hpp"

namespace {
struct Pad {  // a gamepad, or a joystick that the system knows no layout of
  SDL_JoystickID Id;
  // Null for a plain joystick. If set, it owns Joystick, which must not be closed separately then.
  SDL_GameController* Controller;
  SDL_Joystick* Joystick;
  Ref<InputDevice> Device;
  // The last value of each axis, so that an event for one axis can queue the whole stick. A plain
  // joystick uses the first only.
  Vec2 Sticks[2];  // the axes come one by one
};
struct Touches {
  SDL_TouchID Id;
  Ref<InputDevice> Device;
};
std::vector<Pad> pads;
std::vector<Touches> touchscreens;
Ref<InputDevice> keyboard, mouse;

// Start and Stop must name the same ones, because SDL counts the starts and stops of each
// subsystem.
constexpr uint32_t Subsystems = SDL_INIT_GAMECONTROLLER | SDL_INIT_JOYSTICK;

// Scancodes name places on the keyboard, not the letters of the user's layout. The ranges need Key
// to list its letters, digits and function keys in the same order as SDL: SDL_SCANCODE_C is two
// after A, and so gives Key::A + 2.
std::optional<Key> KeyOf(SDL_Scancode code) {
  if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return Key(int(Key::A) + code - SDL_SCANCODE_A);
  // SDL puts 0 behind 9, both here and on the numpad, so the ranges from 1 to 9 don't include it.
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
  // Handle drops keys that have no counterpart, such as F13.
  return std::nullopt;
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

// SDL may know no name, which becomes an empty string. Only Name gets the suffix below; Product
// keeps what the device reported.
DeviceDescription Describe(DeviceKind kind, SDL_Joystick* joystick, SDL_GameControllerType type) {
  const char* name = SDL_JoystickName(joystick);
  DeviceDescription description{.Kind = kind, .Name = name ? name : "", .Product = name ? name : ""};
  // A real device that calls itself like the virtual one would be taken for it.
  if (description.Name == EnumName(kind)) description.Name += " 1";
  description.IsPlayStation =
      type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
  // Doubled braces are how fmt writes a single one: vendor 1 and product 2 give
  // {"vendorId":1,"productId":2}.
  description.Capabilities = fmt::format(R"({{"vendorId":{},"productId":{}}})", SDL_JoystickGetVendor(joystick),
                                         SDL_JoystickGetProduct(joystick));
  return description;
}

// The index is only a position in SDL's current list of devices, so the pad is remembered by its
// instance id, which later events carry.
void AddPad(int index) {
  const SDL_JoystickID id = SDL_JoystickGetDeviceInstanceID(index);
  // A device that is announced twice must not be opened and connected twice.
  if (std::ranges::any_of(pads, [&](auto& pad) { return pad.Id == id; })) return;
  // If a known layout can't be opened as a controller, the device is still tried as a plain
  // joystick.
  SDL_GameController* controller = SDL_IsGameController(index) ? SDL_GameControllerOpen(index) : nullptr;
  SDL_Joystick* joystick = controller ? SDL_GameControllerGetJoystick(controller) : SDL_JoystickOpen(index);
  if (!joystick) return Log::Warning("A gamepad can't be used: {}", SDL_GetError());
  auto& device = Input::Connect(Describe(controller ? DeviceKind::Gamepad : DeviceKind::Joystick, joystick,
                                         SDL_GameControllerTypeForIndex(index)));
  pads.push_back({id, controller, joystick, &device, {}});
}

void Close(Pad& pad) {
  if (pad.Device) Input::Disconnect(*pad.Device);
  // Closing a controller also closes the joystick that it opened, so just one of the two is
  // called.
  pad.Controller ? SDL_GameControllerClose(pad.Controller) : SDL_JoystickClose(pad.Joystick);
}

// The kind decides which family of events counts. Without it, a gamepad's press would be queued
// twice, once from its controller event and once from its joystick event.
Pad* PadOf(SDL_JoystickID id, DeviceKind kind) {  // controllers are reported as joysticks too
  for (Pad& pad : pads)
    if (pad.Id == id && pad.Device && pad.Device->Info.Kind == kind) return &pad;
  return nullptr;
}

// Triggers are queued at once. A stick's axis is stored first and then queued with the other one:
// X at 0.5, followed by an event of 0.25 for Y, queues (0.5, -0.25).
void MoveAxis(Pad& pad, uint8_t axis, float value) {
  switch (axis) {
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return Input::Queue(*pad.Device, PadControl::LeftTrigger, value);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return Input::Queue(*pad.Device, PadControl::RightTrigger, value);
    case SDL_CONTROLLER_AXIS_LEFTX: pad.Sticks[0].X = value; break;
    case SDL_CONTROLLER_AXIS_LEFTY: pad.Sticks[0].Y = -value; break;
    case SDL_CONTROLLER_AXIS_RIGHTX: pad.Sticks[1].X = value; break;
    case SDL_CONTROLLER_AXIS_RIGHTY: pad.Sticks[1].Y = -value; break;
    default: return;
  }
  const bool left = axis == SDL_CONTROLLER_AXIS_LEFTX || axis == SDL_CONTROLLER_AXIS_LEFTY;
  Input::Queue(*pad.Device, left ? PadControl::LeftStick : PadControl::RightStick, pad.Sticks[left ? 0 : 1]);
}

// The negative side reaches one step further than the positive: -32768 / 32767 is slightly below
// -1 and is clamped, while 32767 gives exactly 1.
float Axis(int16_t value) { return std::max(-1.f, float(value) / 32767); }

// Connects a device on the first call for an id, so a screen that SDL reports only when touched
// works too. An entry whose Device is gone is passed over, and a new one is added.
InputDevice& TouchscreenOf(SDL_TouchID id) {
  for (auto& one : touchscreens)
    if (one.Id == id && one.Device) return *one.Device;
  auto& device = Input::Connect({.Kind = DeviceKind::Touchscreen, .Name = "Touchscreen"});
  touchscreens.push_back({id, &device});
  return device;
}

// Utf8::Next moves `at` past the character it reads, which ends the loop. Control characters and
// Delete are no text and are dropped; those keys still arrive as key events.
void Type(std::string_view text) {
  for (size_t at = 0; at < text.size();)
    if (char32_t character = Utf8::Next(text, at); character >= ' ' && character != 0x7F)
      Input::QueueCharacter(*keyboard, character);
}
}  // namespace

void SystemInput::Start() {
  // Hints come before the subsystems start, so that they already hold when the first devices are
  // opened.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse, and the mouse no finger
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // face buttons by their places
  // Not fatal: keyboard, mouse and touch are connected all the same.
  if (SDL_InitSubSystem(Subsystems) != 0) Log::Warning("Gamepads can't be used: {}", SDL_GetError());
  keyboard = &Input::Connect({.Kind = DeviceKind::Keyboard, .Name = "Keyboard"});
  mouse = &Input::Connect({.Kind = DeviceKind::Mouse, .Name = "Mouse"});
  // Only direct devices are screens; on a touchpad, a finger's place is not a place in the window.
  for (int i = 0; i < SDL_GetNumTouchDevices(); ++i)
    if (SDL_TouchID id = SDL_GetTouchDevice(i); SDL_GetTouchDeviceType(id) == SDL_TOUCH_DEVICE_DIRECT)
      TouchscreenOf(id);
}

void SystemInput::Stop() {
  // Pads are closed while their subsystems still run.
  for (Pad& pad : pads) Close(pad);
  for (auto& device : {keyboard, mouse})
    if (device) Input::Disconnect(*device);
  for (auto& touchscreen : touchscreens)
    if (touchscreen.Device) Input::Disconnect(*touchscreen.Device);
  pads.clear(), touchscreens.clear();
  // Makes Handle ignore events until the next Start.
  keyboard = mouse = nullptr;
  SDL_QuitSubSystem(Subsystems);
}

void SystemInput::Handle(const SDL_Event& event, Vec2 pixels, Vec2 points) {
  if (!keyboard || !mouse) return;  // not started
  // From points, counted down from the top, to pixels, counted up from the bottom. With 800x600
  // points and 1600x1200 pixels, (100, 50) becomes (100, 550) and then (200, 1100).
  auto place = [&](float x, float y) { return Vec2{x, points.Y - y} * (pixels / points); };
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // While a key is held, the system repeats its press; only the first one counts.
      if (auto key = KeyOf(event.key.keysym.scancode); key && !event.key.repeat)
        Input::Queue(*keyboard, *key, event.type == SDL_KEYDOWN ? 1.f : 0.f);
      break;
    case SDL_TEXTINPUT: Type(event.text.text); break;

    case SDL_MOUSEMOTION:
      Input::Queue(*mouse, MouseControl::Position, place(float(event.motion.x), float(event.motion.y)));
      // A movement has no origin, so its Y only changes sign and is not taken from the height.
      Input::Queue(*mouse, MouseControl::Delta,
                   Vec2{float(event.motion.xrel), -float(event.motion.yrel)} * (pixels / points));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (auto button = ButtonOfMouse(event.button.button)) {
        // The position goes first, so that the press is preceded by the place where it happened.
        Input::Queue(*mouse, MouseControl::Position, place(float(event.button.x), float(event.button.y)));
        Input::Queue(*mouse, *button, event.type == SDL_MOUSEBUTTONDOWN ? 1.f : 0.f);
      }
      break;
    case SDL_MOUSEWHEEL:
      Input::Queue(*mouse, MouseControl::Scroll,
                   Vec2{event.wheel.preciseX, event.wheel.preciseY} * InputFeel::WheelNotch);
      break;

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      // SDL gives fingers as fractions of the window, not in points, hence the direct scaling by
      // pixels: (0.5, 0.25) in 1600x1200 becomes (800, 900).
      if (SDL_GetTouchDeviceType(event.tfinger.touchId) == SDL_TOUCH_DEVICE_DIRECT)  // no touchpad
        Input::QueueFinger(TouchscreenOf(event.tfinger.touchId), int(event.tfinger.fingerId),
                           event.type == SDL_FINGERDOWN ? FingerPhase::Down
                           : event.type == SDL_FINGERUP ? FingerPhase::Up
                                                        : FingerPhase::Moved,
                           Vec2{event.tfinger.x, 1 - event.tfinger.y} * pixels);
      break;

    // Here `which` is an index into the list of devices; in the other joystick and controller
    // events it is the instance id.
    case SDL_JOYDEVICEADDED: AddPad(event.jdevice.which); break;  // comes for gamepads as well
    case SDL_JOYDEVICEREMOVED:
      // The comma expression closes a pad only if its id matches, just before it is erased.
      std::erase_if(pads, [&](Pad& pad) { return pad.Id == event.jdevice.which && (Close(pad), true); });
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      if (auto* pad = PadOf(event.cbutton.which, DeviceKind::Gamepad))
        if (auto button = ButtonOf(event.cbutton.button))
          Input::Queue(*pad->Device, *button, event.cbutton.state ? 1.f : 0.f);
      break;
    case SDL_CONTROLLERAXISMOTION:
      if (auto* pad = PadOf(event.caxis.which, DeviceKind::Gamepad))
        MoveAxis(*pad, event.caxis.axis, Axis(event.caxis.value));
      break;
    case SDL_JOYBUTTONDOWN:
    case SDL_JOYBUTTONUP:
      // The button's number is used directly as the control's value, so the limit keeps it to 0 to
      // 11.
      if (auto* pad = PadOf(event.jbutton.which, DeviceKind::Joystick); pad && event.jbutton.button < 12)
        Input::Queue(*pad->Device, JoystickControl(event.jbutton.button), event.jbutton.state ? 1.f : 0.f);
      break;
    case SDL_JOYAXISMOTION:
      // Axis 0 is X and axis 1 is Y, which is negated as on gamepads. Further axes are dropped.
      if (auto* pad = PadOf(event.jaxis.which, DeviceKind::Joystick); pad && event.jaxis.axis < 2) {
        (event.jaxis.axis ? pad->Sticks[0].Y : pad->Sticks[0].X) =
            event.jaxis.axis ? -Axis(event.jaxis.value) : Axis(event.jaxis.value);
        Input::Queue(*pad->Device, JoystickControl::Stick, pad->Sticks[0]);
      }
      break;
    default: break;
  }
}

// While it is off, SDL sends no SDL_TEXTINPUT, so no characters are queued; key events go on.
void SystemInput::SetTyping(bool on) { on ? SDL_StartTextInput() : SDL_StopTextInput(); }
