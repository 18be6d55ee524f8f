// What a hero carries and wears.
#pragma once
#include <array>

#include "game/core/equipable_container.hpp"
#include "game/save/schema/items/inventory_item.hpp"

using EquipmentCollection = AutoExpandItemsContainer<InventoryItemEquipment>;
using StackablesCollection = AutoExpandItemsContainer<InventoryItemStackable>;
using OtherCollection = AutoExpandItemsContainer<InventoryItem>;
using LockedItems = AutoExpandItemsContainer<ObservableProperty<bool>>;  // keyed by the item's key

struct EquipmentSlot : EquipableContainer<InventoryItemEquipment> {
  using EquipableContainer::EquipableContainer;
  ObservableProperty<bool> IsActive{this, "IsActive", true};  // for arms: this one of the arm's two slots is selected
};

// A slot comes into being when it is first asked for by name: the index operator finds nothing
// under the key and gets a new item from NewItem. So even looking at a slot through an accessor
// may add it to the container.
class Slots : public AutoExpandItemsContainer<EquipmentSlot> {
 public:
  // Keeps only a reference, so the collection must outlive the slots.
  Slots(PropertiesContainer* parent, MemberKey key, EquipmentCollection& equipment)
      : AutoExpandItemsContainer(parent, key), _equipment(equipment) {}

  EquipmentSlot& RightArm() { return (*this)["RightArm"]; }
  EquipmentSlot& LeftArm() { return (*this)["LeftArm"]; }
  EquipmentSlot& RightArm2() { return (*this)["RightArm2"]; }  // the second set of weapons
  EquipmentSlot& LeftArm2() { return (*this)["LeftArm2"]; }
  EquipmentSlot& Head() { return (*this)["Head"]; }
  EquipmentSlot& Body() { return (*this)["Body"]; }
  EquipmentSlot& Gloves() { return (*this)["Gloves"]; }
  EquipmentSlot& Boots() { return (*this)["Boots"]; }
  EquipmentSlot& Pendant() { return (*this)["Pendant"]; }
  EquipmentSlot& Ring1() { return (*this)["Ring1"]; }
  EquipmentSlot& Ring2() { return (*this)["Ring2"]; }
  EquipmentSlot& Potion() { return (*this)["Potion"]; }

  // Goes through the accessors, so all twelve slots exist after the first call. Another slot must
  // be listed here too, with the array size raised to 13, or loops over All pass it by.
  std::array<EquipmentSlot*, 12> All() {
    return {&RightArm(), &LeftArm(), &RightArm2(), &LeftArm2(), &Head(),  &Body(),
            &Gloves(),   &Boots(),   &Pendant(),   &Ring1(),    &Ring2(), &Potion()};
  }

 private:
  // Overridden because a slot needs the collection of equipment as well as its key.
  Ptr<EquipmentSlot> NewItem(std::string_view key) override { return Make<EquipmentSlot>(key, 1, _equipment); }
  EquipmentCollection& _equipment;
};

struct Inventory : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Capacity{this, "Capacity", 50};  // of pieces of equipment, worn ones included
  ObservableProperty<int> AscensionLevel{this, "AscensionLevel"};
  // Starts below 0, so that even level 0 differs from a level already seen.
  ObservableProperty<int> AscensionAlertSeenLevel{this, "AscensionAlertSeenLevel", -1};
  // Must stay above Slots: members are built in the order of declaration and destroyed in reverse,
  // so the collection outlives the slots that refer to it.
  EquipmentCollection Equipment{this, "Equipment"};
  StackablesCollection Stackables{this, "Stackables"};
  OtherCollection Other{this, "Other"};
  ::Slots Slots{this, "Slots", Equipment};
  ObservableProperty<Guid> TunicColor{this, "TunicColor"};  // the Guid of the dye
  ::LockedItems LockedItems{this, "LockedItems"};

  // Stackables and other items take no room.
  int UsedCapacity() const { return Equipment.Count(); }
  int TotalCapacity() const { return Capacity; }
  // Also true when there are more pieces than places, such as 51 pieces with a capacity of 50.
  bool IsFull() const { return UsedCapacity() >= TotalCapacity(); }
};

// The chest that all heroes share.
struct StorageMaster : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Capacity{this, "Capacity", 25};
  ObservableProperty<int> AscensionLevel{this, "AscensionLevel"};
  EquipmentCollection Equipment{this, "Equipment"};
  ::LockedItems LockedItems{this, "LockedItems"};

  int UsedCapacity() const { return Equipment.Count(); }
  int TotalCapacity() const { return Capacity; }
};
