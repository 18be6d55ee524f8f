/*
 * Stores a cooldown as its start and end in game time, so that nothing has to be counted down in
 * each frame. The hero's memories are created when they are first asked for.
 */
#include "game/mechanics/memory/mechanic_memory.hpp"

#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"

void MechanicMemory::StartCooldown(double seconds) {
  _cooldownStart = Time::Now();
  _cooldownEnd = _cooldownStart + std::max(seconds, 0.);
}

float MechanicMemory::Progress() const {
  // Covers a cooldown of 0 seconds and one ended early, whose end is minus infinity, and keeps the
  // divisor below positive. A cooldown of 10 seconds that began at 100 gives 0.4 at 104.
  if (_cooldownStart >= _cooldownEnd) return 1;
  return Clamp01(float((Time::Now() - _cooldownStart) / (_cooldownEnd - _cooldownStart)));
}

// Defined here because the unique_ptr needs the complete FightMemory to delete it.
PairWeaponMemory::PairWeaponMemory() = default;
PairWeaponMemory::~PairWeaponMemory() = default;

PairWeaponMemory& PairWeaponMemory::Of(const Player& player) { return player.Object().FindOrAdd<PairWeaponMemory>(); }

MechanicMemory& PairWeaponMemory::For(const UniqueMechanic& mechanic) { return _mechanics[&mechanic]; }

FightMemory& PairWeaponMemory::Fights() {
  if (!_fights) _fights = std::make_unique<FightMemory>(*Find<Player>());
  return *_fights;
}
