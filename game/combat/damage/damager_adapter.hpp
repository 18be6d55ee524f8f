// A damager that speaks for the first of several who is still there: the arrow, else the bow, else the archer.
#pragma once
#include <vector>

#include "game/combat/damage/damager.hpp"

class DamagerAdapter : public Shared, public IDamager {
 public:
  explicit DamagerAdapter(std::vector<Ref<IDamager>> damagers) : _damagers(std::move(damagers)) {}

  Ref<SceneObject> DamagerObject() const override { return DamageSource(GetValid()).Damager; }
  Ref<SceneObject> Owner() const override { return DamageSource(GetValid()).Owner; }

  const IDamager* GetValid() const {
    for (const auto& damager : _damagers)
      if (damager) return damager.Get();
    return nullptr;
  }

 private:
  std::vector<Ref<IDamager>> _damagers;
};
