// The head of a block's scene. Once the scene stands where the block was placed, and before it wakes, this tells its
// pieces to which block they belong.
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

  Ref<Scene> WaterScene() const { return _waterScene; }  // that was loaded with this one, if any was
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

  // In the scene's order, on which some of what is rolled depends. Left out: all that are there.
  std::vector<Ref<IDungeonBlockInitializable>> _initializables;
  std::vector<Ref<DungeonHiddenAtStart>> _hiddenAtStart;
  Ref<NavSurface> _navmesh;
  bool _scopeStateGuids = false;  // torches, gates and the like remember what they are for each placing apart
  Ref<Scene> _waterScene;
};
