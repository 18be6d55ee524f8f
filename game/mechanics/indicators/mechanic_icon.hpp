// The picture by which the HUD names a power: an item, or two of a set.
#pragma once
#include "engine/core/function_ref.hpp"
#include "engine/core/ref.hpp"
#include "game/items/definitions/item_data.hpp"

class EquipmentData;
class EquipmentSetData;

struct MechanicIcon {
  Ref<const ItemData> Item, Overlay;  // the second is drawn over the first
  bool IsOverlayMirrored = false;

  // Of a set's power: its helmet, else two of its weapons crossed, else a weapon on its shield.
  static MechanicIcon Of(const EquipmentSetData& set, FunctionRef<bool(const EquipmentData&)> isEquipped);
  friend bool operator==(const MechanicIcon&, const MechanicIcon&) = default;
};

// Of mechanics that choose their picture themselves.
class IMechanicIconSource {
 public:
  virtual ~IMechanicIconSource() = default;
  virtual MechanicIcon Icon() const = 0;
};
