// The small animations of a zoom hint, each with a bubble of text.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/scene_object.hpp"

class Sprite;
class Tooltip;
class UiGroup;
class UiImage;
class UiRect;

enum class MapZoomHintDirection { Out, In };  // from the map to the regions, and back
enum class MapZoomHintInput { Pinch, Slider, Wheel };

// Its object is active while it plays. Stop ends its animations, which repeat until then.
class ZoomDemonstration : public Component {
 public:
  void HideBubble();
  void Stop();
  void Describe(Fields& f) override { f("bubble", _bubble, Fill::Required); }

 protected:
  Ref<Tooltip> _bubble;
};

// In the middle of the screen: a hand that pinches, or a mouse whose wheel turns.
class CentreZoomDemonstration : public ZoomDemonstration {
 public:
  void Play(MapZoomHintDirection direction, MapZoomHintInput input, LocString text);
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void TurnWheel(bool forward);

  Ref<UiImage> _hand;
  std::vector<Ptr<Sprite>> _pinchInFrames, _pinchOutFrames;
  float _handFramesPerSecond = 25;

  Ref<SceneObject> _mouse;
  Ref<UiImage> _mouseWheel, _mouseArrow;
  float _mouseWheelTop = 47, _mouseWheelBottom = 19.5f, _mouseWheelSeconds = 0.8f;
  Ptr<Sprite> _arrowUp, _arrowDown;
  float _arrowBounce = 7, _arrowBounceSeconds = 0.45f;

  bool _spreads = false;
  double _startedAt = 0;
  float _mouseArrowY = 0;
};

// At the slider: a ghost of its handle goes beyond its end, to the other view's sign.
class SliderZoomDemonstration : public ZoomDemonstration {
 public:
  void Play(MapZoomHintDirection direction, Ref<UiRect> slider, LocString text);
  void Describe(Fields& f) override;

 private:
  Ref<UiRect> _target;
  Ref<UiImage> _targetIcon;
  Ptr<Sprite> _mapIcon, _regionsIcon;
  float _targetBeyondSliderEnd = 100, _targetPulseScale = 1.18f, _targetPulseSeconds = 0.55f;

  Ref<UiGroup> _ghost;
  float _ghostAlpha = 0.8f, _ghostSeconds = 1.5f;
  float _sliderBubbleX = 80, _sliderBubbleBeyondSliderEnd = 60;
};
