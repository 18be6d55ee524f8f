// A hand cart. Something else moves its wheels' points and the hands; this lays it on the ground between them.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"

class Cart : public Component {
 public:
  void OnLateFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::optional<Vec3> GroundUnder(Vec3 wheel) const;  // none if too much else lies on it

  Ref<Transform> _hands, _fx;           // the second is what is seen
  std::vector<Ref<Transform>> _wheels;  // the first two are the axle, from left to right
  float _wheelRadius = 0.5f;
  std::vector<Vec3> _wheelsPositions;
};
