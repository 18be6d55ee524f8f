#include "engine/render/mesh_renderer.hpp"

#include "engine/data/types.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(MeshRenderer);

void MeshRenderer::SetShape(Ptr<Mesh> shape) {
  _shape = std::move(shape);
  _versionAtRest = 0;
  BoundsChanged();
}

Bounds MeshRenderer::LocalBounds() const { return _shape ? _shape->Box() : Bounds(); }

void MeshRenderer::Collect(SceneItems& items) {
  if (!_shape || _shape->SubMeshes.empty()) return;
  const Mat4& place = Tf().ToWorldMatrix();
  items.AddMesh(*this, *_shape, place, {.Still = NumberOfRest()});
}

// An object that has never been seen moving counts as standing still.
uint32_t MeshRenderer::NumberOfRest() {
  constexpr uint32_t Settling = 30;  // after a move, it counts as still once it was drawn this many times unmoved
  static uint32_t last = 0;
  if (_placeAtRest == Tf().Changes() && _versionAtRest == _shape->Version()) {
    if (_restlessFor > 0) --_restlessFor;
  } else {
    _restlessFor = _restNumber ? Settling : 0;
    _restNumber = ++last;
    _placeAtRest = Tf().Changes();
    _versionAtRest = _shape->Version();
  }
  return _restlessFor > 0 ? 0 : _restNumber;
}

void MeshRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("mesh", _shape);
}
