/*
 * Hands itself to Facade on creation, where other code can find it.
 */
#include "game/world/props/default_player_spawn_point.hpp"

#include "engine/data/types.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DefaultPlayerSpawnPoint);

void DefaultPlayerSpawnPoint::OnCreated() { Facade::DefaultPlayerSpawnPoint = this; }
