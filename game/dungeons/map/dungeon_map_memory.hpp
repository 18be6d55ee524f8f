// What the hero has found of the stage that he is in: doors, keys, relics and the like. He notices what he comes near
// to in a room that he has entered, and his save keeps it for later attempts at the same layout. Nothing is
// noticed on the endless floor.
#pragma once
#include <functional>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/math/vector.hpp"
#include "game/dungeons/logic/map/map_markers.hpp"

namespace DungeonMapMemory {
struct View {
  MapMarkerKind Kind;
  Vec3 Position;
  MapMarkerLook Look;
};
std::vector<View> Collect();  // the markers that the map shows, even after the run

void NoticeVisible();  // what is near the hero; during a run it is called four times a second
void NoticeBlocks(const std::function<bool(const Guid& block)>& reveals);  // all that is in the revealed blocks
}  // namespace DungeonMapMemory
