#include "engine/ui/ui_driver.hpp"

#include <fmt/format.h>

#include <charconv>
#include <ranges>

#include "engine/camera/screen.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/utf8.hpp"
#include "engine/input/input_feel.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"

namespace {
std::vector<std::string_view> Parts(std::string_view path) {
  std::vector<std::string_view> parts;
  while (!path.empty()) {
    const size_t slash = path.find('/');
    if (auto part = path.substr(0, slash); !part.empty() && part != "...") parts.push_back(part);
    path.remove_prefix(slash == path.npos ? path.size() : slash + 1);
  }
  return parts;
}

bool Fits(const SceneObject& object, std::string_view name) {
  if (!name.starts_with('~')) return object.Name == name;
  const auto text = object.Find<UiText>();
  return text && text->PlainText() == name.substr(1);
}

// Returns the first active object, at or below the given one, that fits the whole path, or null.
SceneObject* FindBelow(SceneObject& object, std::span<const std::string_view> names, int& skip) {
  if (!object.ActiveInTree() || names.empty()) return nullptr;
  std::string_view name = names.front();
  int index = 0;
  if (const size_t bracket = name.find('['); bracket != name.npos && name.ends_with(']')) {
    std::from_chars(name.data() + bracket + 1, name.data() + name.size() - 1, index);
    name = name.substr(0, bracket);
  }
  if (Fits(object, name) && skip++ == index) {
    if (names.size() == 1) return &object;
    int skipBelow = 0;
    for (Transform* child : object.Tf().Children())
      if (auto* found = FindBelow(child->Object(), names.subspan(1), skipBelow)) return found;
  }
  for (Transform* child : object.Tf().Children())
    if (auto* found = FindBelow(child->Object(), names, skip)) return found;
  return nullptr;
}

// Returns how similar two names are, from 0 to 100. `b` has to be in lower case.
int Likeness(std::string_view a, std::string_view b) {
  int same = 0;
  for (size_t i = 0, k = 0; i < a.size(); ++i)
    if (size_t at = b.find(char(std::tolower(uint8_t(a[i]))), k); at != b.npos) {
      ++same;
      k = at + 1;
    }
  return same * 100 / int(std::max<size_t>(std::max(a.size(), b.size()), 1));
}

std::string NearNames(std::string_view wanted) {
  std::vector<std::pair<int, std::string>> near;
  for (UiCanvas* canvas : UiCanvas::Shown())
    canvas->Object().Walk([&](SceneObject& object) {
      if (UiCanvas::DrawnOn(object.Tf()) != canvas) return;
      std::string small = object.Name;
      std::ranges::transform(small, small.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
      if (object.ActiveInTree()) near.emplace_back(-Likeness(wanted, small), object.Path());
    });
  std::ranges::sort(near);
  std::string text;
  for (auto& [likeness, path] : near | std::views::take(8))
    text += "\n  " + path.substr(path.find('/') + 1);  // without the scene, which Find doesn't take
  return text;
}
}  // namespace

UiDriver::~UiDriver() {
  for (auto& device : _own)
    if (device) Input::Disconnect(*device);
}

void UiDriver::Pass(int frames) {
  if (FrameLoop::Stepping()) throw std::logic_error("inside of a frame the driver can only queue: no frame can pass");
  for (int i = 0; i < frames; ++i) FrameLoop::Step();
}

InputDevice& UiDriver::Device(DeviceKind kind) {
  if (auto* device = Input::LastUsed(kind); device && device->Info.Native) return *device;  // not an on-screen gamepad
  for (auto own : _own)
    if (own && own->Info.Kind == kind) return *own;
  InputDevice& made = Input::Connect({.Kind = kind, .Name = "Driver"});
  _own.push_back(&made);
  return made;
}

bool UiDriver::Has(std::string_view path) const {
  const auto parts = Parts(path);
  for (UiCanvas* canvas : UiCanvas::Shown() | std::views::reverse)
    if (int skip = 0; FindBelow(canvas->Object(), parts, skip)) return true;
  return false;
}

SceneObject& UiDriver::Find(std::string_view path) const {
  const auto parts = Parts(path);
  for (UiCanvas* canvas : UiCanvas::Shown() | std::views::reverse)
    if (int skip = 0; auto* found = FindBelow(canvas->Object(), parts, skip)) return *found;
  throw std::runtime_error(fmt::format("there is no \"{}\" on any canvas; the nearest names:{}", path,
                                       NearNames(parts.empty() ? path : parts.back())));
}

std::string UiDriver::Read(std::string_view path) const {
  std::string all;
  for (auto text : Find(path).FindAllBelow<UiText>()) {
    if (!text->Running()) continue;
    if (!all.empty()) all += "\n";
    all += text->PlainText();
  }
  return all;
}

Rect UiDriver::RectOf(std::string_view path) const {
  UiCanvas::FlushAll();
  SceneObject& object = Find(path);
  auto* area = As<UiRect>(&object.Tf());
  UiCanvas* canvas = area ? UiCanvas::DrawnOn(*area) : nullptr;
  if (!canvas) throw std::runtime_error(fmt::format("{} lies on no canvas", object.Path()));
  return area->ScreenRect(canvas->ViewCamera());
}

Vec2 UiDriver::PlaceOf(std::string_view path) const {
  SceneObject& object = Find(path);
  if (const auto list = object.FindAbove<UiScroll>(); list && As<UiRect>(&object.Tf()))
    list->ScrollTo(static_cast<UiRect&>(object.Tf()));
  const Rect place = RectOf(path);
  const auto control = object.FindAbove<UiSelectable>();  // a label lets pointers through to its button
  const Transform& wanted = control && path.contains('~') ? control->Tf() : object.Tf();
  std::string covering;
  for (Vec2 share : {Vec2{0.5f, 0.5f}, {0.25f, 0.5f}, {0.75f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}) {
    const Vec2 at = place.Min + place.Size() * share;
    const UiHit hit = HitTest(at);
    if (hit.Object && hit.Object->Tf().IsUnder(wanted)) return at;
    if (covering.empty()) covering = hit.Object ? hit.Object->Path() : "nothing that catches pointers";
  }
  throw std::runtime_error(fmt::format("{} can't be hit at {:.0f}, {:.0f}: there is {}", object.Path(),
                                       place.Center().X, place.Center().Y, covering));
}

void UiDriver::QueuePointer(Vec2 at, bool down) {
  if (_by == By::Touch) {
    const FingerPhase phase = down == _isDown ? FingerPhase::Moved : down ? FingerPhase::Down : FingerPhase::Up;
    if (down || _isDown) QueueFinger(TappingFinger, phase, at);
  } else {
    InputDevice& mouse = Device(DeviceKind::Mouse);
    Input::Queue(mouse, MouseControl::Position, at);
    if (down != _isDown) Input::Queue(mouse, MouseControl::LeftButton, down ? 1.f : 0.f);
  }
  _isDown = down;
}

void UiDriver::QueueButton(ControlId button, bool down) { Input::Queue(Device(button.Kind), button, down ? 1.f : 0.f); }

void UiDriver::QueueStick(PadControl stick, Vec2 to) { Input::Queue(Device(DeviceKind::Gamepad), stick, to); }

void UiDriver::QueueFinger(int finger, FingerPhase phase, Vec2 at) {
  Input::QueueFinger(Device(DeviceKind::Touchscreen), finger, phase, at);
}

void UiDriver::QueueWheel(float notches) {
  Input::Queue(Device(DeviceKind::Mouse), MouseControl::Scroll, Vec2{0, notches * InputFeel::WheelNotch});
}

void UiDriver::QueueText(std::string_view text) {
  if (!UiInputField::Current()) throw std::runtime_error("no field has the focus: click one before you type");
  for (size_t at = 0; at < text.size();) Input::QueueCharacter(Device(DeviceKind::Keyboard), Utf8::Next(text, at));
}

void UiDriver::Point(Vec2 at, bool down) {
  QueuePointer(at, down);
  Pass();
}

void UiDriver::Click(std::string_view path) { Click(PlaceOf(path)); }

void UiDriver::Click(Vec2 at) {
  if (_by == By::Mouse) Point(at, false);  // a mouse moves there before it is pressed
  Point(at, true);
  Point(at, false);
}

void UiDriver::Drag(std::string_view path, Vec2 by, int frames) {
  const Vec2 from = PlaceOf(path);
  Point(from, true);
  for (int i = 1; i <= frames; ++i) Point(from + by * (float(i) / float(frames)), true);
  Point(from + by, false);
}

void UiDriver::Scroll(std::string_view path, float notches) {
  Point(PlaceOf(path), false);
  QueueWheel(notches);
  Pass();
}

void UiDriver::Type(std::string_view text) {
  QueueText(text);
  Pass();
}

void UiDriver::PressAndRelease(ControlId control) {
  for (bool down : {true, false}) {
    QueueButton(control, down);
    Pass();
  }
}
void UiDriver::Press(Key key) { PressAndRelease(key); }
void UiDriver::Press(PadControl button) { PressAndRelease(button); }

void UiDriver::Tilt(PadControl stick, Vec2 to, int frames) {
  QueueStick(stick, to);
  Pass(frames);
  Input::Queue(Device(DeviceKind::Gamepad), stick, Vec2{});
  Pass();
}

void UiDriver::Screen(int width, int height, std::optional<Rect> safeArea) {
  const Vec2 size{float(width), float(height)};
  ::Screen::SetSize(size, safeArea.value_or(Rect{{}, size}));
  Pass();
}
