// Points from the hero's target to the wall into which a blow would drive it.
#pragma once
#include "engine/scene/scene_object.hpp"

class LineRenderer;

class WallSign : public Component {
 public:
  // The arrow sits on the target's ring, and the line runs from there to the mark at the wall.
  void Show(Vec3 center, float indicatorScale, Vec3 direction, Vec3 wall);
  void Hide() { Object().SetActive(false); }
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _arrow;  // a metre wide and long at scale 1
  Ref<LineRenderer> _line;
  Ref<Transform> _impact;
  float _ringRadius = 0.66f;                                             // times the scale of the target's marker
  float _arrowWidth = 0.7f, _arrowLength = 0.43f, _arrowOffset = 1.06f;  // times the radius of the ring
  float _impactSize = 0.32f, _lift = 0.06f;                              // the scale of _impact; _lift is in metres
};
