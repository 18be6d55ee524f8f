// What outlives a power that is put away: its cooldown, and what it knows of enemies.
#pragma once
#include "engine/core/name.hpp"
#include "game/mechanics/indicators/mechanic_cooldowns.hpp"
#include "game/mechanics/memory/per_enemy_memory.hpp"

class FightMemory;
class Player;
class UniqueMechanic;

// Of one mechanic for one hero. Its timers and flags are made when they are first asked for.
class MechanicMemory : public Entity, public IMechanicCooldownSource {
 public:
  using Entity::Entity;

  bool IsCoolingDown() const { return Time::Now() < _cooldownEnd; }
  double CooldownRemaining() const { return std::max(_cooldownEnd - Time::Now(), 0.); }
  void StartCooldown(double seconds);
  void EndCooldown() { _cooldownEnd = -Infinity; }
  float Progress() const override;
  bool IsReady() const override { return !IsCoolingDown(); }

  PerEnemyTimer& Timer(Name key) { return _timers[key]; }
  PerEnemyFlag& Flag(Name key) { return _flags[key]; }

 private:
  Table<Name, PerEnemyTimer> _timers;
  Table<Name, PerEnemyFlag> _flags;
  double _cooldownStart = 0, _cooldownEnd = -Infinity;
};

// On the hero, for as long as he is there.
class PairWeaponMemory : public Component {
 public:
  PairWeaponMemory();
  ~PairWeaponMemory() override;
  static PairWeaponMemory& Of(const Player& player);  // made when it is first asked for

  MechanicMemory& For(const UniqueMechanic& mechanic);
  PerEnemyTimer& SharedTimer(Name key) { return _sharedTimers[key]; }  // for several mechanics of the hero
  FightMemory& Fights();                                               // who has hurt him

 private:
  Table<Ref<const UniqueMechanic>, MechanicMemory> _mechanics;
  Table<Name, PerEnemyTimer> _sharedTimers;
  std::unique_ptr<FightMemory> _fights;
};
