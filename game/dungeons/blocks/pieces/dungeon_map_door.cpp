/*
 * Registers the door marker, whose metadata entry the header builds.
 */
#include "game/dungeons/blocks/pieces/dungeon_map_door.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DungeonMapDoor);
