// Shows a mesh that follows bones.
#pragma once
#include "engine/render/mesh.hpp"
#include "engine/render/renderer.hpp"

class SkinnedRenderer : public Renderer {
 public:
  SkinnedRenderer() { AlwaysFindBounds(); }  // bones move without the object
  std::vector<Ref<Transform>> Bones;         // in the order of the mesh; null ones stand where the renderer does
  Ref<Transform> RootBone;                   // the bounds move with it
  float Reach = 0;                           // how far any pose reaches from RootBone; 0: guessed from the mesh's size
  bool UpdatesOffScreen = false;             // for animators: its pose matters even when nobody sees it

  const Ptr<Mesh>& Shape() const { return _shape; }
  void SetShape(Ptr<Mesh> shape);

  float Blend(int shape) const;  // weights of blend shapes, 0 to 100
  void SetBlend(int shape, float weight);

  Vec3 VertexInWorld(uint32_t vertex) const;  // as the bones carry it now, without blend shapes

  // Stores the mesh in its present pose, in the space of this object. That space has the object's scale only if
  // `withScale`; otherwise the mesh keeps its size in the world.
  void Bake(Mesh& into, bool withScale = false) const;

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  // All that the bounds of a figure depend on. They are cached, since most figures of a large world stand still.
  struct Stance {
    Ref<Transform> Root;
    uint32_t RootChanges = 0, OwnChanges = 0;
    float Reach = 0;
    bool operator==(const Stance&) const = default;
  };

  Bounds FindBounds() const;
  Mat4 BoneMatrix(size_t bone) const;  // from the mesh into the world
  void Bend(std::vector<Vec3>& positions, std::vector<Vec3>& normals) const;

  Ptr<Mesh> _shape, _bent;  // _bent has the blend shapes applied; null until it is needed
  std::vector<float> _blends;
  mutable Stance _stanceOfBounds;
  mutable Bounds _bounds;
};
