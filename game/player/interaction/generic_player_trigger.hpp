// A volume that knows whether the hero is in it. Spawners, fights and quests listen to it.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"

// Belongs on the object of a trigger collider. Any collider of the hero that enters activates it, and the first one
// that leaves deactivates it.
class GenericPlayerTrigger : public Component {
 public:
  ActivationStack Activator;

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDisabled() override { Activator.ForceRestoreAndDeactivate(); }
  void Validate(Checker& check) const override;
};
