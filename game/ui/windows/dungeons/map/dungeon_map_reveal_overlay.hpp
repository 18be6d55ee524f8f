// Shows for a while, over the upper part of the screen, how blocks of the stage become known: one after the other, in a
// wave from where the hero learned of them. It never takes input.
#pragma once
#include <set>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/render/material.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/layout_size.hpp"

class DungeonBlock;
class DungeonMapPicture;
class Sprite;
class UiGroup;
class UiImage;
class UiRawImage;
class UiRect;
struct RevealedBlock;

class DungeonMapRevealOverlay : public Component, public IResized {
 public:
  // The overlay stays while `isShown` returns true, and is destroyed at once when the token is cancelled. If no blocks
  // were revealed, nothing is shown.
  static void Show(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, Callback<bool()> isShown,
                   CancelToken token = {});

  void OnResized() override { FitMap(); }
  void Describe(Fields& f) override;

 private:
  struct Fresh {
    Ref<UiRawImage> Picture;
    float Brightness;  // to which the picture fades
    float Distance;    // from the origin of the wave
  };

  static Task<> ShowAsync(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, Callback<bool()> isShown,
                          CancelToken token);
  Task<> PlayAsync(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, Callback<bool()> isShown, CancelToken token);
  Task<std::vector<Fresh>> PaintMapAsync(std::vector<Ref<DungeonBlock>> revealed, Vec3 origin, CancelToken token);
  UiRawImage& Paint(std::string name, const Bounds& area, const std::vector<RevealedBlock>& blocks) const;
  void PlayWave(const std::vector<Fresh>& wave);
  void AddPlayer(Vec3 origin, const Ptr<Sprite>& icon);
  Bounds AreaOf(const DungeonBlock& block) const;
  Vec2 Normalized(Vec3 world) const;  // from 0 to 1 across the stage
  void FitMap();

  float _alpha = 0.85f;
  int _resolution = 1024;  // across the longer side of the stage
  float _blockMargin = 2;
  double _fadeInSeconds = 0.35, _waveSeconds = 1.6, _blockFadeSeconds = 0.4, _blockSettleSeconds = 0.5,
         _fadeOutSeconds = 0.4;
  float _blockPop = 1.12f;

  Ref<UiGroup> _group;
  Ref<UiRect> _area, _map;
  Ref<UiRawImage> _picture;  // cloned for each picture
  Ref<UiImage> _player;

  Ref<const DungeonMapPicture> _look;  // the map window's, for its material and mesh
  Ptr<Material> _knownMaterial;
  Bounds _stage;
};
