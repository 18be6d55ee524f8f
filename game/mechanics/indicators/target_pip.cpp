/*
 * Shows a single pip over the indicator of the enemy that the hero aims at, if that enemy is the
 * marked one. Show() remembers the indicator that the pip was last set over, and does nothing
 * while it stays the same.
 */
#include "game/mechanics/indicators/target_pip.hpp"

#include "engine/scene/clone.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

Ref<SceneObject> TargetPip::Create(const Ptr<Template>& look, Transform& hero) {
  if (!look) return nullptr;
  SceneObject& made = Clone(look->Root(), Place::Under(hero));
  _pips = made.Find<TargetCounterPips>();
  return &made;
}

void TargetPip::Show(const PlayerTargetFinder& finder, Ref<Health> marked, bool flashes) {
  if (!_pips) return;
  const bool isAimedAt = marked && finder.CurrentTarget() == marked;
  const Ref<InteractableIndicator> ring = isAimedAt ? finder.CurrentIndicator() : nullptr;
  // A flash has to get through even if the pip stays where it is.
  if (!flashes && ring == _shownOver) return;
  _shownOver = ring;
  if (ring)
    _pips->Set(ring->Tf(), 1, 1, flashes);
  else
    _pips->Hide();
}
