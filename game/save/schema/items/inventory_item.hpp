// An item that somebody owns. Its definition (DataGuid) contains what all items of the same kind share.
#pragma once
#include "game/core/encrypted_property.hpp"
#include "game/core/items_container.hpp"
#include "game/save/schema/hero/experience_level.hpp"

using StringTags = AutoExpandItemsContainer<ObservableProperty<std::string>>;

// Its key is a random Guid.
struct InventoryItem : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> DataGuid{this, "DataGuid"};  // of the definition
  ObservableProperty<bool> Seen{this, "Seen"};
  ::StringTags StringTags{this, "StringTags"};  // such as where the item came from

  Event<InventoryItem&> ParentChanged;  // the item was given to somebody or taken away

 protected:
  void OnParentChanged() override { ParentChanged.RaiseLogged(*this); }
};

// Returns a new item that nobody owns yet: MakeItem<InventoryItemStackable>(data.Guid())
template <std::derived_from<InventoryItem> T> Ptr<T> MakeItem(const Guid& dataGuid) {
  auto item = Make<T>(Guid::New().ToString());
  item->DataGuid = dataGuid;
  return item;
}

struct InventoryItemStackable : InventoryItem {
  using InventoryItem::InventoryItem;
  ObservableProperty<int> Count{this, "Count"};
};

// The rolled values of a modifier, with keys like "_addPercent".
struct Modifier : AutoExpandItemsContainer<ObservableProperty<float>> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<bool> IsLocked{this, "IsLocked"};  // most seals can't change it
};
using Modifiers = AutoExpandItemsContainer<Modifier>;  // keyed by the Guid of the definition

struct AppliedSealEntry : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Order{this, "Order"};  // from 2, in the order in which the seals were applied
  ObservableProperty<Guid> DataGuid{this, "DataGuid"};
};
using AppliedSealsList = AutoExpandItemsContainer<AppliedSealEntry>;  // keyed by random Guids

struct InventoryItemEquipment : InventoryItem {
  using InventoryItem::InventoryItem;
  ::ExperienceLevel ExperienceLevel{this, "ExperienceLevel", ::ExperienceLevel::EquipmentCurve};
  ObservableProperty<float> Durability{this, "Durability", 1};  // from 0, broken, to 1
  ObservableProperty<float> Capacity{this, "Capacity", 1};      // what is left in a potion, up to 1
  ObservableProperty<float> Corruption{this, "Corruption"};     // grows with most seals
  ObservableProperty<bool> IsCursed{this, "IsCursed"};
  ::Modifiers Modifiers{this, "Modifiers"};
  AppliedSealsList AppliedSealsCollection{this, "AppliedSealsCollection"};
  EncryptedProperty_Int SealRngSeed{this, "SealRngSeed"};
  ObservableProperty<std::string> SealUndo{this,
                                           "SealUndo"};  // modifiers and corruption before the last seal, or empty
};
