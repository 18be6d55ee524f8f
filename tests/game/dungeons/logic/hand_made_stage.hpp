// A layout put together by hand, for tests of what lies in its blocks.
#pragma once
#include <deque>
#include <memory>
#include <string>

#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/layout/layout.hpp"

struct HandMadeStage {
  std::deque<BlockMetadata> Templates;  // a deque, since the layout points to them
  std::shared_ptr<::Layout> Layout = std::make_shared<::Layout>(::Layout{.Stage = {1, 1}, .StageSeed = 7});

  // Adds a block below its parent, and returns its metadata, so that the test can put things in.
  BlockMetadata& Add(BlockRole role, int parent = -1, bool onMainPath = true) {
    int index = int(Layout->Blocks.size());
    if (role == BlockRole::Start) Layout->StartIndex = index;
    if (role == BlockRole::End) Layout->EndIndex = index;
    if (role == BlockRole::Exit) Layout->ExitIndex = index;
    if (parent >= 0) Layout->Blocks[size_t(parent)].Children.push_back(index);
    BlockMetadata& block =
        Templates.emplace_back(BlockMetadata{.PrefabGuid = std::to_string(index), .HasBlockScene = true});
    Layout->Blocks.push_back({.Index = index,
                              .Block = &block,
                              .ParentIndex = parent,
                              .Guid = BlockGuids::For(7, std::to_string(index), ""),
                              .Role = role,
                              .IsOnMainPath = onMainPath});
    return block;
  }

  PlacedBlock& operator[](int index) { return Layout->Blocks[size_t(index)]; }
};

// A keep chain that always keeps its object, and one that never does.
inline const std::vector<KeepLink> Stays{{"a", 1}, {"b", 1}}, Goes{{"a", 1}, {"b", 0}};
