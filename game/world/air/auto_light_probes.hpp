// A grid of points between two corner markers, for baking light probes. Neither the game nor its tools use it.
#pragma once
#include "engine/scene/scene_object.hpp"

class AutoLightProbes : public Component {
 public:
  std::vector<Vec3> GeneratePointsInRotatedBox(bool worldSpace) const;  // empty unless both markers are set
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<SceneObject> _probes;
  Ref<Transform> _boundsMin, _boundsMax;
  float _step = 5, _height = 20;
  int _verticalProbeCount = 3;
  float _verticalProbeSpacing = 1.5f;
};
