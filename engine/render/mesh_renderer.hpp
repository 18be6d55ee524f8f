// Shows a mesh where its object stands.
#pragma once
#include "engine/render/mesh.hpp"
#include "engine/render/renderer.hpp"

class MeshRenderer : public Renderer {
 public:
  const Ptr<Mesh>& Shape() const { return _shape; }
  void SetShape(Ptr<Mesh> shape);

  Bounds LocalBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  // Returns the value for DrawItem::Still: a number for this mesh at this place, or 0 while the object moves.
  uint32_t NumberOfRest();

  Ptr<Mesh> _shape;
  uint32_t _restNumber = 0, _placeAtRest = 0, _versionAtRest = 0, _restlessFor = 0;
};
