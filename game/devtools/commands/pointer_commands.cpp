// Commands that use the interface through mouse, fingers, keys and gamepad. A place is a path of names, or a point:
// "(640, 360)" in pixels from the lower left corner, "(0.5, 0.5)" as fractions of the screen.
#include "engine/camera/screen.hpp"
#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/devtools/debug_command.hpp"

namespace {
using By = UiDriver::By;
// Plays input into the interface through UiDriver. A command turns its place into pixels, queues
// an event and waits in InputIsRead before it queues the next, so that the game sees the steps one
// after another. Most drivers live as long as their command. Hover, RestFinger and LiftFinger
// instead share the resting state below, which lasts from one command to the next until the
// application quits.
constexpr int GestureFrames = 12;

std::optional<UiDriver> restingMouse, restingHand;  // outlive their command, unlike other drivers
// Where each resting finger was last put. A finger is in the map exactly while it is down, which
// decides between Down and Moved and tells LiftFinger whether there is anything to lift.
std::map<int, Vec2> restingFingers;

// Waits until the game has read the input. This way a press and its release are in different frames, as a player's are:
// some code checks a key only once a frame.
Task<> InputIsRead() {
  // The count is noted when the wait begins, and the first change ends it. Input must therefore be
  // queued before this is called.
  co_await Wait::Until({}, [before = Input::UpdateCount()] { return Input::UpdateCount() != before; });
}

Vec2 PixelOf(std::string_view place) {
  // Without a bracket the text is a path of names, which the driver resolves.
  if (!place.starts_with('(')) return UiDriver().PlaceOf(place);
  const Vec2 point = ConvertFromString<Vec2>(place);
  // Both coordinates must be at most 1 to count as fractions. On a screen of 1920 by 1080, (0.5,
  // 0.5) becomes (960, 540), while (1, 300) stays as it is, in pixels.
  return point.X <= 1 && point.Y <= 1 ? point * Screen::Size() : point;
}

Task<> PressAt(By by, std::string place, float seconds) {
  UiDriver driver(by);
  const Vec2 pixel = PixelOf(place);
  driver.QueuePointer(pixel, true);
  co_await InputIsRead();
  // Held by the real clock, so the game's own time doesn't change the length. With 0 seconds the
  // release still comes one input update after the press.
  if (seconds > 0) co_await Wait::Seconds(seconds, {}, Clock::Real);
  driver.QueuePointer(pixel, false);
  co_await InputIsRead();
}

// Keeps the pointer still before it is released, so that a list doesn't go on scrolling.
Task<> DragFrom(By by, std::string from, std::string to) {
  UiDriver driver(by);
  // Both places are resolved before the press, so an interface that changes during the drag
  // doesn't shift the goal.
  const Vec2 start = PixelOf(from), end = PixelOf(to);
  for (int frame = 0; frame <= 2 * GestureFrames; ++frame) {
    // With 12 gesture frames, frame 3 is a quarter of the way and frame 12 arrives. Frames 12 to
    // 23 stay at the end with the button down, and frame 24 releases it there.
    driver.QueuePointer(Lerp(start, end, std::min(float(frame) / GestureFrames, 1.f)), frame < 2 * GestureFrames);
    co_await InputIsRead();
  }
}

Task<> Click(std::string place, float seconds) { return PressAt(By::Mouse, place, seconds); }
Task<> Tap(std::string place, float seconds) { return PressAt(By::Touch, place, seconds); }
Task<> Drag(std::string from, std::string to) { return DragFrom(By::Mouse, from, to); }
Task<> Swipe(std::string from, std::string to) { return DragFrom(By::Touch, from, to); }

Task<> Hover(std::string place) {
  // Made at the first hover and then reused, so there is one resting mouse however often the
  // command runs. This is no coroutine: the move is queued during the call, and the returned task
  // just waits.
  if (!restingMouse) restingMouse.emplace();
  restingMouse->QueuePointer(PixelOf(place), false);
  return InputIsRead();
}

Task<> Wheel(std::string place, int notches) {
  UiDriver driver;
  driver.QueuePointer(PixelOf(place), false);
  // The pointer has to be over the place before the first notch, or the wheel would turn over
  // whatever was there before.
  co_await InputIsRead();
  for (int i = 0; i < std::abs(notches); ++i) {
    // One notch for each input update: -3 becomes three turns of -1. With 0 the pointer moves and
    // nothing turns.
    driver.QueueWheel(notches < 0 ? -1 : 1);
    co_await InputIsRead();
  }
}

Task<> Pinch(std::string place, float factor) {
  if (factor <= 0) throw std::invalid_argument("a factor is more than 0");
  UiDriver driver(By::Touch);
  const Vec2 middle = PixelOf(place);
  // The wider end of the gesture puts each finger a quarter of the screen's height from the
  // middle. At a height of 1080 that is 270: factor 2 goes from 135 to 270, and factor 0.5 from
  // 270 to 135.
  const float widest = Screen::Size().Y / 4, first = widest / std::max(factor, 1.f);
  for (int frame = 0; frame <= GestureFrames + 1; ++frame) {
    const Vec2 half{Lerp(first, first * factor, std::min(float(frame) / GestureFrames, 1.f)), 0};
    // Frame 0 puts the fingers down, frames 1 to 12 move them, and frame 13 lifts them where they
    // stopped, as the distance is capped at its final value.
    const FingerPhase phase = frame == 0              ? FingerPhase::Down
                              : frame > GestureFrames ? FingerPhase::Up
                                                      : FingerPhase::Moved;
    // Both fingers are queued before the wait, so that they land, move and lift together.
    driver.QueueFinger(0, phase, middle - half);
    driver.QueueFinger(1, phase, middle + half);
    co_await InputIsRead();
  }
}

// Leaves the finger down, so that several can be down at once, as when one finger moves the hero and another attacks.
Task<> RestFinger(int finger, std::string place) {
  if (!restingHand) restingHand.emplace(By::Touch);
  const Vec2 at = PixelOf(place);
  // True if the finger was not in the map yet. A known finger has to send Moved, since it is
  // already down.
  const bool isNew = restingFingers.insert_or_assign(finger, at).second;
  restingHand->QueueFinger(finger, isNew ? FingerPhase::Down : FingerPhase::Moved, at);
  return InputIsRead();
}

Task<> LiftFinger(int finger) {
  // Takes the entry out of the map along with its place, so the next RestFinger for this finger
  // begins with Down again.
  const auto resting = restingFingers.extract(finger);
  if (!resting) throw std::invalid_argument("this finger is not down");
  // The hand is sure to exist: a finger gets into the map after RestFinger has made it, and both
  // are cleared together. The finger lifts where it last rested.
  restingHand->QueueFinger(finger, FingerPhase::Up, resting.mapped());
  return InputIsRead();
}

Task<> PressButton(ControlId button, float seconds, std::optional<Vec2> pointAt = {}) {
  UiDriver driver;
  // RightClick gives a point, so the pointer is moved in the same step as the press; keys and pad
  // buttons leave it alone.
  if (pointAt) driver.QueuePointer(*pointAt, false);
  driver.QueueButton(button, true);
  co_await InputIsRead();
  if (seconds > 0) co_await Wait::Seconds(seconds, {}, Clock::Real);
  driver.QueueButton(button, false);
  co_await InputIsRead();
}

Task<> RightClick(std::string place, float seconds) {
  return PressButton(MouseControl::RightButton, seconds, PixelOf(place));
}

Task<> PressKey(Key key, float seconds) { return PressButton(key, seconds); }

Task<> PressPad(std::string control, float seconds) {
  // The control is written as it is below the gamepad: "dpad/down" becomes "<Gamepad>/dpad/down".
  const auto button = ControlId::Parse("<Gamepad>/" + control);
  if (!button) throw std::invalid_argument("a gamepad has no '" + control + "'");
  return PressButton(*button, seconds);
}

// Uses a device that the game takes for a real gamepad: windows ignore the virtual one that plays the hero.
Task<> PushStick(float x, float y, float seconds, bool right) {
  const PadControl stick = right ? PadControl::RightStick : PadControl::LeftStick;
  UiDriver driver;
  driver.QueueStick(stick, {x, y});
  co_await InputIsRead();
  co_await Wait::Seconds(seconds, {}, Clock::Real);
  // Brings the stick back to the centre and waits until that is read, so that the push ends before
  // the driver goes.
  driver.QueueStick(stick, {});
  co_await InputIsRead();
}

Task<> TypeText(std::string text) {
  UiDriver driver;
  driver.QueueText(text);
  co_await InputIsRead();
}
}  // namespace

