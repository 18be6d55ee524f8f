#include "game/dungeons/blocks/dungeon_beast_den.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(DungeonBeastDen);
