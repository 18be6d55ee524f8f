// The picture that the HUD shows for a power: an item, or two items of a set.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/ref.hpp"
#include "game/items/definitions/item_data.hpp"

class EquipmentData;
class EquipmentSetData;

struct MechanicIcon {
  Ref<const ItemData> Item, Overlay;  // the second is drawn over the first
  bool IsOverlayMirrored = false;

  // For the power of a set: its helmet; without one, two of its weapons crossed; or else a weapon on its shield. A set
  // with none of these shows its first piece.
  static MechanicIcon Of(const EquipmentSetData& set, FunctionRef<bool(const EquipmentData&)> isEquipped);
  friend bool operator==(const MechanicIcon&, const MechanicIcon&) = default;
};

// Implemented by an IUniqueMechanic that chooses its picture itself.
class IMechanicIconSource {
 public:
  virtual ~IMechanicIconSource() = default;
  virtual MechanicIcon Icon() const = 0;
};
