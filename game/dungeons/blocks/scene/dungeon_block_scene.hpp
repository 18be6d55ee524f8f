// Initialises the pieces of a block's scene for the block to which they belong, after the scene has been moved to the
// block's position and before it wakes.
#pragma once
#include <vector>

#include "engine/scene/scene.hpp"

class DungeonBlock;
class DungeonHiddenAtStart;
class IDungeonBlockInitializable;
class NavSurface;

class DungeonBlockScene : public Component {
 public:
  void Initialize(DungeonBlock& block, Ref<Scene> waterScene);

  Ref<Scene> WaterScene() const { return _waterScene; }  // loaded with this one; null if the block has none
  Ref<NavSurface> Navmesh() const { return _navmesh; }
  bool ScopeStateGuids() const { return _scopeStateGuids; }

  template <class T> Ref<T> FindInWaterScene() const {
    if (_waterScene)
      for (auto root : _waterScene->Roots())
        if (Ref<T> found = root->FindBelow<T>(true)) return found;
    return nullptr;
  }

  void Describe(Fields& f) override;

 private:
  void ScopeStateGuidsTo(const DungeonBlock& block);

  // Unless the file lists them, these two hold all components of their type in the scene. Keep them in the scene's
  // order: some random choices depend on it.
  std::vector<Ref<IDungeonBlockInitializable>> _initializables;
  std::vector<Ref<DungeonHiddenAtStart>> _hiddenAtStart;
  Ref<NavSurface> _navmesh;
  bool _scopeStateGuids = false;  // whether torches, gates and so on have a separate state in each placed block
  Ref<Scene> _waterScene;
};
