#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

#include "engine/scene/component.hpp"

Task<> RoomAwakes(Component& piece) {
  co_await Wait::Until(&piece, [&piece] { return piece.Running(); });
  co_await Wait::NextFrame(&piece);
}
