// Turns a chain of bones towards a target, after the pose: a head that looks, an arm that aims.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/transform.hpp"

class Animator;

class AimRig : public Component {
 public:
  float Weight = 1;  // 0 leaves the pose as it is
  Ref<Transform> Target;
  std::vector<Ref<Transform>> Bones;  // from the body outwards; each takes an equal part of the turn
  Vec3 Axis = Vec3::Forward;          // of the last bone, which comes to point at the target
  float Limit = 90;                   // in degrees, from where the pose points

  static constexpr bool IsUnscaled = true;  // it follows the animator, whatever that one's clock

  void Bend();

  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  Ref<Animator> _animator;
};
