// The title picture: flat layers of a dungeon's gate that sway by torchlight, until the camera flies in through it.
#pragma once
#include <vector>

#include "game/app/logo/splash_motes.hpp"

class FloorShear;
class Sprite;
class UiGroup;
class UiRawImage;

// All motions are computed from one clock.
class DungeonGateSplash : public Component {
 public:
  static constexpr float StageWidth = 3168, StageHeight = 1344;
  static constexpr float LayerCulledDistance = 0.045f;

  float FlyDuration() const { return _flyDuration; }
  Task<> WaitMinShow();
  Task<> FlyIn();  // a second call waits for the same flight

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Layer {
    Ref<UiRect> Transform;
    float Depth = 1;
    void Describe(Fields& f) {
      f("transform", Transform, Fill::Required);
      f("depth", Depth);
    }
  };
  struct Eye {
    Ref<UiRect> Transform;
    Ref<UiGraphic> Image, Glow;
    float NextBlink = 0, BlinkAt = -1;
    void Describe(Fields& f) {
      f("transform", Transform);
      f("image", Image);
      f("glow", Glow);
    }
  };
  // The state of the picture in one frame.
  struct View {
    float Fly;   // progress of the flight, 0 to 1; -1 before it starts
    float Ease;  // progress of the intro, 0 to 1
    float Unit;  // scale from units of the stage to those of the canvas
    float Sway, Dolly;
    Vec2 Pan;
  };

  View CurrentView() const;
  float PlaceLayer(const Layer& layer, const View& view) const;  // returns the layer's scale
  void MoveLayers(const View& view);
  void BurnTorch(const View& view, float seconds);
  void MoveEyes(const View& view);
  void DriftMist(UiRawImage& mist, float speed, float unit) const;
  void CloseIn(float fly);

  Ref<UiRect> _stage;
  Layer _back, _mid, _hero, _front;
  Ref<FloorShear> _floor;
  std::vector<Eye> _eyes;
  Ref<UiGroup> _tunnel;
  Ref<UiRect> _heroBody, _blade;
  Ref<UiImage> _flame;
  std::vector<Ptr<Sprite>> _flameFrames;
  Ref<UiGraphic> _flameGlow, _wallGlow, _vignette, _title, _black;
  Ref<UiRawImage> _mistBack, _mistFront;
  SplashMotes _motes;

  float _sway = 110, _swayPeriod = 5.2f;  // units of the stage, seconds
  // Before the flight: how far the camera has moved forwards, in the unit of Layer::Depth, and how far down it looks,
  // in units of the stage.
  float _idleDolly = 0.1f, _tilt = 30;
  float _intro = 1.8f, _minShow = 2.6f, _flyDuration = 1.1f;
  float _endDolly = 2.35f, _pullback = 0.06f;

  float _time = 0, _flyStart = Infinity;
  Vec2 _focus;  // the point that the flight heads for
  float _wallGlowAlpha = 0, _flameGlowAlpha = 0, _vignetteAlpha = 0;
};
