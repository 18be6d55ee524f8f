// Marks a point in a hand as the one for weapons or shields that ask for such a tag.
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

  // The holder with the weapon's tag, else the first of its list; none if that is empty.
  static Ref<Transform> PickHandHolder(Ref<EquipmentData> data, Holders shieldHolders, Holders weaponHolders);

  void Describe(Fields& f) override { f("tags", _tags); }

 private:
  std::vector<std::string> _tags;
};
