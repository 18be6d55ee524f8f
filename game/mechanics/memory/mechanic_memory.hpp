// What a weapon's power remembers after the hero has put the weapon away: the cooldown, and facts about enemies.
#pragma once
#include "engine/core/name.hpp"
#include "game/mechanics/indicators/mechanic_cooldowns.hpp"
#include "game/mechanics/memory/per_enemy_memory.hpp"

class FightMemory;
class Player;
class UniqueMechanic;

// For one mechanic and one hero. Its timers and flags are created at first use.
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

// A component of the hero, which lives as long as he does.
class PairWeaponMemory : public Component {
 public:
  PairWeaponMemory();
  ~PairWeaponMemory() override;
  static PairWeaponMemory& Of(const Player& player);  // created at first use

  MechanicMemory& For(const UniqueMechanic& mechanic);
  PerEnemyTimer& SharedTimer(Name key) { return _sharedTimers[key]; }  // for several mechanics of the hero
  FightMemory& Fights();                                               // which enemies have hurt him

 private:
  Table<Ref<const UniqueMechanic>, MechanicMemory> _mechanics;
  Table<Name, PerEnemyTimer> _sharedTimers;
  std::unique_ptr<FightMemory> _fights;
};
