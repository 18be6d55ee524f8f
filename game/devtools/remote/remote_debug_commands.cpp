// Commands that play the hero, wait, and close windows.
#include <charconv>

#include "engine/core/start_up.hpp"
#include "engine/land/land.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/devtools/remote/stage_way.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

using namespace CommandLineText;

namespace {
constexpr float WithinReach = 1.05f, AtAPoint = 0.4f;
int autoCloseRun = 0;  // the number of the present loop that closes windows; older loops stop

RemoteCommands& Bridge() {
  if (!RemoteCommands::Instance) throw std::logic_error("the remote commands bridge is not running");
  return *RemoteCommands::Instance;
}

// std::from_chars accepts no leading plus sign, so that is cut off first. It does accept `inf` and
// `nan`, hence the test for a finite number, and it stops at the first character that doesn't fit,
// hence the test of `end`: `5m` gives nullopt, `+5` gives 5.
std::optional<float> TryParse(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  float number = 0;
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  return error == std::errc() && end == text.end() && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

float ParseNumber(std::string_view text, std::string_view name) {
  // An empty optional compares as less than any number, so this one test refuses both text that
  // isn't a number and a negative one.
  if (auto number = TryParse(text); number >= 0) return *number;
  throw std::invalid_argument(fmt::format("{} '{}' is not a number of 0 or more", name, text));
}

Vec3 ParseDirection(std::string_view direction) {
  // The order is clockwise from north in steps of 45 degrees, as the index gives the bearing: `se`
  // has index 3, so 135. What isn't in the list is parsed as a number, which may be negative: -90
  // is west, like `w` with 270.
  static constexpr std::string_view Compass[]{"n", "ne", "e", "se", "s", "sw", "w", "nw"};
  const auto point = std::ranges::find(Compass, Lower(direction));
  const auto degrees = point != std::end(Compass) ? 45.f * float(point - Compass) : TryParse(direction);
  if (!degrees)
    throw std::invalid_argument(fmt::format("direction '{}': use n, s, e, w, ne, nw, se, sw or degrees", direction));
  return Quat::Euler(0, *degrees, 0) * Vec3::Forward;
}

Task<std::string> Settle() { co_return co_await Bridge().SettleNowAsync(); }

Task<std::string> WaitSeconds(std::string seconds) {
  const float length = ParseNumber(seconds, "seconds");
  // Gives the command as much more time as it will spend waiting, or a `wait` longer than
  // TimeoutSeconds would end as a timeout.
  RemoteCommands::ExtendDeadline(length);
  co_await Wait::Seconds(length, {}, Clock::Real);
  co_return fmt::format("waited {:g} s", std::round(length * 10) / 10);
}

Task<std::string> Walk(std::string direction, std::string metres) {
  RemoteHero& hero = Bridge().Hero;
  const Vec3 bearing = ParseDirection(direction);
  co_return co_await hero.WalkAsync(bearing, ParseNumber(metres, "metres"));
}

Task<std::string> Wander(std::string seconds) {
  co_return co_await Bridge().Hero.WanderAsync(ParseNumber(seconds, "seconds"));
}

Task<std::string> Attack(int count) { co_return co_await Bridge().Hero.AttackAsync(count); }
Task<std::string> Press(std::string control) { co_return co_await Bridge().Hero.PressAsync(control); }

// Returns the height of the land even where no ground is loaded, or in a dungeon the hero's own height. With a wrong
// height he would take another path.
float HeightWithoutGround(Vec3 at) {
  const auto land = StageWay::IsInStage() ? nullptr : Land::Current();
  return land ? land->Form()->Height({at.X, at.Z}) : RemoteHero::RequireHero().Tf().Position().Y;
}

// Returns the position of a point or of a dungeon room, nullopt for other objects. A room's position is its doorstep,
// since nobody can stand in the middle of some rooms.
std::optional<Vec3> PointOf(const std::string& place) {
  if (const auto point = Finding::Point::Parse(place)) return point->Resolved(HeightWithoutGround(point->Position));
  for (const auto& room : Finding::All<DungeonBlock>(place))  // the room, not its scene's root, which has the same name
    if (room->Object().Name == place) return StageWay::DoorstepOf(*room);
  const auto room = Finding::Nearest(place).Find<DungeonBlock>();
  return room ? std::optional(StageWay::DoorstepOf(*room)) : std::nullopt;
}

Task<std::string> GoTo(std::string place, float seconds) {
  // Resolved before the mark is created: the mark bears the same name, and a later search could
  // come upon it.
  const auto point = PointOf(place);
  if (!point) co_return co_await Bridge().Hero.GoToAsync(&Finding::Nearest(place), WithinReach, false, seconds);
  // GoToAsync wants a transform, which bare coordinates lack, so the mark lends one. It is removed
  // on every way out, even by an exception.
  const Ref<SceneObject> mark = &Scenes::Lasting().Create(place);
  const Finally remove{[&] { mark->Destroy(); }};
  mark->Tf().SetPosition(*point);
  co_return co_await Bridge().Hero.GoToAsync(&mark->Tf(), AtAPoint, false, seconds);
}

constexpr int MostDeaths = 8;  // Travel and Defeat fail at the next one

// If the hero dies on the way, he wakes at his fountain and sets out again, as a player would.
Task<std::string> Travel(std::string place, float seconds) {
  const auto point = PointOf(place);
  // Settled once for all attempts. After a death he starts from the fountain, from where another
  // object of this name might be the nearest.
  const Vec3 goal = point ? *point : Finding::Nearest(place).Position();
  const Ref<SceneObject> mark = &Scenes::Lasting().Create(place);
  const Finally remove{[&] { mark->Destroy(); }};
  mark->Tf().SetPosition(goal);
  for (int deaths = 0;; ++deaths) {
    try {
      const float near = point ? AtAPoint : WithinReach;
      co_await Bridge().Hero.FetchGoldAsync(seconds);
      const std::string end = co_await Bridge().Hero.TravelAsync(&mark->Tf(), near, seconds);
      co_return deaths > 0 ? fmt::format("{}, died {}x", end, deaths) : end;
    } catch (const std::exception&) {
      // Only deaths are forgiven; any other failure leaves at once. `deaths` still excludes the
      // present one, so at the ninth death it is 8 and the exception goes on.
      if (deaths == MostDeaths || !RemoteHero::IsDead()) throw;
    }
    // Stands outside the handler because C++ allows no co_await within a catch block. Settling
    // includes that the hero is alive again, so the next attempt doesn't begin with a dead one.
    co_await Bridge().SettleNowAsync();
  }
}

Task<std::string> Fight(std::string name, float seconds) {
  const HealthBase& enemy = Finding::Prey(name);
  if (!enemy.IsAlive()) throw std::invalid_argument(enemy.Object().Name + " is dead already");
  // The same run as in GoTo, but with the sword's reach as the distance and the third argument
  // set, which makes him attack.
  co_return co_await Bridge().Hero.GoToAsync(&enemy.Tf(), RemoteHero::WithinSwordsReach, true, seconds);
}

// If the hero dies, he returns to the fight. Each time he first strikes the thing that is named `wokenBy`, if there is
// one: that wakes a boss, who may be gone again after the hero's death.
Task<std::string> Defeat(float metres, float seconds, std::string wokenBy) {
  constexpr double SecondsToRise = 4;
  // Noted before the first blow, so he comes back to where the command was given and not to where
  // he fell. It is text because Travel takes its place as text and PointOf reads coordinates from
  // it.
  const std::string ground = ConvertToString(RemoteHero::RequireHero().Tf().Position());
  for (int deaths = 0;; ++deaths) {
    try {
      // Looked up anew in each round, since the thing may have gone or come back meanwhile;
      // without one he goes straight to the fight.
      if (!wokenBy.empty() && !Finding::All<Health>(wokenBy).empty()) {
        co_await Fight(wokenBy, seconds);
        co_await Wait::Seconds(SecondsToRise, {}, Clock::Real);
      }
      const std::string end = co_await Bridge().Hero.DefeatAsync(metres, seconds);
      co_return deaths > 0 ? fmt::format("{}, died {}x", end, deaths) : end;
    } catch (const std::exception&) {
      if (deaths == MostDeaths || !RemoteHero::IsDead()) throw;
    }
    co_await Bridge().SettleNowAsync();
    // Outside the try block: deaths on this way are counted by Travel for itself, and if Travel
    // gives up, Defeat ends too.
    co_await Travel(ground, seconds);
  }
}

Task<std::string> Use(std::string name, std::string entry) {
  co_return co_await Bridge().Hero.UseAsync(Finding::Usable(name), entry);
}

std::string CloseOpenWindows() {
  // Must be read before the loop, after which the windows are no longer open.
  const std::string names = NamesOfOpenWindows();
  const auto windows = WindowManager::ActiveWindows.Windows();
  for (auto window : windows)
    if (window) window->Close();
  return names;
}

std::vector<std::string> Interactions() {
  std::vector<std::string> names;
  for (auto one : RemoteHero::RequireHero().Interactor().AvailableInteractions())
    if (one) names.push_back(RemoteHero::NameOf(*one));
  return names;
}

std::vector<std::string> ThingsToUse(float metres) {
  const Transform& hero = RemoteHero::RequireHero().Tf();
  std::vector<std::string> names;
  for (auto one : Finding::All<Transform>(""))
    if (const auto thing = one->Find<IInteractable>(); thing && thing->CanInteract())
      if (Distance(one->Position(), hero.Position()) <= metres) names.push_back(one->Object().Name);
  return names;
}

std::string CloseWindows() {
  const std::string names = CloseOpenWindows();
  return names.empty() ? "no window was open" : "closed " + names;
}

Task<> KeepClosingWindows(int run) {
  for (;;) {
    // The number is compared after each wait, so a replaced loop wakes once more and ends without
    // touching a window. The clock is the unscaled one, so that windows are also closed while the
    // game's time stands still.
    co_await Wait::Seconds(1, {}, Clock::Unscaled);
    if (run != autoCloseRun) co_return;
    if (Settling::IsLoadingScreenShown() || Bridge().UsesWindows) continue;
    if (const std::string names = CloseOpenWindows(); !names.empty()) Log::Info("[Remote] auto-closed {}", names);
  }
}

std::string AutoCloseWindows(std::string mode) {
  const std::string word = Lower(Trim(mode));
  if (word != "on" && word != "off") throw std::invalid_argument("mode '" + mode + "': use on or off");
  // Both words end the loop that runs, if any; `on` then starts one with the new number. So a
  // second `on` replaces the first loop, and two never close windows side by side.
  ++autoCloseRun;
  if (word == "on") KeepClosingWindows(autoCloseRun).Detach();
  return "auto close " + word;
}

// Counts on instead of going back to 0. From 0, the next `on` would get number 1 again, and an old
// loop with number 1 that still waits would take itself for the present one.
START_UP(ResetStatics, [] { ++autoCloseRun; });
START_UP(AfterFirstScene, [] {
  DebugConsole::Create();
  RemoteCommands::Create();
});

// Without .Name a command is called after its function, as CloseWindows is `close-windows`. This
// one must stay `settle`, for SettleCommand relies on it: under another name, a line from a file
// would make the bridge settle a second time.
DEBUG_COMMAND(&Settle,
              {.Description = "Wait until the game has settled: no loading screen, no world streaming or dungeon block "
                              "loading, the hero alive and controllable, then 5 s and 30 frames more"});
DEBUG_COMMAND(&WaitSeconds, {.Name = "wait", .Description = "Wait <seconds> of real time", .Options = {{"seconds"}}});
DEBUG_COMMAND(
    &Walk,
    {.Description = "Run the hero through the move stick toward n|s|e|w|ne|nw|se|sw or a world bearing in degrees "
                    "(0 = north = +Z, 90 = east = +X) until <metres> are covered or the hero is stuck for 3 s",
     .Options = {{"direction"}, {"metres"}}});
DEBUG_COMMAND(&Wander, {.Description =
                            "Run around in random directions for <seconds>, turning away when stuck, so the hero meets "
                            "enemies and takes hits",
                        .Options = {{"seconds"}}});
DEBUG_COMMAND(&Attack, {.Description = "Press the light attack button <count> times", .Options = {{"count", "1"}}});
DEBUG_COMMAND(&Press, {.Description = "Press a <control> of the gamepad: buttonWest, dpad/up, start",
                       .Options = {{"control"}}});
DEBUG_COMMAND(&GoTo,
              {.Description = "Run to the nearest object with <name> in its name, or to (x, z), within <seconds>",
               .Options = {{"name"}, {"seconds", "90"}}});
DEBUG_COMMAND(&Travel,
              {.Description = "Like go-to, but he fights whom he meets, drinks, and sets out again when he has died",
               .Options = {{"place"}, {"seconds", "180"}}});
DEBUG_COMMAND(&Defeat, {.Description = "Fight all who are within <metres>, rolling, blocking and drinking; those "
                                       "who sleep are <woken-by> a blow on a thing of that name",
                        .Options = {{"metres", "15"}, {"seconds", "120"}, {"woken-by", ""}}});
DEBUG_COMMAND(
    &Fight, {.Description = "Run to the nearest enemy with <name> in its name and attack until one of the two is dead",
             .Options = {{"name", ""}, {"seconds", "90"}}});
// `entry` takes the rest of the line, so it may contain blanks: `use Blacksmith Repair equipment`
// looks for a Blacksmith and picks the entry `Repair equipment`.
DEBUG_COMMAND(
    &Use, {.Description = "Run to the nearest thing of a <name> and use it; of several, by the <entry> that reads so",
           .Options = {{"name"}, {.Name = "entry", .Default = "", .TakesTheRest = true}}});
DEBUG_COMMAND(&Interactions, {.Prefix = "hero", .Description = "Print what he is offered to do where he stands"});
DEBUG_COMMAND(&ThingsToUse, {.Prefix = "hero",
                             .Name = "things",
                             .Description = "Print the names of all that can be used within <metres>",
                             .Options = {{"metres", "20"}}});
DEBUG_COMMAND(&CloseWindows, {.Description = "Close every open window, as the player would before walking on"});
DEBUG_COMMAND(
    &AutoCloseWindows,
    {.Name = "close-windows.auto",
     .Description = "on|off: once a second close every open window, except during a loading screen",
     .Options = {{.Name = "mode", .Default = "on", .AvailableValues = {"on", "off"}}}});
}  // namespace
