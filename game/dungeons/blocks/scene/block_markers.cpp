/*
 * Registers the three marker types, whose code is in the header.
 */
#include "game/dungeons/blocks/scene/block_markers.hpp"

REGISTER_TYPE(DungeonBlockCap);
REGISTER_TYPE(DungeonBlockSpacer);
REGISTER_TYPE(DungeonWallFoundation);
