// Weapons that have left the hero's hands for a while: thrown, but still his.
//
//   WeaponsAway _away{this, "shield-throw"};
//   _away.Keep(slot, 4).Detach();
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/core/source_key.hpp"

class PlayerEquipmentSlot;

// A member of a component on the hero. A slot that is kept away looks empty and is out of use, and the hero fights on
// without it, until the time is up, the slot's item changes, or the component is destroyed.
class WeaponsAway : public Entity {
 public:
  WeaponsAway(Component* whole, SourceKey key);

  bool IsEmpty() const { return _slots.empty(); }
  Task<> Keep(Ref<PlayerEquipmentSlot> slot, float seconds);

 private:
  void BringBack(Ref<PlayerEquipmentSlot> slot);

  Component& _whole;
  const SourceKey _key;
  std::vector<Ref<PlayerEquipmentSlot>> _slots;
};
