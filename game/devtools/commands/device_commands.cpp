// Commands that hold buttons and sticks, and that set the screen's size and the clipboard.
#include <ranges>

#include "engine/camera/screen.hpp"
#include "engine/input/on_screen_control.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/services/facade.hpp"

namespace {
// Holds one control of a virtual device until its object is destroyed.
class HeldControl : public OnScreenControl {};

// Text that begins with '<' is taken as a full path and anything else is put under the gamepad:
// "leftShoulder" becomes "<Gamepad>/leftShoulder", while "<Keyboard>/z" stays as it is. A path
// that ControlId can't parse throws here, so Push never stores one in a held control.
std::string PathOfControl(std::string_view control) {
  const std::string path = control.starts_with('<') ? std::string(control) : fmt::format("<Gamepad>/{}", control);
  if (!ControlId::Parse(path)) throw std::invalid_argument(fmt::format("there is no control '{}'", control));
  return path;
}

// Destroys the held controls with the path of `control`, or all of them if it is empty. Full paths
// are compared, so "buttonNorth" also releases what was pushed as "<Gamepad>/buttonNorth". A name
// that isn't held does nothing.
void Release(std::string control) {
  for (auto held : Scenes::FindAll<HeldControl>()) {
    if (!control.empty() && held->Path != PathOfControl(control)) continue;
    // Switched off before it is destroyed, so that it is no longer active in the time that Destroy
    // may take.
    held->Object().SetActive(false);
    held->Object().Destroy();
  }
}

// Releases the same control first, so that a second push replaces the first and no two objects
// hold one control with different values.
void Push(const std::string& control, Vec2 value) {
  Release(control);
  // Created inactive, because the control needs its Path before it is switched on. The value is
  // sent last, once the control is active.
  SceneObject& object = Scenes::Lasting().Create("HeldControl", nullptr, false);
  auto& held = object.Add<HeldControl>();
  held.Path = PathOfControl(control);
  object.SetActive(true);
  held.Send(value);
}

// Shared by the three commands below. "rightTrigger+buttonNorth" is split into two controls that
// are pushed in turn and then held together. The text is taken by value because the coroutine
// still needs its own data after the wait.
Task<> PushFor(std::string controls, Vec2 value, std::optional<float> seconds) {
  std::vector<std::string> each;
  for (auto control : std::views::split(controls, '+')) each.emplace_back(control.begin(), control.end());
  for (auto& control : each) Push(control, value);
  // Without a time the command ends here and leaves its objects in place; they hold the controls
  // until Release destroys them.
  if (!seconds) co_return;
  // Has to come before the wait, so that the time for which the controls are held is added to what
  // the remote command may take.
  RemoteCommands::ExtendDeadline(*seconds);
  // Counted in real time, so that a paused or slowed game doesn't lengthen the hold.
  co_await Wait::Seconds(*seconds, {}, Clock::Real);
  for (auto& control : each) Release(control);
}

// Buttons go through the same Vec2 as sticks; an x of 1 stands for fully pressed.
Task<> Hold(std::string controls, std::optional<float> seconds) { return PushFor(controls, {1, 0}, seconds); }
Task<> Stick(float x, float y, std::optional<float> seconds) { return PushFor("leftStick", {x, y}, seconds); }
Task<> Look(float x, float y, std::optional<float> seconds) { return PushFor("rightStick", {x, y}, seconds); }

// For a width of 2000, a height of 1000 and a notch of 100, the second argument is made of (100,
// 0) and (1900, 1000). With the default notch of 0 it is (0, 0) and the full size.
void SizeScreen(int width, int height, int notch) {
  const Vec2 size{float(width), float(height)};
  Screen::SetSize(size, {{float(notch), 0}, {size.X - float(notch), size.Y}});
}

// The answer is read back from the host even after a text was set, so it shows what the clipboard
// holds and not merely what was asked for.
std::string Clipboard(std::optional<std::string> text) {
  if (text) Facade::Host->Clipboard->SetText(*text);
  return Facade::Host->Clipboard->Text();
}
}  // namespace

DEBUG_COMMAND(&Hold, {.Description = "Hold <controls> for <seconds>, or until `release`: leftShoulder, "
                                     "rightTrigger+buttonNorth, <Keyboard>/z",
                      .Options = {{"controls"}, {"seconds", ""}}});
DEBUG_COMMAND(&Stick, {.Description = "Push the left stick to <x> and <y> for <seconds>, or until `release`",
                       .Options = {{"x"}, {"y"}, {"seconds", ""}}});
DEBUG_COMMAND(&Look, {.Description = "The same for the right stick", .Options = {{"x"}, {"y"}, {"seconds", ""}}});
DEBUG_COMMAND(&Release, {.Description = "Let go of a <control>, or of all", .Options = {{"control", ""}}});
DEBUG_COMMAND(&SizeScreen, {.Prefix = "screen",
                            .Name = "size",
                            .Description = "Give the screen a <width>, a <height> and a <notch> on either side",
                            .Options = {{"width"}, {"height"}, {"notch", "0"}},
                            .Platforms = TargetPlatforms::PC});
DEBUG_COMMAND(&Clipboard, {.Description = "Print the clipboard, or put a <text> there",
                           .Options = {{.Name = "text", .Default = "", .TakesTheRest = true}}});
