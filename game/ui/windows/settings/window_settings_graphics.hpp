// Five of the graphics options as plain sliders. Only the developer console opens this window.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class WindowSettingsSlider;

class Window_SettingsGraphics : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Bind();
  Ref<WindowSettingsSlider> _targetFpsSlider, _textureQualitySlider, _resolutionScaleSlider, _renderScaleSlider,
      _shadowsQuality;
};
