// Lets the device vibrate once whenever the camera begins to shake.
#pragma once
#include "engine/scene/component.hpp"

class CameraShakeHaptics : public Component {
 public:
  float Shake() const;  // how far the camera is displaced now

  void OnLateFrame() override;

 private:
  bool _shaking = false;
  double _quietFor = 0;
};
