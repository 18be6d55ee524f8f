// The bar that shows how full a pool is.
#pragma once
#include "engine/scene/component.hpp"

class UiSlider;

class UIHealthBar : public Component {
 public:
  void SetValue(float share);  // 0 to 1
  void Describe(Fields& f) override { f("slider", _slider, Fill::Child); }

 private:
  Ref<UiSlider> _slider;
};
