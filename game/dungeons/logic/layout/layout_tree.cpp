/*
 * Grows a tree of blocks one at a time and converts it to a layout. Adding a block and replacing a
 * leaf share one fitting step, which lines up two connectors and rejects a block that overlaps
 * another in the tree. A failed fit leaves the tree as it was. Restart must come first, since
 * everything else needs a root. The conversion renumbers the nodes depth first, so indices in the
 * layout differ from those in the tree.
 */
#include "game/dungeons/logic/layout/layout_tree.hpp"

#include <algorithm>

#include "game/dungeons/logic/layout/block_guids.hpp"

BlockTemplate::BlockTemplate(const BlockMetadata& block) : Block(&block) {
  bool first = true;
  for (const auto* boxes : {&block.Boxes, &block.SpacerBoxes})
    for (const LayoutBox& box : *boxes) {
      // Starts from the first box, because a zero box would stretch the bounds to the origin: one
      // box from 5000 to 9000 on X must give just that. Without boxes the bounds stay zero.
      if (std::exchange(first, false)) Bounds = box;
      Bounds.Min = {std::min(Bounds.Min.X, box.Min.X), std::min(Bounds.Min.Y, box.Min.Y),
                    std::min(Bounds.Min.Z, box.Min.Z)};
      Bounds.Max = {std::max(Bounds.Max.X, box.Max.X), std::max(Bounds.Max.Y, box.Max.Y),
                    std::max(Bounds.Max.Z, box.Max.Z)};
    }
}

void LayoutTree::Restart(const BlockTemplate& start) {
  _nodes.clear();
  _nodes.push_back({.Template = &start, .Bounds = start.Bounds});
}

bool LayoutTree::TryAdd(const BlockTemplate& block, int parent, int connector, BlockRole role) {
  auto node = Fit(block, parent, connector, role);
  if (node) _nodes.push_back(*node);
  return node.has_value();
}

// Must run while the last node still ends the main path, before branches are added. The root's
// parent of -1 ends the walk.
void LayoutTree::MarkMainPath() {
  for (int node = Size() - 1; node >= 0; node = (*this)[node].Parent) _nodes[size_t(node)].OnMainPath = true;
}

bool LayoutTree::IsOpenExit(int node, int connector) const {
  const Node& parent = (*this)[node];
  // The start has entry connector -1, so none of its exits is ruled out as an entry. Children come
  // later in the list than their parent, so the search begins after the node.
  return parent.Connectors()[size_t(connector)].IsExit() && parent.EntryConnector != connector &&
         std::none_of(_nodes.begin() + node + 1, _nodes.end(),
                      [&](const Node& other) { return other.Parent == node && other.ParentConnector == connector; });
}

bool LayoutTree::TryReplaceLeaf(int leaf, const BlockTemplate& block, BlockRole role) {
  // The old leaf is ignored, or the new block would collide with the one it replaces. Children
  // would keep their old offsets, hence leaves only.
  auto node = Fit(block, (*this)[leaf].Parent, (*this)[leaf].ParentConnector, role, leaf);
  if (node) _nodes[size_t(leaf)] = *node;
  return node.has_value();
}

std::optional<LayoutTree::Node> LayoutTree::Fit(const BlockTemplate& block, int parent, int connector, BlockRole role,
                                                int ignored) const {
  const LayoutConnector& exit = (*this)[parent].Connectors()[size_t(connector)];
  const auto& connectors = block.Block->Connectors;
  // Blocks aren't turned, so the entrance must already face the exit. Only the first such entrance
  // is tried.
  auto entry = std::ranges::find_if(connectors, [facing = Opposite(exit.Facing)](const LayoutConnector& own) {
    return own.IsEntrance() && own.Facing == facing;
  });
  if (entry == connectors.end()) return std::nullopt;

  // Brings both connectors to one point: a parent at Z 10000 with its exit at 5000, and an
  // entrance at -5000, give 10000 + 5000 + 5000 = 20000.
  Int3 offset = (*this)[parent].Offset + exit.Position - entry->Position;
  Node node{&block,
            offset,
            block.Bounds.Offset(offset),
            parent,
            connector,
            int(entry - connectors.begin()),
            role,
            (*this)[parent].Depth + 1};
  for (int i = 0; i < Size(); ++i)
    if (i != ignored && Overlap(node, (*this)[i])) return std::nullopt;
  return node;
}

