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
  Ptr<Mesh> _shape;
};
