// How much body there is around a bone: for hit boxes, and for bodies that are drawn as boxes.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

class Flesh : public Component {
 public:
  Vec3 Center, Size;  // as the bone lies
  Bounds Box() const { return Bounds::Around(Center, Size); }
  void Describe(Fields& f) override;
};
