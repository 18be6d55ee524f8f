// Commands that start and end the game, move the hero and print what is in the world.
#include <atomic>
#include <cstdlib>

#include "engine/core/application.hpp"
#include "engine/core/wait.hpp"
#include "engine/platform/files.hpp"
#include "game/app/menu/menu.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace {
// Moves and turns the hero, measures and counts objects, and ends the program in an orderly or an
// abrupt way. A place is first parsed as a point and otherwise taken as a name: here that of a
// teleport point, in PositionOf that of the nearest object. Face, Warp and DistanceTo all rely on
// PositionOf. DieLater starts a detached task that waits and then either ends the process or
// installs a hook that does so at a later change of a file.
Task<> Teleport(std::string place) {
  const auto point = Finding::Point::Parse(place);
  if (!point) return DebugTeleportPoint::Teleport(place);
  // The point is resolved again inside the callback, not now, and the callback ignores the
  // position it is given. It holds its own copy of the point, because it may run after this
  // function has returned.
  return DebugTeleportPoint::Teleport(point->Position,
                                      {&RemoteHero::RequireHero(), [point](Vec3) { return point->Resolved(); }});
}

Vec3 PositionOf(std::string_view place) {
  const auto point = Finding::Point::Parse(place);
  return point ? point->Resolved() : Finding::Nearest(place).Position();
}

void Face(std::string place) {
  Transform& hero = RemoteHero::RequireHero().Tf();
  // Dropping the height keeps the hero upright when the place is higher or lower. If he stands
  // right at it, no direction is left and he keeps his rotation.
  const Vec3 way = Flat(PositionOf(place) - hero.Position());
  if (way != Vec3::Zero) hero.SetRotation(Quat::Look(Normalized(way)));
}

void Warp(std::string place, float metres) {
  Player& hero = RemoteHero::RequireHero();
  // This must be read before the warp, since it depends on where the hero stood. With the goal at
  // x = 10, the hero at x = 0 and 3 metres, back is -1 along x, so he lands near x = 7 and looks
  // towards the goal.
  const Vec3 goal = PositionOf(place), back = Normalized(Flat(hero.Tf().Position() - goal));
  // With no metres the goal is used as it is, without a search for ground, and the hero keeps his
  // rotation.
  hero.Mover().Warp(metres > 0 ? Finding::GroundNear(goal + back * metres) : goal);
  if (metres > 0 && back != Vec3::Zero) hero.Tf().SetRotation(Quat::Look(-back));
}

Vec3 Where(std::string name) { return Finding::Nearest(name).Position(); }
float DistanceTo(std::string place) { return Distance(PositionOf(place), RemoteHero::RequireHero().Tf().Position()); }

// Doesn't count objects inside another object with this name: the names of parts often contain that of the whole.
int CountObjects(std::string name, float metres) {
  // Climbs through all parents, so a part is left out at any depth, even if the whole is itself
  // too far away to be counted.
  return int(std::ranges::count_if(Finding::All<Transform>(name), [&](auto one) {
    for (const Transform* above = one->Parent(); above; above = above->Parent())
      if (Finding::IsCalled(above->Object(), name)) return false;
    return Finding::DistanceFromHero(*one) <= metres;
  }));
}

// A negative seed wraps to a large unsigned number, so it is as usable as any other.
void Seed(int64_t seed) { Random::Seed(uint64_t(seed)); }

// Only sets a flag and returns, so the command can still give its answer.
std::string Quit() {
  Application::Quits = true;
  return "quitting";
}

// It is global because the hook below captures nothing, and atomic so that the count stays right
// if several threads change files.
std::atomic<int> changesToLive;

// Ends the game as a phone does when it needs the memory: nothing is saved, and no event is raised.
[[noreturn]] void Die() {
  // By the convention of Unix shells, 128 + 9 stands for a process ended by SIGKILL. The call
  // below runs no destructors and no exit handlers.
  constexpr int AsIfKilled = 137;
  std::_Exit(AsIfKilled);
}
Task<> DieAfter(float seconds, int changes) {
  co_await Wait::Seconds(seconds, {}, Clock::Real);
  if (changes <= 0) Die();
  // The counter must be set before the hook, or a change in between would find 0 and end the game
  // early. With 3 changes, the first two go through and the game ends before the third.
  changesToLive = changes;
  Files::BeforeChange = [] {
    if (--changesToLive <= 0) Die();
  };
}
void DieLater(float seconds, int changes) { DieAfter(seconds, changes).Detach(); }
}  // namespace

DEBUG_COMMAND(&Menu::PressPlay,
              {.Prefix = "menu", .Name = "play", .Description = "Press Play as soon as a player could"});
DEBUG_COMMAND(&DebugTeleportPoint::ListTpPoints, {.Description = "Print the names of all teleport points"});
DEBUG_COMMAND(&Teleport, {.Description = "Take the hero to a teleport <point>, or to (x, z) or (x, y, z)",
                          .Options = {{.Name = "point", .DynamicValuesProviderCommandNames = {"list-tp-points"}}}});
DEBUG_COMMAND(&Warp, {.Description = "Put the hero at once at a <place> that is loaded, or so many <metres> before it",
                      .Options = {{"place"}, {"metres", "0"}}});
DEBUG_COMMAND(&Face, {.Description = "Turn the hero to a <place>: a name or a point", .Options = {{"place"}}});
DEBUG_COMMAND(&Where, {.Description = "Print where the nearest object of a <name> is", .Options = {{"name"}}});
DEBUG_COMMAND(&DistanceTo,
              {.Name = "distance", .Description = "Print how far a <place> is from the hero", .Options = {{"place"}}});
DEBUG_COMMAND(&CountObjects, {.Name = "count",
                              .Description = "Print how many active objects of a <name> are within <metres>",
                              .Options = {{"name"}, {"metres", "30"}}});
DEBUG_COMMAND(&Seed, {.Description = "Start the game's chance anew", .Options = {{"seed"}}});
DEBUG_COMMAND(&Quit, {.Description = "Save and end the program"});
DEBUG_COMMAND(&DieLater, {.Prefix = "quit",
                          .Name = "killed",
                          .Description = "Go on, and after so many <seconds>, before the next of so many <changes> of "
                                         "the disk, end as if the system had killed the game",
                          .Options = {{"seconds", "0"}, {"changes", "0"}}});
