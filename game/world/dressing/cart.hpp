// A hand cart. Other components move the points for its wheels and its handle. This one places the visible cart on the
// ground at these points.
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
  std::optional<Vec3> GroundUnder(Vec3 wheel) const;  // nullopt if ten or more other things cover the ground

  Ref<Transform> _hands, _fx;           // _fx is the visible cart
  std::vector<Ref<Transform>> _wheels;  // the first two are the axle, from left to right
  float _wheelRadius = 0.5f;
  std::vector<Vec3> _wheelsPositions;
};
