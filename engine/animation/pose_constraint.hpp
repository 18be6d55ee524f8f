// What bends bones after the poses and before late callbacks: rigs that aim, chains that follow a curve.
#pragma once
#include "engine/scene/component.hpp"

class PoseConstraint : public Component {
 public:
  float Weight = 1;  // 0 to 1

  virtual void Bend() = 0;  // once a frame, also if nothing posed the bones anew

  void OnEnabled() override;
  void Describe(Fields& f) override;

  static constexpr bool IsUnscaled = true;  // bones stay bent while the game is paused
};
