// Moves what older saves keep of a dungeon's week and daily chests from Dungeons to DungeonMeta.
#pragma once
#include "game/save/schema/hero/progress.hpp"

namespace DungeonMetaMigration {
void Migrate(Progress& progress);  // once: the old sections are forgotten then
}
