// The base of components that bend bones after animators have posed them and before late callbacks: rigs that aim,
// chains that follow a curve.
#pragma once
#include "engine/scene/component.hpp"

class PoseConstraint : public Component {
 public:
  float Weight = 1;  // 0 to 1

  virtual void Bend() = 0;  // called once a frame, even if the bones got no new pose

  void OnEnabled() override;
  void Describe(Fields& f) override;

  static constexpr bool IsUnscaled = true;  // Bend is called even while the game is paused
};
