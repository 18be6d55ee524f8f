// Skews a picture below its horizon, so that the floor stays under the hero's feet while the layers sway apart.
#pragma once
#include "engine/ui/ui_graphic.hpp"

// Beside a graphic that is one quad.
class FloorShear : public Component, public IMeshBender {
 public:
  void SetShift(float shiftAtFeet);
  float Weight(float u) const;  // of the shift, across the width

  void BendMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  float _floorTop = 1140.f / 1344, _feet = 1295.f / 1344;                 // as shares of the height, from the top
  Vec4 _fade{900.f / 3168, 1250.f / 3168, 2550.f / 3168, 2750.f / 3168};  // in between x and y, out between z and w
  int _columns = 48;
  float _shift = 0;
};
