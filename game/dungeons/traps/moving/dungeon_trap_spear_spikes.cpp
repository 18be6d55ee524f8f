/*
 * Adds to the thrust cycle a strike by each attacker, and a working or rusted look. Whether the
 * trap works is kept only in the active flag of the _active object: IsArmed reads it, so a rusted
 * trap ignores its plate.
 */
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes.hpp"

#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes_randomizer.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

REGISTER_TYPE(DungeonTrapSpearSpikes);

bool DungeonTrapSpearSpikes::IsActive() const { return _active->ActiveSelf(); }

void DungeonTrapSpearSpikes::SetActive(bool active) {
  _active->SetActive(active);
  _inactive->SetActive(!active);
}

void DungeonTrapSpearSpikes::OnFirstFrame() {
  DungeonThrustTrap::OnFirstFrame();
  // Brings the rusted look in line with whatever state _active has by now.
  _inactive->SetActive(!IsActive());
}

void DungeonTrapSpearSpikes::OnOut() {
  // Called once per thrust, at full reach; the time that the spears stay out brings no further
  // strike from here.
  for (auto attacker : _attackers) attacker->HitColliders({.TargetLayers = _layers});
}

void DungeonTrapSpearSpikes::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  TrapMeta trap{.Kind = TrapKind::SpearSpikes,
                .KeepChain = place.KeepChain,
                .Repeatable = true,
                .HitsEnemies = true,
                .PlateCount = 1};
  if (const auto randomizer = FindAbove<DungeonTrapSpearSpikesRandomizer>(true)) randomizer->AddRollsTo(trap);
  block.Traps.push_back(trap);
}

void DungeonTrapSpearSpikes::Describe(Fields& f) {
  DungeonThrustTrap::Describe(f);
  f("layers", _layers);
  f("attackers", _attackers, Fill::Child);
  f("active", _active, Fill::Required);
  f("inactive", _inactive, Fill::Required);
}
