// Keeps the interface equally large on all screens: beside the outermost canvas.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class UiScaler : public Component {
 public:
  Vec2 Reference{1920, 1080};  // the size in units that templates are made for
  float Match = 0;             // 0: as many units wide, 1: as many high, or something between

  float ScaleFor(Vec2 screen) const;
  void Describe(Fields& f) override {
    f("reference", Reference);
    f("match", Match);
  }
};
