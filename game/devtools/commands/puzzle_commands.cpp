// Commands that print what a player hears and sees of puzzles, for automated play.
#include "engine/render/line_renderer.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/world/light_rays/reflecting_light_ray.hpp"
#include "game/world/songs/echo_rings.hpp"
#include "game/world/songs/echo_stone.hpp"

namespace {
// Answers questions about puzzles from objects in the world, so that a script can act on them.
// Objects come from Finding::All, and where one is wanted, the first that fits is taken. Here a
// single comparison serves both wishes: with true it accepts dark stones that have the match
// pattern, with false those that don't. If there is nothing to point at, the commands throw
// instead of returning a position.
Vec3 DarkEchoStone(bool answersRightly) {
  for (const auto stone : Finding::All<EchoStone>("Echo stone"))
    if (!stone->IsLit() && (stone->RingPattern() == EchoRings::MatchPattern) == answersRightly)
      return stone->Tf().Position();
  throw std::invalid_argument("no such stone is dark");
}

int LitEchoStones() {
  return int(std::ranges::count_if(Finding::All<EchoStone>(""), [](auto stone) { return stone->IsLit(); }));
}

Vec3 RayEnd() {
  const auto rays = Finding::All<ReflectingLightRay>("");
  if (rays.empty()) throw std::invalid_argument("no ray shines");
  // A ray can be drawn by several line renderers. The last point of the last one is taken as the
  // end.
  return rays.front()->FindAllBelow<LineRenderer>().back()->Points().back();
}
}  // namespace

DEBUG_COMMAND(&DarkEchoStone, {.Name = "echo.stone",
                               .Description = "Where the nearest dark stone stands whose song is <right>, or isn't",
                               .Options = {{"right"}}});
DEBUG_COMMAND(&LitEchoStones, {.Name = "echo.lit", .Description = "How many echo stones are lit"});
DEBUG_COMMAND(&RayEnd, {.Name = "ray.end", .Description = "Where the nearest ray of light ends"});
