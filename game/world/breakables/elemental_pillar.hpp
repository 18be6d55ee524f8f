// A pillar that glows once it is struck with its element, and goes dark under any other. It never burns or freezes.
#pragma once
#include "engine/scene/component.hpp"
#include "game/world/saved_flag.hpp"

class Destructible;

// Its element is that of the first IWeaponElementalDamage in its tree; without one it does nothing.
class ElementalPillar : public Component, public SavedFlag {
 public:
  const IObservableProperty<bool>& IsActivated() const { return Flag(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Evaluate();
  void Show(bool isActivated) const;

  Ref<Destructible> _destructible;
  Ref<SceneObject> _activatedFxHolder;
  bool _metWrongElement = false;  // since the last Evaluate, even if the right one struck too
};
