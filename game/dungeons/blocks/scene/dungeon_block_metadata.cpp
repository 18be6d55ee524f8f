/*
 * Completes the baked record on the first call of ToLogic with two facts read from the template,
 * its name and whether it has a beast den.
 */
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"

#include "game/dungeons/blocks/dungeon_beast_den.hpp"

REGISTER_TYPE(DungeonBlockMetadata);

const BlockMetadata& DungeonBlockMetadata::ToLogic() {
  if (std::exchange(_isComplete, true)) return _baked;
  _baked.Name = Object().Name;
  _baked.BeastDen = bool(Find<DungeonBeastDen>());
  return _baked;
}
