// Looks straight down on a part of the stage, north up, and draws blocks into a texture as flat shapes. Its destructor
// destroys the camera's object, so a routine that is cancelled in the middle of its work leaves no camera behind.
#pragma once
#include "engine/camera/camera.hpp"
#include "engine/render/material.hpp"

class Connector;
class DungeonBlock;
class DungeonBlockCollider;
class Mesh;

class DungeonMapCamera {
 public:
  static constexpr float MapCameraMargin = 5;  // over the highest box, in metres
  static constexpr float KnownBlockBrightness = 0.35f;

  DungeonMapCamera(const Bounds& area, Ptr<Mesh> unitBox);
  ~DungeonMapCamera();
  DungeonMapCamera(const DungeonMapCamera&) = delete;

  // These add shapes to the next picture, which must be drawn in the same frame. A box with a baked outline is drawn as
  // that outline.
  void DrawBlock(const DungeonBlock& block, const Ptr<Material>& look);
  void DrawBox(DungeonBlockCollider& box, const Ptr<Material>& look);
  void DrawConnector(const Connector& connector, const Ptr<Material>& look);

  void Widen(float factor) { _camera->OrthographicSize *= factor; }
  void RenderWithoutFog(const Ptr<Texture>& target);  // draws the added shapes immediately

  const Camera& Eye() const { return *_camera; }

 private:
  Ref<Camera> _camera;
  Ptr<Mesh> _unitBox;
};

// The material for blocks that are known, but weren't visited in this run. Shapes with `mapMaterial` are drawn over it.
Ptr<Material> KnownBlockMaterial(const Material& mapMaterial);

// Whether the map draws this box of a revealed block. A box whose renderer is enabled is always drawn.
bool IsDrawnOnMap(const DungeonBlock& block, DungeonBlockCollider& box);
bool HasRendererOn(const DungeonBlockCollider& box);
