// Tries out how a stage becomes known.
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/map/dungeon_map_memory.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_reveal_overlay.hpp"

static int RevealStage(double seconds) {
  std::vector<Ref<DungeonBlock>> fresh;
  for (const auto& block : DungeonBlock::Instances())
    if (!block->Cache().IsRevealed) fresh.push_back(block);
  for (const auto& block : fresh) block->Cache().IsRevealed = true;
  DungeonMapMemory::NoticeBlocks([](const Guid&) { return true; });
  DungeonMapRevealOverlay::Show(fresh, Facade::Player->Tf().Position(),
                                {Facade::Player.Get(), [until = Time::Now() + seconds] { return Time::Now() < until; }});
  return int(fresh.size());
}
DEBUG_COMMAND(&RevealStage, {.Name = "dungeon.reveal",
                             .Description = "Let the hero know all blocks of the stage, and show it for some <seconds>",
                             .Options = {{"seconds", "6"}}});
