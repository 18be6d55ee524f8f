// The long bar of the boss whom the hero fights.
#pragma once
#include "engine/scene/component.hpp"

class Health;

class BossHpOverlay : public Component {
 public:
  Ref<Health> CurrentHealth() const { return _currentHealth; }  // none while no boss is shown

 private:
  Ref<Health> _currentHealth;
};
