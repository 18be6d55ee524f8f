// While the hero is in one of the block's boxes, the walls of that box on the camera's side are hidden.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class Collider;
class DungeonBlockCollider;
class Renderer;

class DungeonBlockWallHider : public Component, public IDungeonBlockInitializable {
 public:
  struct Face {   // a side of one box; several sides may share a renderer
    int Box = 0;  // the index of the box among the block's colliders
    Vec3 Outward;
    std::vector<int> Renderers;  // indices into the hider's list
    void Describe(Fields& f);
  };
  const std::vector<Ref<Renderer>>& Renderers() const { return _renderers; }
  const std::vector<Face>& Faces() const { return _faces; }
  bool Hides(const Renderer& renderer) const;  // at the moment

  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  void OnBoxEnter(int box, Collider& other);
  void OnBoxExit(int box, Collider& other);
  void Hide(int box);
  void Show(int box);
  void Count(const Face& face, int change);

  std::vector<Ref<Renderer>> _renderers;
  std::vector<Face> _faces;
  std::vector<int> _hideCounts;  // by how many faces each renderer is hidden
  std::vector<bool> _faceHidden;
  std::vector<Ref<DungeonBlockCollider>> _colliders;
  std::vector<Subscription> _contacts;
};