bool LayoutTree::Overlap(const Node& a, const Node& b) const {
  auto meet = [&](const LayoutBox& one, const LayoutBox& other, bool footprint) {
    return footprint ? one.OverlapsFootprint(other, _toleranceMm) : one.Overlaps(other, _toleranceMm);
  };
  // The bounds enclose all boxes, so if they don't meet, no boxes do. The footprint test ignores
  // height and so also covers the spacer tests below.
  if (!meet(a.Bounds, b.Bounds, _noStacking)) return false;

  // Moving a's boxes into b's coordinates saves moving both lists.
  Int3 between = a.Offset - b.Offset;
  auto anyMeet = [&](const std::vector<LayoutBox>& ofA, const std::vector<LayoutBox>& ofB, bool footprint) {
    return std::ranges::any_of(ofA, [&](const LayoutBox& own) {
      LayoutBox moved = own.Offset(between);
      return std::ranges::any_of(ofB, [&](const LayoutBox& other) { return meet(moved, other, footprint); });
    });
  };
  const BlockMetadata &first = *a.Template->Block, &second = *b.Template->Block;
  // Spacers are compared with the other block's boxes, not with its spacers, so two spacers may
  // overlap. Their height counts even with no stacking.
  return anyMeet(first.Boxes, second.Boxes, _noStacking) || anyMeet(first.SpacerBoxes, second.Boxes, false) ||
         anyMeet(first.Boxes, second.SpacerBoxes, false);
}

Layout LayoutTree::ToLayout(StageKey stage, uint64_t stageSeed, int attempt) const {
  std::vector<std::vector<int>> children(_nodes.size());
  for (int i = 1; i < Size(); ++i) children[size_t((*this)[i].Parent)].push_back(i);

  Layout layout{.Stage = stage, .StageSeed = stageSeed, .Attempts = attempt};
  layout.Blocks.reserve(_nodes.size());
  std::vector<int> placedAs(_nodes.size(), -1), open{0};
  while (!open.empty()) {
    int at = open.back(), index = int(layout.Blocks.size());
    open.pop_back();
    placedAs[size_t(at)] = index;

    const Node& node = (*this)[at];
    PlacedBlock placed{.Index = index,
                       .Block = node.Template->Block,
                       .Offset = node.Offset,
                       .ParentConnector = node.ParentConnector,
                       .EntryConnector = node.EntryConnector,
                       .TreeAddress = "0",
                       .Depth = node.Depth,
                       .Role = node.Role,
                       .IsOnMainPath = node.OnMainPath};
    if (node.Parent >= 0) {
      // A parent leaves the stack before its children are pushed, so its new index is known here.
      placed.ParentIndex = placedAs[size_t(node.Parent)];
      PlacedBlock& parent = layout.Blocks[size_t(placed.ParentIndex)];
      // The address lists the connectors from the start: "0.2.1" hangs from connector 1 of the
      // block on connector 2 of the start.
      placed.TreeAddress = fmt::format("{}.{}", parent.TreeAddress, node.ParentConnector);
      parent.Children.push_back(index);
    }
    placed.Guid = BlockGuids::For(stageSeed, placed.TreeAddress, placed.PrefabGuid());
    if (node.Role == BlockRole::Start) layout.StartIndex = index;
    if (node.Role == BlockRole::End) layout.EndIndex = index;
    if (node.Role == BlockRole::Exit) layout.ExitIndex = index;
    layout.Blocks.push_back(std::move(placed));

    auto& next = children[size_t(at)];
    // Sorting makes the numbering depend on the connectors, not on the order in which children
    // were added.
    std::ranges::sort(next, std::greater(), [&](int child) { return (*this)[child].ParentConnector; });
    open.insert(open.end(), next.begin(), next.end());  // the smallest connector comes next
  }
  layout.Hash = LayoutHash::Of(layout);
  return layout;
}
