// Implemented by definitions of what wears out: armour, weapons, and tools that lose charges, but no rings.
#pragma once
#include "engine/core/ref.hpp"

class IInventoryItem;

class IDurabilitySettings {
 public:
  virtual ~IDurabilitySettings() = default;
  virtual int BaseDurability() const = 0;                               // in points
  virtual int CalculateDurability(Ref<IInventoryItem> item) const = 0;  // the same with the item's modifiers
  virtual float DurabilityLoss() const { return 0.1f; }                 // points for each hit, before other factors
};
