// Where birds come down: anywhere on a patch of ground, or on one spot.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class AmbientBirdTarget : public Component {};

class AmbientBirdGroundTarget : public AmbientBirdTarget {
 public:
  static inline std::vector<Ref<AmbientBirdGroundTarget>> All;  // that are enabled

  float Area() const;
  Vec3 FindPoint(LayerMask groundLayer) const;  // a random point on the ground inside its collider

  void OnEnabled() override { All.emplace_back(this); }
  void OnDisabled() override { std::erase(All, Ref<AmbientBirdGroundTarget>(this)); }
  void Describe(Fields& f) override { f("collider", _collider, Fill::Self); }

 private:
  Ref<Collider> _collider;
};

class AmbientBirdPerchTarget : public AmbientBirdTarget {
 public:
  static inline std::vector<Ref<AmbientBirdPerchTarget>> All;

  void OnEnabled() override { All.emplace_back(this); }
  void OnDisabled() override { std::erase(All, Ref<AmbientBirdPerchTarget>(this)); }
};
