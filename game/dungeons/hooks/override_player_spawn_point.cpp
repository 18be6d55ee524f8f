/*
 * Makes itself the dungeon's spawn point on creation, replacing any earlier one.
 */
#include "game/dungeons/hooks/override_player_spawn_point.hpp"

#include "game/services/facade.hpp"

REGISTER_TYPE(OverridePlayerSpawnPoint);

void OverridePlayerSpawnPoint::OnCreated() { Facade::DungeonPlayerSpawnPoint = this; }
