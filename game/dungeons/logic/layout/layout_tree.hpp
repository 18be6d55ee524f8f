// The tree of blocks from which a layout is made: finds out where blocks fit, and turns the finished tree into a
// layout.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "game/dungeons/logic/layout/layout.hpp"

struct BlockTemplate {
  const BlockMetadata* Block;
  LayoutBox Bounds;  // around all its boxes, to skip blocks that are far apart
  int Room = 0;      // copies of one room share a number
  bool InStageBefore = false;

  explicit BlockTemplate(const BlockMetadata& block);
};
using BlockTemplates = std::vector<BlockTemplate*>;

class LayoutTree {
 public:
  struct Node {
    const BlockTemplate* Template;
    Int3 Offset;
    LayoutBox Bounds;  // in the stage
    int Parent = -1, ParentConnector = -1, EntryConnector = -1;
    BlockRole Role = BlockRole::Start;
    int Depth = 0;
    bool OnMainPath = false;

    std::span<const LayoutConnector> Connectors() const { return Template->Block->Connectors; }
  };

  LayoutTree(int overlapToleranceMm, bool noStacking) : _toleranceMm(overlapToleranceMm), _noStacking(noStacking) {}

  // The first node, the start, is the root; each later one comes after its parent.
  const std::vector<Node>& Nodes() const { return _nodes; }
  const Node& operator[](int node) const { return _nodes[size_t(node)]; }
  int Size() const { return int(_nodes.size()); }

  void Restart(const BlockTemplate& start);
  bool TryAdd(const BlockTemplate& block, int parent, int connector, BlockRole role);
  void CutFrom(int node) { _nodes.erase(_nodes.begin() + node, _nodes.end()); }
  void MarkMainPath();  // from the last node up to the start

  // Whether a child could hang from the connector, and none does yet.
  bool IsOpenExit(int node, int connector) const;

  // Replaces a leaf by another block, if that fits there.
  bool TryReplaceLeaf(int node, const BlockTemplate& block, BlockRole role);
  // Replaces a block by one of the same shape.
  void Swap(int node, const BlockTemplate& twin) { _nodes[size_t(node)].Template = &twin; }

  Layout ToLayout(StageKey stage, uint64_t stageSeed, int attempt) const;

 private:
  std::optional<Node> Fit(const BlockTemplate& block, int parent, int connector, BlockRole role,
                          int ignored = -1) const;
  bool Overlap(const Node& a, const Node& b) const;

  std::vector<Node> _nodes;
  int _toleranceMm;
  bool _noStacking;
};
