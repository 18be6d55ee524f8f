// The cooldowns that the HUD shows for the hero's powers.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/mechanics/i_unique_mechanic.hpp"

// A cooldown that knows its own state, such as the one in a mechanic's memory.
class IMechanicCooldownSource {
 public:
  virtual ~IMechanicCooldownSource() = default;
  virtual float Progress() const = 0;  // from 0 at its start to 1
  virtual bool IsReady() const = 0;
};

// Cooldowns that are over are removed automatically. All times are game time.
class MechanicCooldowns : public Entity {
 public:
  using Mechanic = Ref<const IUniqueMechanic>;
  using Entity::Entity;

  Event<Mechanic> Changed;  // raised when a cooldown starts, changes or ends

  void Start(Mechanic mechanic, double seconds);  // 0 or less ends it
  void Start(Mechanic mechanic, const IMechanicCooldownSource& source);
  void Prolong(Mechanic mechanic, double remaining);  // Progress() still counts from its start
  bool Remove(Mechanic mechanic);

  bool IsActive(Mechanic mechanic) const { return _cooldowns.Has(mechanic); }
  float Progress(Mechanic mechanic) const;  // 1 if it has none
  template <class F> void ForEach(F visit) const {
    for (const auto& [mechanic, cooldown] : _cooldowns) visit(mechanic);
  }

 private:
  struct Cooldown {
    double Start = 0, End = 0;
    Ref<const IMechanicCooldownSource> Source;  // if set, it is used instead of End
    bool HasSource = false;

    float Progress() const;
    bool IsReady() const;
  };
  void Set(Mechanic mechanic, const Cooldown& cooldown);
  Task<> Tick();

  Table<Mechanic, Cooldown> _cooldowns;
  bool _isTicking = false;
};
