// The input of the game: devices, and what came from them since the last frame. Queued events take effect in
// Input::Update, which the frame loop calls in its input phase: it handles the events in order, each with the actions
// that it drives, and then raises AfterUpdate. Tests and on-screen controls queue events in the same way as the devices
// of the machine.
#pragma once
#include <span>
#include <vector>

#include "engine/input/input_device.hpp"

enum class FingerPhase : uint8_t { Down, Moved, Up, Lost };  // Lost: the touch ended without a lift, so it is no tap

struct InputEvent {
  enum class Kind : uint8_t { Control, Finger, Character, Connected, Disconnected };
  Kind What = Kind::Control;
  Ref<InputDevice> Device;
  ControlId Control;  // the control that changed: Value is its new value, or for a motion is added to it
  Vec2 Value;         // of the control, or the position of a finger
  int FingerId = 0;
  FingerPhase Phase = FingerPhase::Down;
  char32_t Character = 0;  // a typed character, according to the keyboard's layout

  bool IsPress() const;  // a button's value is past the press point, or a finger touched the screen
};

class Input {
 public:
  static InputDevice& Connect(DeviceDescription description);  // it is in Devices() at once
  static void Disconnect(InputDevice& device);                 // in the next update, after letting go of its controls

  static void Queue(InputDevice& device, ControlId control, Vec2 value);
  static void Queue(InputDevice& device, ControlId control, float value) { Queue(device, control, Vec2{value, 0}); }
  static void QueueFinger(InputDevice& device, int finger, FingerPhase phase, Vec2 position);
  static void QueueCharacter(InputDevice& device, char32_t character);

  static void Update();
  static uint64_t UpdateCount() { return _updates; }
  static std::span<const InputEvent> Events() { return _handled; }  // of the last update, in their order

  static const std::vector<InputDevice*>& Devices() { return _devices; }
  static InputDevice* LastUsed(DeviceKind kind);  // null if no device of this kind is connected

  // These read only the machine's own devices, not on-screen controls, so that a thumb that steers the hero doesn't
  // operate windows.
  static bool IsPressed(ControlId control);
  static bool PressedThisUpdate(ControlId control);
  static Vec2 Value(ControlId control);  // from the device of that kind that was used last

  // Whether something wants typed characters. With On, phones show their keyboard.
  enum class Typing : uint8_t { Off, On, OnWithoutKeyboard };
  static Typing TypingMode() { return _typing; }
  static void SetTyping(Typing typing);
  static inline Event<> TypingChanged;

  static inline Event<const InputEvent&> RawEvent;        // each event, after the device's state has been updated
  static inline Event<> AfterUpdate;                      // once, after all events of the update
  static inline Event<InputDevice&, ControlId> AnyPress;  // of any button, key, mouse button or touch
  static inline Event<> DevicesChanged;                   // one was connected or disconnected

 private:
  static void Handle(const InputEvent& event);
  static void Remove(InputDevice& device);
  static void MoveFinger(InputDevice& device, const InputEvent& event);
  static void Set(InputDevice& device, ControlId control, Vec2 value);
  static bool Store(InputDevice& device, ControlId control, Vec2 value);
  static inline std::vector<InputDevice*> _devices;
  static inline std::vector<InputEvent> _queue, _handled;
  static inline uint64_t _updates = 0, _uses = 0;
  static inline Typing _typing = Typing::Off;
};
