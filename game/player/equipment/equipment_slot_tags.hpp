// Marks a holder in a hand as the one for weapons or shields whose data names one of its tags.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/scene/component.hpp"

class EquipmentData;

class EquipmentSlotTags : public Component {
 public:
  using Holders = std::span<const Ref<Transform>>;

  std::span<const std::string> Tags() const { return _tags; }

  // Returns the holder with the weapon's tag, by default the first shield or weapon holder. Null if there is none.
  static Ref<Transform> PickHandHolder(Ref<EquipmentData> data, Holders shieldHolders, Holders weaponHolders);

  void Describe(Fields& f) override { f("tags", _tags); }

 private:
  std::vector<std::string> _tags;
};
