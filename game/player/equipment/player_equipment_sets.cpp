/*
 * Works out which item sets are complete with what the hero wears, and keeps their mechanics
 * registered with him. Slot events lead to Refresh, which rebuilds the list of complete sets and,
 * only if it differs from the last one, swaps the mechanics and then raises Changed. Modifications
 * are collected from the lists that Refresh left behind, whereas the search for a worn piece reads
 * the slots anew.
 */
#include "game/player/equipment/player_equipment_sets.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

// The setup runs on its own after the constructor returns; until the equipment is initialized, no
// set is active.
PlayerEquipmentSets::PlayerEquipmentSets(Player& player) : Entity(&player), _player(player) { Initialize().Detach(); }

Task<> PlayerEquipmentSets::Initialize() {
  co_await Wait::Until(this, [this] { return _player.Equipment().IsInitialized(); });
  for (auto* slot : _player.Equipment().HeroSlots()) {
    slot->DataChanged.Add(this, [this](Ref<EquipmentData>, Ref<EquipmentData>) { Refresh(); });
    // Drawing or stowing a weapon can complete or break a set without changing any slot's data.
    slot->ActiveSelfChanged.Add(this, &PlayerEquipmentSets::Refresh);
  }
  // Takes in what was equipped before the subscriptions above existed.
  Refresh();
}

std::vector<IEquipmentSlot*> PlayerEquipmentSets::CountedSlots() const {
  PlayerEquipment& equipment = _player.Equipment();
  std::vector<IEquipmentSlot*> slots;
  for (auto group : {equipment.ArmourSlots(), equipment.JewelrySlots()})
    slots.insert(slots.end(), group.begin(), group.end());
  for (auto* hand : {equipment.ActiveRightArmSlot(), equipment.ActiveLeftArmSlot()})
    if (hand) slots.push_back(hand);
  return slots;
}

void PlayerEquipmentSets::Refresh() {
  if (!Alive() || !_player.Equipment().IsInitialized()) return;
  const auto slots = CountedSlots();
  // Pieces are matched by their data object, so any item with the same data will do.
  auto isWorn = [&](EquipmentData& piece) {
    return std::ranges::any_of(slots, [&](auto* slot) { return slot->Data().Get() == &piece; });
  };
  std::vector<Ptr<EquipmentSetData>> complete;
  for (auto& set : Facade::EquipmentSets)
    if (set && set->IsComplete(isWorn)) complete.push_back(set);
  // Both lists follow the order of Facade::EquipmentSets, so the same sets always compare equal.
  if (complete == _activeSets) return;

  _activeSets = std::move(complete);
  SwapMechanics();
  Changed.RaiseGuarded();
}

// Only the difference is applied. If the mechanics go from {a, b} to {b, c}, a is unregistered, c
// is registered and b keeps running. One shared by two sets is registered once.
void PlayerEquipmentSets::SwapMechanics() {
  std::vector<Ptr<UniqueMechanic>> now;
  for (auto& set : _activeSets)
    for (auto& mechanic : set->Mechanics())
      if (mechanic) AddUnique(now, mechanic);

  const auto before = std::exchange(_activeMechanics, now);
  for (auto& mechanic : before)
    if (mechanic && !Contains(now, mechanic)) _player.UniqueMechanics().Unregister(*mechanic);
  for (auto& mechanic : now)
    if (!Contains(before, mechanic)) _player.UniqueMechanics().Register(*mechanic);
}

bool PlayerEquipmentSets::IsActive(Ref<EquipmentSetData> set) const { return set && Contains(_activeSets, set); }

void PlayerEquipmentSets::CollectModifications(ModificationList& modifications,
                                               std::vector<Ref<EquipmentSetData>>* sets) const {
  for (auto& mechanic : _activeMechanics) {
    const int before = modifications.Count();
    mechanic->CollectModifications(nullptr, modifications);
    // Repeats the set for each modification just added: a count going from 5 to 8 appends it three
    // times, which keeps both lists in step.
    if (sets) sets->insert(sets->end(), size_t(modifications.Count() - before), SetOf(mechanic));
  }
}

// A mechanic shared by several active sets is credited to the first of them.
Ref<EquipmentSetData> PlayerEquipmentSets::SetOf(Ref<UniqueMechanic> mechanic) const {
  for (auto& set : _activeSets)
    if (Contains(set->Mechanics(), mechanic)) return set;
  return nullptr;
}

Ptr<IInventoryItem> PlayerEquipmentSets::EquippedPiece(Ref<const EquipmentSetData> set) const {
  const IEquipmentSlot* slot = PieceSlot(set, CountedSlots());
  return slot ? slot->Item() : nullptr;
}

// The order of the set's pieces decides which one is found, not the order of the slots.
IEquipmentSlot* PlayerEquipmentSets::PieceSlot(Ref<const EquipmentSetData> set, IEquipment::SlotList slots) {
  if (!set) return nullptr;
  for (auto& piece : set->Pieces())
    for (auto* slot : slots)
      if (slot->Data() == piece) return slot;
  return nullptr;
}
