// A command that reveals a stage on its map, as the oracle does.
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/cave/hewn_cave_oracle.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_reveal_overlay.hpp"

// Lets the oracle reveal the stage, then hands the blocks that it returns to the map's overlay,
// with the hero's position as it is now, and answers with their number. The overlay also gets the
// player and a condition that holds until `seconds` have passed: called at time 100 with the
// default of 6, it turns false at 106.
static int RevealStage(double seconds) {
  const std::vector<Ref<DungeonBlock>> fresh = HewnCaveOracle::RevealStage();
  DungeonMapRevealOverlay::Show(
      fresh, Facade::Player->Tf().Position(),
      {Facade::Player.Get(), [until = Time::Now() + seconds] { return Time::Now() < until; }});
  return int(fresh.size());
}
DEBUG_COMMAND(&RevealStage, {.Name = "dungeon.reveal",
                             .Description = "Let the hero know all blocks of the stage, and show it for some <seconds>",
                             .Options = {{"seconds", "6"}}});
