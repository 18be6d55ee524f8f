// Stands for the first of several damagers that still exists, for example the arrow, the bow and the archer.
#pragma once
#include <vector>

#include "engine/core/tags.hpp"
#include "game/combat/damage/damager.hpp"

class DamagerAdapter : public Shared, public IDamager {
 public:
  explicit DamagerAdapter(std::vector<Any> damagers) : _damagers(std::move(damagers)) {}

  Ref<SceneObject> DamagerObject() const override { return DamageSource(GetValid()).Damager; }
  Ref<SceneObject> Owner() const override { return DamageSource(GetValid()).Owner; }

  const IDamager* GetValid() const {
    for (const Any& damager : _damagers)
      if (const auto* there = damager.As<IDamager>()) return there;
    return nullptr;
  }

 private:
  std::vector<Any> _damagers;  // keeps a DamagerWrapper among them alive
};
