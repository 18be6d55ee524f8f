// The picture of the stage on the map, and the fog over what the hero hasn't seen of it. Drawing is spread over seven
// frames, and the window may close in any of them.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/component.hpp"

class DungeonMapCamera;
class Mesh;
class UiRawImage;
struct RevealedBlock;

class DungeonMapPicture : public Component {
 public:
  static constexpr float UnitsPerMetre = 25;
  // Widths of the fog in pixels: sharp, blurred once and blurred twice. The map has the last width, too.
  static constexpr int FogResolution = 256, FogResolution2 = 512, FogResolution3 = 1024;
  static void ClearCache();  // frees the textures, which are kept until the hero leaves the stage

  const Ptr<Material>& MapMaterial() const { return _mapMaterial; }
  Ptr<Mesh> BlockMesh() const;  // a cube of one metre, for boxes without a baked outline

  Vec3 Centre() const { return _stage.Center(); }
  Vec2 Size() const;  // in the map's units; zero without a stage

  Task<> RenderMap();
  void TakeBackground(const UiRawImage& background);  // the fog covers the stage with this picture

  void Describe(Fields& f) override;

 private:
  void DrawStage(DungeonMapCamera& camera, const std::vector<RevealedBlock>& blocks) const;
  void DrawRevealed(DungeonMapCamera& camera, const std::vector<RevealedBlock>& blocks) const;

  Ref<UiRawImage> _map, _fog;
  Ptr<Material> _mapMaterial, _blurMaterial;
  Bounds _stage;
};
