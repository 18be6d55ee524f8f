// Components on the object of a slot's tile, which narrow what fits into the slot beyond its category.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;

class ISlotFilter {
 public:
  using Predicate = bool (*)(IInventoryItem&);
  virtual ~ISlotFilter() = default;
  virtual Predicate Filter() const = 0;
};

class PrimaryWeaponSlotFilter : public Component, public ISlotFilter {
 public:
  static bool Fits(IInventoryItem& item);  // into the right hand
  Predicate Filter() const override { return &Fits; }
};

class SecondaryWeaponSlotFilter : public Component, public ISlotFilter {
 public:
  static bool Fits(IInventoryItem& item);  // into the left hand
  Predicate Filter() const override { return &Fits; }
};
