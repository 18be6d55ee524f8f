// Uses the interface as a player does, by the names of its objects: for tests and for the console.
#pragma once
#include <string>
#include <string_view>

#include "engine/input/input.hpp"
#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

// It sends events through input devices, and steps frames so that they are handled. A path lists the names of nested
// objects, and may skip some: "Mail/claimAll". "letters/Object[2]" is the third object with that name, and "~Yes"
// a label with that text. If an object can't be found or hit, std::runtime_error is thrown, whose text helps to find
// the reason.
class UiDriver {
 public:
  enum class By : uint8_t { Mouse, Touch };
  static constexpr int TappingFinger = 9;  // an id that leaves the lower ones to other fingers on the screen
  explicit UiDriver(By pointer = By::Mouse) : _by(pointer) {}
  ~UiDriver();
  UiDriver(const UiDriver&) = delete;

  SceneObject& Find(std::string_view path) const;  // the first active one; searches the topmost canvas first
  bool Has(std::string_view path) const;
  std::string Read(std::string_view path) const;  // all active texts at or below the object, one a line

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

  // For routines, which run inside a frame. These functions step no frames; their input is handled in the next frame.
  Vec2 PlaceOf(std::string_view path) const;  // where it can be hit, if possible its centre; scrolls it into view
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
