// Finds the item sets that the hero wears completely, and makes their mechanics work for him.
#pragma once
#include <span>
#include <vector>

#include "engine/core/core.hpp"
#include "game/items/equipment/i_equipment.hpp"

class EquipmentSetData;
class ModificationList;
class Player;
class UniqueMechanic;

// A part of the hero. Armour, jewellery and the weapons in hand count towards a set.
class PlayerEquipmentSets : public Entity {
 public:
  explicit PlayerEquipmentSets(Player& player);

  Event<> Changed;

  std::span<const Ptr<EquipmentSetData>> ActiveSets() const { return _activeSets; }  // sorted as Facade::EquipmentSets
  bool IsActive(Ref<EquipmentSetData> set) const;
  void Refresh();  // call it after changes that no slot reports

  // Adds the modifications of the active sets. If `sets` isn't null, the set of each added modification is added to it.
  void CollectModifications(ModificationList& modifications, std::vector<Ref<EquipmentSetData>>* sets = nullptr) const;
  Ref<EquipmentSetData> SetOf(Ref<UniqueMechanic> mechanic) const;

  Ptr<IInventoryItem> EquippedPiece(Ref<const EquipmentSetData> set) const;  // the first worn piece of the set, or null
  static IEquipmentSlot* PieceSlot(Ref<const EquipmentSetData> set, IEquipment::SlotList slots);

 private:
  Task<> Initialize();
  std::vector<IEquipmentSlot*> CountedSlots() const;
  void SwapMechanics();

  Player& _player;
  std::vector<Ptr<EquipmentSetData>> _activeSets;
  std::vector<Ptr<UniqueMechanic>> _activeMechanics;
};
