/*
 * Registers the marker type; hiding itself is done in the header.
 */
#include "game/dungeons/blocks/pieces/dungeon_hidden_at_start.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DungeonHiddenAtStart);
