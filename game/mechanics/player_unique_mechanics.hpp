// The mechanics that are active for one hero: the only place that starts and ends them.
#pragma once
#include <vector>

#include "game/mechanics/indicators/mechanic_cooldowns.hpp"
#include "game/mechanics/indicators/mechanic_counters.hpp"
#include "game/mechanics/indicators/mechanic_ready_pips.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class EquipmentData;
class EquipmentSetData;
class Player;
struct MechanicIcon;

// A part of the hero. Mechanics of items are registered automatically when his equipment changes. PlayerEquipmentSets
// registers those of complete sets.
class PlayerUniqueMechanics : public Entity {
 public:
  explicit PlayerUniqueMechanics(Player& player);

  Event<> Changed;  // after every registration and removal

  // What the HUD shows of the mechanics.
  MechanicCounters Counters;
  MechanicCooldowns Cooldowns{this};
  MechanicReadyPips ReadyPips{this, Counters, Cooldowns};
  MechanicIcon IconOf(Ref<const IUniqueMechanic> mechanic) const;

  const std::vector<Ptr<UniqueMechanic>>& All() const { return _mechanics; }  // once for each item or set
  template <class T> bool Has() const { return bool(TryGet<T>()); }
  template <class T> Ref<T> TryGet() const {  // the first one of this class or interface, or null
    for (const auto& mechanic : _mechanics)
      if (T* found = As<T>(mechanic.Get())) return found;
    return nullptr;
  }
  // Calls `visit(mechanic, asT)` once for each mechanic that is a T, however many items carry it.
  template <class T, class F> void ForEach(F visit) const {
    for (size_t i = 0; i < _mechanics.size(); ++i)
      if (T* found = As<T>(_mechanics[i].Get()); found && IsFirstRegistration(i)) visit(*_mechanics[i], *found);
  }

  // If the mechanic throws, that is logged, and the others still start and end.
  void Register(UniqueMechanic& mechanic);
  void Unregister(UniqueMechanic& mechanic);

  Ref<EquipmentSetData> SetOf(const UniqueMechanic& mechanic) const;  // the active set that carries it, or null
  bool IsSetMechanic(Ref<const IUniqueMechanic> mechanic) const;      // whether an active set carries it, but no item
  bool IsWornArmourMechanic(const UniqueMechanic& mechanic) const;
  bool IsEquipped(const EquipmentData& data) const;

 private:
  struct Carried {
    Ref<const UniqueMechanic> Mechanic;
    Ref<const EquipmentData> Item;
    friend bool operator==(const Carried&, const Carried&) = default;
  };
  Task<> InitializeAsync();
  void DataChanged(Ref<EquipmentData> oldData, Ref<EquipmentData> newData);
  bool IsFirstRegistration(size_t index) const;

  Player& _player;
  std::vector<Ptr<UniqueMechanic>> _mechanics;
  std::vector<Carried> _items;
};
