// Which sets the hero wears complete, and so which of their mechanics work for him.
#pragma once
#include <span>
#include <vector>

#include "engine/core/core.hpp"
#include "game/items/equipment/i_equipment.hpp"

class EquipmentSetData;
class ModificationList;
class Player;
class UniqueMechanic;

// A part of the hero. Armour, jewellery and the weapons in hand count.
class PlayerEquipmentSets : public Entity {
 public:
  explicit PlayerEquipmentSets(Player& player);

  Event<> Changed;

  std::span<const Ptr<EquipmentSetData>> ActiveSets() const { return _activeSets; }  // in the catalogue's order
  bool IsActive(Ref<EquipmentSetData> set) const;
  void Refresh();  // for changes that no slot tells of

  // `sets`, if given, gets an entry for each modification that is added: the set it comes from.
  void CollectModifications(ModificationList& modifications, std::vector<Ref<EquipmentSetData>>* sets = nullptr) const;
  Ref<EquipmentSetData> SetOf(Ref<UniqueMechanic> mechanic) const;

  Ptr<IInventoryItem> EquippedPiece(Ref<const EquipmentSetData> set) const;  // the first of the set that is worn
  static IEquipmentSlot* PieceSlot(Ref<const EquipmentSetData> set, IEquipment::SlotList slots);

 private:
  Task<> Initialize();
  std::vector<IEquipmentSlot*> CountedSlots() const;
  void SwapMechanics();

  Player& _player;
  std::vector<Ptr<EquipmentSetData>> _activeSets;
  std::vector<Ptr<UniqueMechanic>> _activeMechanics;
};
