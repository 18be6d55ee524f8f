/*
 * Makes itself the dungeon's player spawn point when created, replacing an earlier one.
 */
#include "game/dungeons/rules/override_player_spawn_point.hpp"

#include "game/app/facade.hpp"

REGISTER_TYPE(OverridePlayerSpawnPoint);

void OverridePlayerSpawnPoint::OnCreated() { Facade::DungeonPlayerSpawnPoint = this; }
