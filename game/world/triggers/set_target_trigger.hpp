// Makes enemies attack a given target when the hero comes: once for the enemies below its object, and while he is
// inside for those that its spawners create.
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
  Ref<SceneObject> _targets;  // the first Health in its tree is the target
  bool _used = false;
};
