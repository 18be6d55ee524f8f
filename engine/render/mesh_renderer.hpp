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
  // A number for its shape at its place, none while it moves.
  uint32_t NumberOfRest();

  Ptr<Mesh> _shape;
  uint32_t _restNumber = 0, _placeAtRest = 0, _versionAtRest = 0, _restlessFor = 0;
};
