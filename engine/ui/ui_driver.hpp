// Uses the interface as a player does, by the names of its objects: for tests and for the console.
#pragma once
#include <string>
#include <string_view>

#include "engine/input/input.hpp"
#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

// What it does goes through the devices, and it steps a frame after each thing that these report. A path names objects
// that lie below one another, not each of them: "Window-Mail/claimAll", "letters/Object[2]" for the third of that name.
// "~Yes" names a label that reads so.
// Everything throws std::runtime_error with what a developer wants to know when it can't be done.
class UiDriver {
 public:
  enum class By : uint8_t { Mouse, Touch };
  static constexpr int TappingFinger = 9;  // others may rest on the screen meanwhile
  explicit UiDriver(By pointer = By::Mouse) : _by(pointer) {}
  ~UiDriver();
  UiDriver(const UiDriver&) = delete;

  SceneObject& Find(std::string_view path) const;  // that is active; the topmost canvas first
  bool Has(std::string_view path) const;
  std::string Read(std::string_view path) const;  // what a player reads there

  void Click(std::string_view path);
  void Click(Vec2 at);                                         // in pixels, whatever is there
  void Drag(std::string_view path, Vec2 by, int frames = 10);  // in pixels
  void Scroll(std::string_view path, float notches);
  void Type(std::string_view text);  // into the field that has the focus
  void Press(Key key);
  void Press(PadControl button);
  void Tilt(PadControl stick, Vec2 to, int frames);  // and lets it go
  void Screen(int width, int height, std::optional<Rect> safeArea = std::nullopt);

  static void Pass(int frames = 1);

  // For routines, which run inside of a frame: these step none, and take effect with the next frame's input.
  Vec2 PlaceOf(std::string_view path) const;  // a point of the object that can be hit, the middle first; its list shows it
  Rect RectOf(std::string_view path) const;   // in pixels
  void QueuePointer(Vec2 at, bool down);
  void QueueButton(ControlId button, bool down);
  void QueueStick(PadControl stick, Vec2 to);
  void QueueFinger(int finger, FingerPhase phase, Vec2 at);
  void QueueWheel(float notches);
  void QueueText(std::string_view text);

 private:
  InputDevice& Device(DeviceKind kind);
  void Point(Vec2 at, bool down);
  void PressAndRelease(ControlId control);

  By _by;
  std::vector<Ref<InputDevice>> _own;
  bool _isDown = false;
};
