// The device trembles once whenever the camera begins to.
#pragma once
#include "engine/scene/component.hpp"

class CameraShakeHaptics : public Component {
 public:
  float Shake() const;  // how far the picture is out of place now

  void OnLateFrame() override;

 private:
  bool _shaking = false;
  double _quietFor = 0;
};
