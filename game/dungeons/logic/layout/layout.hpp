// The floor plan of one stage: a tree of placed blocks. The main path leads from the start to the end block and the
// exit behind it; side branches are closed by dead ends.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/stage_key.hpp"

struct PlacedBlock {
  int Index = 0;                         // in Layout::Blocks
  const BlockMetadata* Block = nullptr;  // in the catalogue; never null in a layout that was built
  Int3 Offset;                           // of the block's origin in the stage
  int ParentIndex = -1, ParentConnector = -1, EntryConnector = -1;  // -1 for the start
  std::string TreeAddress;  // "0.2.1" hangs from connector 1 of the block on connector 2 of the start
  int Depth = 0;            // steps from the start
  ::Guid Guid;
  BlockRole Role = BlockRole::Start;
  bool IsOnMainPath = false;
  std::vector<int> Children;  // sorted by the connector from which they hang

  std::string_view PrefabGuid() const { return Block ? std::string_view(Block->PrefabGuid) : std::string_view(); }
};

struct Layout {
  StageKey Stage;
  uint64_t StageSeed = 0;
  std::vector<PlacedBlock> Blocks;  // depth first from the start, each after its parent
  int StartIndex = -1, EndIndex = -1, ExitIndex = -1;
  int Attempts = 0;   // how many it took
  uint64_t Hash = 0;  // LayoutHash::Of, once built

  const PlacedBlock* End() const { return EndIndex < 0 ? nullptr : &Blocks[size_t(EndIndex)]; }
  const PlacedBlock* Exit() const { return ExitIndex < 0 ? nullptr : &Blocks[size_t(ExitIndex)]; }

  std::vector<int> MainPath() const;  // from the start to the exit, or to the end block when there is no exit
  int LowestPointMm() const;          // of all solid boxes; 0 if there are none
};

namespace LayoutHash {
// Two layouts of one seed with the same hash have the same blocks at the same places.
uint64_t Of(const Layout& layout);
}  // namespace LayoutHash

namespace StagePassages {
// How the hero arrives from the stage before; by a door if `stageBefore` is null.
StagePassage ArrivalAfter(const Layout* stageBefore);
}  // namespace StagePassages
