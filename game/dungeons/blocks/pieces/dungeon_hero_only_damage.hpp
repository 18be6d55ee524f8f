// Protects a thing that the hero has to break: enemies who strike it by accident do it no harm.
#pragma once
#include "engine/scene/component.hpp"

class Health;

class DungeonHeroOnlyDamage : public Component {
 public:
  static void Protect(Health& health);  // for a piece that has no such component

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Health> _health;
};
