// Hides what the hero has never seen. If the settings say so, it also fades what he saw only before this session.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/component.hpp"

class ImageRChannelClickThreshold;
class UiRawImage;
class Window_Map;

struct FogMask : Shared {
  Ptr<Texture> Sharp;    // 255 where there is fog
  Ptr<Texture> Blurred;  // for the shaders: its alpha is the fog
};

// Its two masks outlive the window. Workers never write them: they return new pixels, which the main thread adds. So
// the window may be destroyed and the cache cleared at any moment.
class MapFog : public Component {
 public:
  // Widths of the masks in pixels: sharp, blurred once and blurred twice.
  static constexpr int FogResolution = 128, FogResolution2 = 256, FogResolution3 = 512;
  static constexpr Name FogProperty = "_MapFog", SessionFogProperty = "_MapSessionFog",
                        SessionFogMatrixProperty = "_MapSessionFogMatrix";

  static void ClearCache();
  static void StartNewSession();
  static void NoticeVisited(Vec2Int cell);

  void Begin();
  void TakeColourOfWindow();
  Task<> RevealAllAreasAsync();

  void Describe(Fields& f) override;

 private:
  Task<> Reveal(Ptr<FogMask> mask, std::vector<Vec2Int> cells, std::vector<RectInt> rects);
  void BlurFog(FogMask& mask) const;
  float Ratio() const;  // height divided by width
  void ApplySessionFog() const;
  void UpdateSessionFogMatrix() const;

  Ref<Window_Map> _map;
  Ref<UiRawImage> _fog;
  Ref<ImageRChannelClickThreshold> _fogRaycast;
  Ptr<Material> _blurMaterial;
  Ptr<FogMask> _explored, _visited;
};
