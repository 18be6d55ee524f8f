// Commands that start and end the game, move the hero and fill or empty the world.
#include "engine/core/application.hpp"
#include "game/app/menu/menu.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace {
Task<> Teleport(std::string point) { return DebugTeleportPoint::Teleport(point); }

Task<std::string> Spawn(std::string address, float metres) {
  const Transform& hero = RemoteHero::RequireHero().Tf();
  const Place ahead = Place::At(hero.Position() + hero.Forward() * metres, Quat::Look(-hero.Forward()));
  co_return "spawned " + (co_await Assets::Spawn(address, ahead))->Name;
}

std::string KillEnemies(float metres) {
  const Vec3 hero = RemoteHero::RequireHero().Tf().Position();
  int killed = 0;
  for (auto enemy : Scenes::FindAll<AI>())
    if (enemy && enemy->Health()->IsAlive() && Distance(enemy->Tf().Position(), hero) <= metres)
      enemy->Health()->Kill(), killed += !enemy->Health()->IsAlive();
  return fmt::format("killed {}", killed);
}

void Seed(int64_t seed) { Random::Seed(uint64_t(seed)); }

std::string Quit() {
  Application::Quits = true;
  return "quitting";
}
}  // namespace

DEBUG_COMMAND(&Menu::PressPlay,
              {.Prefix = "menu", .Name = "play", .Description = "Press Play as soon as a player could"});
DEBUG_COMMAND(&DebugTeleportPoint::ListTpPoints, {.Description = "Print the names of all teleport points"});
DEBUG_COMMAND(&Teleport, {.Description = "Take the hero to a teleport <point>",
                          .Options = {{.Name = "point", .DynamicValuesProviderCommandNames = {"list-tp-points"}}}});
DEBUG_COMMAND(&Spawn, {.Description = "Make the template of an <address> so many <metres> before the hero",
                       .Options = {{"address"}, {"metres", "4"}}});
DEBUG_COMMAND(&KillEnemies,
              {.Description = "Kill all enemies within <metres> of the hero", .Options = {{"metres", "20"}}});
DEBUG_COMMAND(&Seed, {.Description = "Start the game's chance anew", .Options = {{"seed"}}});
DEBUG_COMMAND(&Quit, {.Description = "Save and end the program"});
