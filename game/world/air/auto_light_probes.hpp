// A grid between two corner markers, on which an author lays out light probes.
#pragma once
#include "engine/scene/scene_object.hpp"

class AutoLightProbes : public Component {
 public:
  std::vector<Vec3> GeneratePointsInRotatedBox(bool worldSpace) const;  // empty without both markers
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<SceneObject> _probes;
  Ref<Transform> _boundsMin, _boundsMax;
  float _step = 5, _height = 20;
  int _verticalProbeCount = 3;
  float _verticalProbeSpacing = 1.5f;
};
