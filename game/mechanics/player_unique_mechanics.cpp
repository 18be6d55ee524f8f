/*
 * Keeps the hero's active mechanics in step with what he wears. A change in a slot reaches
 * DataChanged, which ends the mechanics of the old item before it begins those of the new one. The
 * list of mechanics has an entry for each registration, duplicates included, while a second list
 * remembers which item brought which mechanic. The queries at the end compare the two sources to
 * tell mechanics of items from those of sets.
 */
#include "game/mechanics/player_unique_mechanics.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/indicators/mechanic_icon.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"

PlayerUniqueMechanics::PlayerUniqueMechanics(Player& player) : Entity(&player), _player(player) {
  InitializeAsync().Detach();
}

Task<> PlayerUniqueMechanics::InitializeAsync() {
  // The slots can't be read before the equipment is initialized, so nothing is registered until
  // then.
  co_await Wait::Until(this, [this] { return _player.Equipment().IsInitialized(); });
  for (PlayerEquipment::Slot* slot : _player.Equipment().HeroSlots()) {
    slot->DataChanged.Add(this, &PlayerUniqueMechanics::DataChanged);
    // Items that are already worn raise no event, so they are passed on here, with no old item.
    DataChanged(nullptr, slot->Data());
  }
}

// A mechanic that both items carry ends and begins anew, unless another item or set has it too.
void PlayerUniqueMechanics::DataChanged(Ref<EquipmentData> oldData, Ref<EquipmentData> newData) {
  if (oldData) {
    for (const auto& mechanic : oldData->UniqueMechanics()) {
      if (!mechanic) continue;
      // Erases a single pair, since two equal items may be worn at once and the other one still
      // carries the mechanic.
      if (auto pair = std::ranges::find(_items, Carried{mechanic, oldData}); pair != _items.end()) _items.erase(pair);
      Unregister(*mechanic);
    }
  }
  if (newData) {
    for (const auto& mechanic : newData->UniqueMechanics()) {
      if (!mechanic) continue;
      _items.push_back({mechanic, newData});
      Register(*mechanic);
    }
  }
}

void PlayerUniqueMechanics::Register(UniqueMechanic& mechanic) {
  // Listed before it is initialized, so code that runs during Initialize already finds it here.
  _mechanics.push_back(&mechanic);
  ReadyPips.Add(mechanic);
  Guarded(&mechanic, [&] { mechanic.Initialize(_player.Object()); });
  Changed.RaiseLogged();
}

void PlayerUniqueMechanics::Unregister(UniqueMechanic& mechanic) {
  // Keeps the mechanic alive until the end of this method, as the erased entry may have been the
  // last other owner.
  const Ptr<UniqueMechanic> held = &mechanic;
  if (auto first = std::ranges::find(_mechanics, held); first != _mechanics.end()) _mechanics.erase(first);
  Guarded(held, [&] { mechanic.Dispose(_player.Object()); });
  // With two carriers the list has two entries. Removing one still calls Dispose once, but the pip
  // and the cooldown stay until the second entry goes too.
  if (!Contains(_mechanics, held)) {
    ReadyPips.Remove(mechanic);
    Cooldowns.Remove(&mechanic);
  }
  Changed.RaiseLogged();
}

// The mechanic's own icon comes first, then the item that carries it, then its active set. If none
// is found, the icon is empty.
MechanicIcon PlayerUniqueMechanics::IconOf(Ref<const IUniqueMechanic> mechanic) const {
  if (auto own = mechanic.As<const IMechanicIconSource>()) return own->Icon();
  const auto asset = mechanic.As<const UniqueMechanic>();
  if (!asset) return {};
  for (const Carried& pair : _items)
    if (pair.Mechanic == asset && pair.Item) return {pair.Item};
  const auto set = SetOf(*asset);
  return set ? MechanicIcon::Of(*set, [this](const EquipmentData& piece) { return IsEquipped(piece); })
             : MechanicIcon();
}

Ref<EquipmentSetData> PlayerUniqueMechanics::SetOf(const UniqueMechanic& mechanic) const {
  return _player.EquipmentSets().SetOf(const_cast<UniqueMechanic*>(&mechanic));
}

bool PlayerUniqueMechanics::IsSetMechanic(Ref<const IUniqueMechanic> mechanic) const {
  const auto asset = mechanic.As<const UniqueMechanic>();
  return asset && !Contains(_items | std::views::transform(&Carried::Mechanic), asset) && SetOf(*asset);
}

bool PlayerUniqueMechanics::IsWornArmourMechanic(const UniqueMechanic& mechanic) const {
  return std::ranges::any_of(_items, [&](const Carried& pair) {
    return pair.Mechanic.Get() == &mechanic && pair.Item.As<const ArmourData>();
  });
}

bool PlayerUniqueMechanics::IsEquipped(const EquipmentData& data) const {
  return std::ranges::any_of(_player.Equipment().Slots(),
                             [&](const IEquipmentSlot* slot) { return slot->Data().Get() == &data; });
}

bool PlayerUniqueMechanics::IsFirstRegistration(size_t index) const {
  // Looks for an equal entry before the index. In a list of A, B, A, index 0 is a first
  // registration and index 2 is not, so ForEach visits A once.
  return !Contains(std::span(_mechanics).first(index), _mechanics[index]);
}
