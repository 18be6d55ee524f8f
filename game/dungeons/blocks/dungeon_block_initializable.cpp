#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

#include "engine/scene/component.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"

Guid PlacedDungeonBlock::IdOf(const Guid& piece) const {
  return InstanceGuid ? BlockGuids::Scoped(InstanceGuid, piece) : piece;
}

Task<> RoomAwakes(Component& piece) {
  co_await Wait::Until(&piece, [&piece] { return piece.Running(); });
  co_await Wait::NextFrame(&piece);
}
