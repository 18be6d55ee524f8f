// Sets enemies on somebody when the hero comes: those below it once, and those of its spawners while he is inside.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AI;
class AsyncObjectSpawner;
class GenericPlayerTrigger;

class SetTargetTrigger : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnTriggered(bool isInside);
  void OnSpawned(SceneObject& instance);
  void SetOnTarget(AI& enemy);

  Ref<GenericPlayerTrigger> _trigger;
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  Ref<SceneObject> _targets;  // the first with health in there is the target
  bool _used = false;
};