START_UP(BeforeFirstScene, [] {
  // These objects are static and would otherwise last until the program's own clean-up, after the
  // application has quit. The fingers are cleared with the hand, because an entry without it would
  // break LiftFinger.
  Application::Quitting.Add([] {
    restingMouse.reset();
    restingHand.reset();
    restingFingers.clear();
  });
});

DEBUG_COMMAND(&Click, {.Prefix = "ui",
                       .Description = "Click a <place>, and hold it for <seconds>: Inventory/close, ~Yes, (0.5, 0.5)",
                       .Options = {{"place"}, {"seconds", "0"}}});
DEBUG_COMMAND(&Tap,
              {.Prefix = "ui", .Description = "The same with a finger", .Options = {{"place"}, {"seconds", "0"}}});
DEBUG_COMMAND(&Drag,
              {.Prefix = "ui", .Description = "Drag <from> a place <to> another", .Options = {{"from"}, {"to"}}});
DEBUG_COMMAND(&Swipe, {.Prefix = "ui", .Description = "The same with a finger", .Options = {{"from"}, {"to"}}});
DEBUG_COMMAND(&Hover, {.Prefix = "ui", .Description = "Leave the mouse over a <place>", .Options = {{"place"}}});
DEBUG_COMMAND(&RightClick, {.Prefix = "ui",
                            .Description = "The same as a click, with the right button",
                            .Options = {{"place"}, {"seconds", "0"}}});
