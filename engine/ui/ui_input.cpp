#include "engine/ui/ui_input.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/core/utf8.hpp"
#include "engine/input/input.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"

namespace {
// Something that is held down acts at once, after a while, and then again and again.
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

void HandlePointers(UiEvents& events) {
  static std::vector<PointerState> pointers;
  auto of = [](int id) -> PointerState& {
    auto known = std::ranges::find(pointers, id, &PointerState::Id);
    return known == pointers.end() ? pointers.emplace_back(id) : *known;
  };
  // A press and its release may come in one frame.
  for (auto& event : Input::Events()) {
    if (event.What == InputEvent::Kind::Finger) {
      PointerState& finger = of(event.FingerId);
      finger.Position = event.Value;
      finger.Down[0] = true;
      if (event.Phase == FingerPhase::Moved) continue;
      events.Handle(pointers);
      if (event.Phase == FingerPhase::Down) continue;
      if (event.Phase == FingerPhase::Lost) events.SpoilClick(event.FingerId);
      std::erase_if(pointers, [&](auto& one) { return one.Id == event.FingerId; });
      events.Handle(pointers);
    } else if (event.What == InputEvent::Kind::Control && event.Control.Kind == DeviceKind::Mouse) {
      PointerState& mouse = of(UiEvents::Mouse);
      if (event.Control == MouseControl::Position) mouse.Position = event.Value;
      if (event.Control == MouseControl::Scroll) mouse.Scroll += event.Value;
      constexpr MouseControl buttons[]{MouseControl::LeftButton, MouseControl::RightButton, MouseControl::MiddleButton};
      for (int i = 0; i < 3; ++i)
        if (event.Control == buttons[i]) {
          mouse.Down[i] = event.Value.X > InputFeel::PressPoint;
          events.Handle(pointers);
        }
    }
  }
  events.Handle(pointers);  // what lies under a pointer may have changed
  for (auto& pointer : pointers) pointer.Scroll = {};
}

int DirectionHeld() {
  const Vec2 stick = Input::Value(PadControl::LeftStick);
  const bool held[]{
      Input::IsPressed(Key::LeftArrow) || Input::IsPressed(PadControl::DpadLeft) || stick.X < -InputFeel::PressPoint,
      Input::IsPressed(Key::UpArrow) || Input::IsPressed(PadControl::DpadUp) || stick.Y > InputFeel::PressPoint,
      Input::IsPressed(Key::RightArrow) || Input::IsPressed(PadControl::DpadRight) || stick.X > InputFeel::PressPoint,
      Input::IsPressed(Key::DownArrow) || Input::IsPressed(PadControl::DpadDown) || stick.Y < -InputFeel::PressPoint};
  auto first = std::ranges::find(held, true);
  return first == std::end(held) ? -1 : int(first - held);
}

void HandleFocus(UiEvents& events) {
  static Repeater repeater;
  const int direction = DirectionHeld();
  repeater.Update(direction, [&] { events.Move(MoveDirection(direction)); });
  for (ControlId key : {ControlId(Key::Enter), ControlId(Key::NumpadEnter), ControlId(PadControl::ButtonSouth)})
    if (Input::PressedThisUpdate(key)) return events.Submit();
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
  const bool submits = Input::PressedThisUpdate(Key::Enter) || Input::PressedThisUpdate(Key::NumpadEnter);
  if (submits && field) field->Press(FieldKey::Submit);
  if (Input::PressedThisUpdate(Key::Escape) && field) field->Press(FieldKey::Cancel);
}

const FrameSystem handOn{Phase::Input, 10, &UiInput::HandOn};
}  // namespace

void UiInput::HandOn() {
  Ref<UiEvents> events = UiEvents::Current();
  if (events) HandlePointers(*events);
  if (auto* field = UiInputField::Current())
    HandleTyping(field);
  else if (events && events->Navigates)
    HandleFocus(*events);
}
