// A ring that shows a share, as a clock would: full at 1, gone at 0.
#pragma once
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class LineRenderer;

// Belongs on the object of the LineRenderer that draws it, whose points must move with the object.
class RingGauge : public Component {
 public:
  float ShrinkTime = 0;  // seconds that a drop takes to be shown

  float Value() const { return _value; }
  void SetValue(float share);
  void SetColor(Color color);

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override { f("radius", _radius); }

 private:
  void Show(float share);

  Ref<LineRenderer> _line;
  float _radius = 0.6f;
  float _value = 1, _shown = 1, _shrinkSpeed = 0;
};
