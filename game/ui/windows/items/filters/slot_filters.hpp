// Components beside the tile of a slot that narrow what it takes beyond its category.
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
  static bool Fits(IInventoryItem& item);  // the right hand
  Predicate Filter() const override { return &Fits; }
};

class SecondaryWeaponSlotFilter : public Component, public ISlotFilter {
 public:
  static bool Fits(IInventoryItem& item);  // the left hand
  Predicate Filter() const override { return &Fits; }
};
