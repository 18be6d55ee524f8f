// Moves its object along a spline: by itself while it is enabled, or when a timeline or another component calls it.
#pragma once
#include "engine/scene/component.hpp"

class BakedSpline;

class BakedSplineAnimate : public Component {
 public:
  float Speed = 1;  // metres a second

  float Duration() const;
  float NormalizedTime() const { return _currentNormalizedTime; }
  void SetNormalizedTime(float time);                // moves the object at once
  void UpdatePosition(float currentNormalizedTime);  // also turns the object's up axis to the path's Forward
  void Play() { SetEnabled(true); }
  void Pause() { SetEnabled(false); }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<BakedSpline> _spline;
  float _startOffset = 0, _currentNormalizedTime = 0;
};
