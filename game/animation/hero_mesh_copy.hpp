// A frozen copy of a character in a single material, left at the place where he stood. For afterimages and decoys.
#pragma once
#include "engine/render/mesh_renderer.hpp"

// One copy serves any number of captures: its objects and meshes are made once, and filled anew each time.
class HeroMeshCopy {
 public:
  // Without a parent it stands in the scene of the character.
  explicit HeroMeshCopy(std::string name, Ref<Transform> parent = nullptr) : _name(std::move(name)), _parent(parent) {}
  HeroMeshCopy(const HeroMeshCopy&) = delete;
  ~HeroMeshCopy() { Dispose(); }

  Ref<SceneObject> Root() const { return _root; }                          // null until the first capture
  std::span<const Ref<MeshRenderer>> Renderers() const { return _shown; }  // those of the last capture

  // Returns the root, or null if `hero` is null.
  Ref<SceneObject> Capture(Ref<SceneObject> hero, const Ptr<Material>& material, std::string_view skippedRenderer = {});
  void Hide();
  void Dispose();  // a later capture builds everything anew

 private:
  struct Part {
    Ref<MeshRenderer> Renderer;
    Ptr<Mesh> Baked;
  };
  void Create(Scene& scene);
  void Copy(const Renderer& source, const Ptr<Material>& material);
  Part& NextPart();
  void Place(Part& part, const Ptr<Mesh>& mesh, const Renderer& source, Vec3 scale, const Ptr<Material>& material);

  std::string _name;
  Ref<Transform> _parent;
  Ref<SceneObject> _root;
  std::vector<Ref<Renderer>> _sources;  // only during a capture
  std::vector<Part> _parts;
  std::vector<Ref<MeshRenderer>> _shown;
};
