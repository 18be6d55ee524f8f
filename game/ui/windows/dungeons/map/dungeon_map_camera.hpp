// Looks straight down on a part of the stage, north up, and draws blocks into a texture as flat shapes. It goes with
// its owner, also when a routine ends in the middle of its work.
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

  // These wait for the next picture. A baked outline is drawn in place of a box.
  void DrawBlock(const DungeonBlock& block, const Ptr<Material>& look);
  void DrawBox(DungeonBlockCollider& box, const Ptr<Material>& look);
  void DrawConnector(const Connector& connector, const Ptr<Material>& look);

  void Widen(float factor) { _camera->OrthographicSize *= factor; }
  void RenderWithoutFog(const Ptr<Texture>& target);  // all of it, now

  const Camera& Eye() const { return *_camera; }

 private:
  Ref<Camera> _camera;
  Ptr<Mesh> _unitBox;
};

// The material of blocks that are only known. What is drawn with the other one covers it.
Ptr<Material> KnownBlockMaterial(const Material& mapMaterial);

// Whether the map draws this box of a block that it shows. One whose renderer is on can always be seen.
bool IsDrawnOnMap(const DungeonBlock& block, DungeonBlockCollider& box);
bool HasRendererOn(const DungeonBlockCollider& box);
