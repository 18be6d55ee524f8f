// Skews a picture below its horizon, so that the floor stays under the hero's feet while the layers sway apart.
#pragma once
#include "engine/ui/ui_graphic.hpp"

// For an object whose graphic is a single quad.
class FloorShear : public Component, public IMeshBender {
 public:
  void SetShift(float shiftAtFeet);
  float Weight(float u) const;  // how much of the shift applies at `u`, 0 to 1 across the width

  void BendMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  float _floorTop = 1140.f / 1344, _feet = 1295.f / 1344;                 // as shares of the height, from the top
  Vec4 _fade{900.f / 3168, 1250.f / 3168, 2550.f / 3168, 2750.f / 3168};  // weight rises from x to y, falls from z to w
  int _columns = 48;
  float _shift = 0;
};
