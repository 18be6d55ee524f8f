// Has a boss make his entrance when the hero first comes to a place from where he can watch it.
#pragma once
#include "engine/scene/scene_object.hpp"

class AI;
class GenericPlayerTrigger;

class BossEntrance : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Enter();

  Ref<AI> _boss;
  Ref<GenericPlayerTrigger> _trigger;
  bool _hasEntered = false;
};
