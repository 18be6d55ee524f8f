// Makes the hero an enemy's target when he steps into a volume.
#pragma once
#include "engine/scene/scene_object.hpp"

class GenericPlayerTrigger;
class TargetFinder;

class SetPlayerAsTarget : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override {
    f("trigger", _trigger, Fill::Self);
    f("targetFinder", _targetFinder);
  }

 private:
  Ref<GenericPlayerTrigger> _trigger;
  Ref<TargetFinder> _targetFinder;
};
