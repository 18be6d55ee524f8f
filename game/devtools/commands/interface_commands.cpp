// Commands that use and show the interface as a player sees it.
#include "engine/core/wait.hpp"
#include "engine/render/rendering.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"

namespace {
// A press and its release each get a frame of their own, as a player's do: some look for a key only once a frame.
Task<> InputIsRead() {
  co_await Wait::Until({}, [before = Input::UpdateCount()] { return Input::UpdateCount() != before; });
}

Task<> Click(std::string path) {
  UiDriver driver;
  const Vec2 place = driver.PlaceOf(path);
  for (bool down : {true, false}) {
    driver.QueuePointer(place, down);
    co_await InputIsRead();
  }
}

Task<> PressKey(Key key) {
  UiDriver driver;
  for (bool down : {true, false}) {
    driver.QueueButton(key, down);
    co_await InputIsRead();
  }
}

std::string Read(std::string path) { return UiDriver().Read(path); }
void Screenshot(std::string file) { Render::SaveScreenshot(file); }
}  // namespace

DEBUG_COMMAND(&Click, {.Prefix = "ui",
                       .Description = "Click what has this <path> of names: Inventory/close",
                       .Options = {{"path"}}});
DEBUG_COMMAND(&Read, {.Prefix = "ui", .Description = "Print what a player reads at a <path>", .Options = {{"path"}}});
DEBUG_COMMAND(&PressKey,
              {.Prefix = "ui", .Name = "key", .Description = "Press a <key> of the keyboard", .Options = {{"key"}}});
DEBUG_COMMAND(&Screenshot, {.Description = "Write the next frame into a PNG <file>", .Options = {{"file"}}});
DEBUG_COMMAND(
    &InputDeviceChangeHandler::SetCurrentDebugInputType,
    {.Prefix = "ui",
     .Name = "device",
     .Description = "Show the interface for a <kind>: Touch, Gamepad, MouseAndKeyboard; Unset for the real one",
     .Options = {{"kind"}}});
