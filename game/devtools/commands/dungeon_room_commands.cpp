// Commands that decide what the next rooms of a dungeon hold.
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/dungeons/logic/rooms/guarded_chests.hpp"

namespace {
void ForceChestTier(std::optional<GuardedChestTier> tier) { GuardedChests::DebugForce = tier; }
void ForceBranchFamily(std::string family) { DungeonGenerator::ForcedBranchFamily = std::move(family); }
}  // namespace

DEBUG_COMMAND(&ForceChestTier, {.Prefix = "dungeon",
                                .Name = "chest-tier",
                                .Description = "Every spot of guarded chests has a Wooden or Silver one, or None",
                                .Options = {{"tier", ""}}});
DEBUG_COMMAND(&ForceBranchFamily,
              {.Prefix = "dungeon",
               .Name = "branch-family",
               .Description = "The side branches of the next stages belong to the family with this part of a name",
               .Options = {{"family", ""}}});
