/*
 * Watches the particle systems found in OnEnabled and, once they have played and run empty,
 * disables or destroys its object as WhenFinished says.
 */
#include "engine/particles/effect_controller.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"

REGISTER_TYPE(EffectController);

void EffectController::OnEnabled() {
  _systems = FindAllBelow<ParticleSystem>(true);
  _hasPlayed = false;
}

void EffectController::OnLateFrame() {
  bool plays = std::ranges::any_of(
      _systems, [](auto& system) { return system && (system->IsEmitting() || system->Count() > 0); });
  _hasPlayed = _hasPlayed || plays;
  // Before the first particle nothing plays either, and that must not count as finished.
  if (plays || !_hasPlayed) return;
  _hasPlayed = false;
  if (WhenFinished == EffectEnd::Disable) Object().SetActive(false);
  if (WhenFinished == EffectEnd::Destroy) Object().Destroy();
}

void EffectController::Describe(Fields& f) { f("whenFinished", WhenFinished); }
