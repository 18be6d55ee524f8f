// The input of the game: devices, and what came from them since the last frame. Everything takes effect in
// Input::Update, which the frame loop calls first in its input phase: events in their order, each with its actions,
// then AfterUpdate. Tests and controls on the screen queue their events as the system does.
#pragma once
#include <span>
#include <vector>

#include "engine/input/input_device.hpp"

enum class FingerPhase : uint8_t { Down, Moved, Up, Lost };  // lost to the system: no tap

struct InputEvent {
  enum class Kind : uint8_t { Control, Finger, Character, Connected, Disconnected };
  Kind What = Kind::Control;
  Ref<InputDevice> Device;
  ControlId Control;  // and its new Value; motions add up
  Vec2 Value;         // or the place of a finger
  int FingerId = 0;
  FingerPhase Phase = FingerPhase::Down;
  char32_t Character = 0;  // typed, as the keyboard's language means it

  bool IsPress() const;  // a button is down, past the press point: no stick, no movement
};

class Input {
 public:
  static InputDevice& Connect(DeviceDescription description);  // there at once
  static void Disconnect(InputDevice& device);                 // lets go of all its controls in the next update

  static void Queue(InputDevice& device, ControlId control, Vec2 value);
  static void Queue(InputDevice& device, ControlId control, float value) { Queue(device, control, Vec2{value, 0}); }
  static void QueueFinger(InputDevice& device, int finger, FingerPhase phase, Vec2 position);
  static void QueueCharacter(InputDevice& device, char32_t character);

  static void Update();
  static uint64_t UpdateCount() { return _updates; }
  static std::span<const InputEvent> Events() { return _handled; }  // of the last update, in their order

  static const std::vector<InputDevice*>& Devices() { return _devices; }
  static InputDevice* LastUsed(DeviceKind kind);  // the one that was used last; none if none is there

  // Of the machine's devices. Controls on the screen drive actions alone: a thumb that steers leaves windows alone.
  static bool IsPressed(ControlId control);
  static bool PressedThisUpdate(ControlId control);
  static Vec2 Value(ControlId control);  // of the one that was used last

  // Whether someone wants to hear characters. Phones show their keyboard then, unless he does without.
  enum class Typing : uint8_t { Off, On, OnWithoutKeyboard };
  static Typing TypingMode() { return _typing; }
  static void SetTyping(Typing typing);
  static inline Event<> TypingChanged;

  static inline Event<const InputEvent&> RawEvent;        // each one, when the device's state is new
  static inline Event<> AfterUpdate;                      // once, after all of them
  static inline Event<InputDevice&, ControlId> AnyPress;  // of any button, key, mouse button or touch
  static inline Event<> DevicesChanged;                   // one came or went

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
