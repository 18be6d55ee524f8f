// Scales the interface in proportion to the screen. It belongs on the object of the outermost canvas.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class UiScaler : public Component {
 public:
  Vec2 Reference{1920, 1080};  // the screen size that templates are made for, in units
  float Match = 0;             // 0: every screen is Reference.X units wide, 1: Reference.Y units high; between: a mix

  float ScaleFor(Vec2 screen) const;
  void Describe(Fields& f) override {
    f("reference", Reference);
    f("match", Match);
  }
};