DEBUG_COMMAND(&Wheel, {.Prefix = "ui",
                       .Description = "Turn the wheel over a <place> by <notches>; forward is positive",
                       .Options = {{"place"}, {"notches"}}});
DEBUG_COMMAND(&Pinch, {.Prefix = "ui",
                       .Description = "Spread two fingers about a <place> by a <factor>; below 1 they close",
                       .Options = {{"place"}, {"factor"}}});
DEBUG_COMMAND(&RestFinger, {.Prefix = "ui",
                            .Name = "finger",
                            .Description = "Put a <finger> down at a <place>, or move it there, until `ui.lift`",
                            .Options = {{"finger"}, {"place"}}});
DEBUG_COMMAND(&LiftFinger, {.Prefix = "ui", .Name = "lift", .Description = "Lift a <finger>", .Options = {{"finger"}}});
DEBUG_COMMAND(&PressKey, {.Prefix = "ui",
                          .Name = "key",
                          .Description = "Press a <key> of the keyboard, and hold it for <seconds>",
                          .Options = {{"key"}, {"seconds", "0"}}});
DEBUG_COMMAND(&PressPad, {.Prefix = "ui",
                          .Name = "pad",
                          .Description = "The same for a <control> of a real gamepad, which moves the focus: dpad/down",
                          .Options = {{"control"}, {"seconds", "0"}}});
DEBUG_COMMAND(&PushStick, {.Prefix = "ui",
                           .Name = "stick",
                           .Description = "Push a real gamepad's left stick, or the <right> one, for <seconds>",
                           .Options = {{"x"}, {"y"}, {"seconds", "0.1"}, {"right", "false"}}});
DEBUG_COMMAND(&TypeText, {.Prefix = "ui",
                          .Name = "type",
                          .Description = "Type a <text> into the field that has the focus",
                          .Options = {{.Name = "text", .TakesTheRest = true}}});
