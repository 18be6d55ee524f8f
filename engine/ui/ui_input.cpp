// Passes input from the devices to the interface: pointers to the objects under them, keys to the current text field,
// or to the control with the focus.
#include "engine/core/application.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/utf8.hpp"
#include "engine/input/input.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/ui/stick_scrolling.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"

namespace {
// Repeats an action while a key is held: it acts at once, then after a delay, then at regular intervals.
class Repeater {
 public:
  template <class F> void Update(int what, F act) {  // -1: nothing is held
    const double now = Time::Now(Clock::Unscaled);
    if (what != std::exchange(_what, what))
      _next = now + InputFeel::RepeatDelay;
    else if (now >= _next - 1e-9)
      _next = now + InputFeel::RepeatEvery;
    else
      return;
    if (what >= 0) act();
  }

 private:
  int _what = -1;
  double _next = 0;
};

// The state of the mouse and the fingers, as last reported. It is updated even while there is no UiEvents.
class Pointers {
 public:
  void Update() {
    for (auto& event : Input::Events()) {
      if (event.What == InputEvent::Kind::Finger) FollowFinger(event);
      if (event.What == InputEvent::Kind::Control && event.Control.Kind == DeviceKind::Mouse) FollowMouse(event);
    }
    for (size_t i = _states.size(); i--;)
      if (!_devices[i]) Lose(i);
    HandOn();  // what lies under a pointer may have changed
    for (auto& pointer : _states) pointer.Scroll = {};
  }

 private:
  // Passes on each press and release separately, since both may come in one frame.
  void FollowFinger(const InputEvent& event) {
    const bool isKnown = std::ranges::find(_states, event.FingerId, &PointerState::Id) != _states.end();
    if (!isKnown && event.Phase != FingerPhase::Down) return;  // a finger that was lost, but is still on the glass
    const size_t finger = IndexOf(event.FingerId, event.Device);
    _states[finger].Position = event.Value;
    _states[finger].Down[0] = true;
    if (event.Phase == FingerPhase::Moved) return;
    HandOn();
    if (event.Phase == FingerPhase::Down) return;
    if (event.Phase == FingerPhase::Lost)
      Lose(finger);
    else
      Remove(finger);
  }

  void FollowMouse(const InputEvent& event) {
    PointerState& mouse = _states[IndexOf(UiEvents::Mouse, event.Device)];
    if (event.Control == MouseControl::Position) mouse.Position = event.Value;
    if (event.Control == MouseControl::Scroll) mouse.Scroll += event.Value;
    constexpr MouseControl buttons[]{MouseControl::LeftButton, MouseControl::RightButton, MouseControl::MiddleButton};
    for (int i = 0; i < 3; ++i)
      if (event.Control == buttons[i]) {
        mouse.Down[i] = event.Value.X > InputFeel::PressPoint;
        HandOn();
      }
  }

  size_t IndexOf(int id, Ref<InputDevice> device) {
    const size_t index = size_t(std::ranges::find(_states, id, &PointerState::Id) - _states.begin());
    if (index == _states.size()) {
      _states.emplace_back(id);
      _devices.emplace_back();
    }
    _devices[index] = device;
    return index;
  }

  void Lose(size_t index) {
    if (auto* events = UiEvents::Current()) events->Lose(_states[index].Id);
    Remove(index);
  }

  void Remove(size_t index) {
    _states.erase(_states.begin() + ptrdiff_t(index));
    _devices.erase(_devices.begin() + ptrdiff_t(index));
    HandOn();
  }

  void HandOn() const {
    if (auto* events = UiEvents::Current()) events->Handle(_states);
  }

  std::vector<PointerState> _states;
  std::vector<Ref<InputDevice>> _devices;  // one for each state
};

// Also true for a short press that begins and ends within one frame.
bool IsHeld(ControlId control) { return Input::IsPressed(control) || Input::PressedThisUpdate(control); }

bool IsSteeredByPad() {
  const bool isHeld =
      std::ranges::any_of(std::initializer_list<PadControl>{PadControl::DpadLeft, PadControl::DpadUp,
                                                            PadControl::DpadRight, PadControl::DpadDown},
                          [](PadControl way) { return IsHeld(way); });
  return isHeld || Length(Input::Value(PadControl::LeftStick)) > InputFeel::PressPoint;
}

int DirectionHeld() {
  const Vec2 stick = Input::Value(PadControl::LeftStick);
  const bool held[]{IsHeld(Key::LeftArrow) || IsHeld(PadControl::DpadLeft) || stick.X < -InputFeel::PressPoint,
                    IsHeld(Key::UpArrow) || IsHeld(PadControl::DpadUp) || stick.Y > InputFeel::PressPoint,
                    IsHeld(Key::RightArrow) || IsHeld(PadControl::DpadRight) || stick.X > InputFeel::PressPoint,
                    IsHeld(Key::DownArrow) || IsHeld(PadControl::DpadDown) || stick.Y < -InputFeel::PressPoint};
  auto first = std::ranges::find(held, true);
  return first == std::end(held) ? -1 : int(first - held);
}

void HandleFocus(UiEvents& events) {
  static Repeater repeater;
  const int direction = DirectionHeld();
  repeater.Update(direction, [&] { events.Move(MoveDirection(direction)); });
  StickScrolling::Scroll(events, Input::Value(PadControl::RightStick), float(Time::Delta(Clock::Unscaled)));
  if (std::ranges::any_of(UiEvents::SubmitKeys, &Input::PressedThisUpdate)) events.Submit();
}

void HandleTyping(Ref<UiInputField> field) {
  for (auto& event : Input::Events())
    if (event.What == InputEvent::Kind::Character && field) {
      std::string text;
      Utf8::Append(text, event.Character);
      field->Type(text);
    }
  constexpr std::pair<Key, FieldKey> keys[]{{Key::LeftArrow, FieldKey::Left},      {Key::RightArrow, FieldKey::Right},
                                            {Key::Home, FieldKey::Home},           {Key::End, FieldKey::End},
                                            {Key::Backspace, FieldKey::Backspace}, {Key::Delete, FieldKey::Delete}};
  static Repeater repeater;
  auto held = std::ranges::find_if(keys, [](auto& one) { return Input::IsPressed(one.first); });
  repeater.Update(held == std::end(keys) ? -1 : int(held - keys), [&] {
    if (field) field->Press(held->second);
  });
  auto isPressed = [](std::initializer_list<ControlId> any) {
    return std::ranges::any_of(any, [](ControlId key) { return Input::PressedThisUpdate(key); });
  };
  if (field && isPressed({Key::Enter, Key::NumpadEnter, PadControl::ButtonSouth})) field->Press(FieldKey::Submit);
  if (field && isPressed({Key::Escape, PadControl::ButtonEast, PadControl::Select})) field->Press(FieldKey::Cancel);
}

// If the player switches to another application while a mouse button is pressed, its release is no click.
START_UP(Services, [] {
  Application::FocusChanged.Add([](bool hasFocus) {
    if (auto* events = UiEvents::Current(); events && !hasFocus) events->Lose(UiEvents::Mouse);
  });
});

void HandOnInput() {
  static Pointers pointers;
  pointers.Update();
  auto* field = UiInputField::Current();
  if (field && IsSteeredByPad()) std::exchange(field, nullptr)->Unfocus();  // a gamepad has no letters
  if (field)
    HandleTyping(field);
  else if (auto* events = UiEvents::Current(); events && events->Navigates)
    HandleFocus(*events);
}

const FrameSystem handOn{Phase::Input, 10, &HandOnInput};
}  // namespace
