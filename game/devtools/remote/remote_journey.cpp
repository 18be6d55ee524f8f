// The short way for a player whose road is long: by the map to a circle of stones that he has woken.
#include "engine/camera/screen.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"

namespace {
std::string InPixels(Vec2 point) { return fmt::format("({:.0f}, {:.0f})", point.X, point.Y); }

// Drags the map until the pin is well on the screen, and gives its place there.
Task<std::string> BringIntoView(std::string pin) {
  constexpr int MostDrags = 12;
  const Vec2 middle = Screen::Size() * 0.5f, reach = middle * 0.6f;
  for (int drags = 0; drags < MostDrags; ++drags) {
    const Vec2 place = UiDriver().RectOf(pin).Center(), way = middle - place;
    if (std::abs(way.X) < reach.X && std::abs(way.Y) < reach.Y) co_return InPixels(place);
    const Vec2 step{std::clamp(way.X, -reach.X, reach.X), std::clamp(way.Y, -reach.Y, reach.Y)};
    co_await RemoteCommands::Instance->DoAsync("ui.drag " + InPixels(middle) + " " + InPixels(middle + step));
  }
  throw std::runtime_error(pin + " can't be brought into view");
}

Task<std::string> Journey(std::string circle) {
  RemoteCommands& player = *RemoteCommands::Instance;
  player.UsesWindows = true;
  const Finally done{[&] { player.UsesWindows = false; }};
  co_await player.DoAsync("press dpad/down");
  co_await Wait::Until({}, [] { return UiDriver().Has("Map") && !UiDriver().Has("Map/loading"); });
  const std::string pin = co_await BringIntoView("Map/" + circle);
  co_await player.DoAsync("ui.click " + pin);
  co_await player.DoAsync("wait 0.5");
  co_await player.DoAsync("ui.click infoAction");
  co_return co_await player.SettleNowAsync();
}

DEBUG_COMMAND(&Journey, {.Description = "Travel by the map to a <circle> that he has woken: Circle-Plane",
                         .Options = {{"circle"}}});
}  // namespace
