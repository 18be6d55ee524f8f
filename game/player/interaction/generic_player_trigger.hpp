// A volume that knows whether the hero is in it. Spawners, fights and quests listen to it.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"

// Beside a collider that is a trigger. Any collider of the hero switches it on, and the first that leaves off again.
class GenericPlayerTrigger : public Component {
 public:
  ActivationStack Activator;

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisabled() override { Activator.ForceRestoreAndDeactivate(); }
};
