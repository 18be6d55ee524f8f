// A component on the root of a block's template. It has all data of the block that the plan of a stage uses. The baker
// fills it in.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

class DungeonBlockMetadata : public Component {
 public:
  const std::string& PrefabGuid() const { return _baked.PrefabGuid; }
  const std::string& SceneHash() const { return _baked.SceneHash; }
  int MetadataVersion() const { return _baked.MetadataVersion; }

  // Returns the same record each time. It has the template's own name.
  const BlockMetadata& ToLogic();
  void Take(BlockMetadata measured) { _baked = std::move(measured); }

  void Describe(Fields& f) override { _baked.Describe(f); }

 private:
  BlockMetadata _baked{.MetadataVersion = 0};
  bool _isComplete = false;
};
