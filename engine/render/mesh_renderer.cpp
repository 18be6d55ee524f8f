#include "engine/render/mesh_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(MeshRenderer);

void MeshRenderer::SetShape(Ptr<Mesh> shape) {
  _shape = std::move(shape);
  BoundsChanged();
}

Bounds MeshRenderer::LocalBounds() const { return _shape ? _shape->Box() : Bounds(); }

void MeshRenderer::Collect(SceneItems& items) {
  if (_shape && !_shape->SubMeshes.empty()) items.AddMesh(*this, *_shape, Tf().ToWorldMatrix());
}

void MeshRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("mesh", _shape);
}
