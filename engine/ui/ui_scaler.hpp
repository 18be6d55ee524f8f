// Keeps the interface equally large on all screens. It belongs on the object of the outermost canvas.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class UiScaler : public Component {
 public:
  Vec2 Reference{1920, 1080};  // the size in units that templates are made for
  float Match = 0;             // 0: every screen is Reference.X units wide, 1: Reference.Y units high; between: a mix

  float ScaleFor(Vec2 screen) const;
  void Describe(Fields& f) override {
    f("reference", Reference);
    f("match", Match);
  }
};
