// The water of a tide's room, in a scene of its own. HewnCaveTide takes it over.
#pragma once
#include "engine/scene/scene_object.hpp"

class HewnCaveTideWater : public Component {
 public:
  Ref<Transform> Surfaces() const { return _surfaces; }  // the parent of all surfaces, sinks with the tide

  // What belongs to each height of the water, the highest first. Levels3 is for a tide with three wheels, Levels4 for
  // one with four.
  const std::vector<Ref<SceneObject>>& Levels3() const { return _levels3; }
  const std::vector<Ref<SceneObject>>& Levels4() const { return _levels4; }

  void Describe(Fields& f) override;

 private:
  Ref<Transform> _surfaces;
  std::vector<Ref<SceneObject>> _levels3, _levels4;
};
