// The device trembles once whenever the camera begins to.
#pragma once
#include "engine/scene/component.hpp"

struct Settings;

class CameraShakeHaptics : public Component {
 public:
  float Shake() const;  // how far the picture is out of place now

  void OnInject(Services& services) override;
  void OnLateFrame() override;

 private:
  Ref<Settings> _settings;
  bool _shaking = false;
  double _quietFor = 0;
};
