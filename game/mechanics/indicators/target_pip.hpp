// One pip at the hero's target, for a power that has marked an enemy.
#pragma once
#include "engine/assets/template.hpp"
#include "game/combat/feedback/target_counter_pips.hpp"

class Health;
class InteractableIndicator;
class PlayerTargetFinder;

class TargetPip {
 public:
  // `look` has a TargetCounterPips; without one nothing is shown. Whoever creates it ends the object that this gives.
  Ref<SceneObject> Create(const Ptr<Template>& look, Transform& hero);

  // In every late frame, and with a flash when something happens to the mark. It is seen while the hero aims at him.
  void Show(const PlayerTargetFinder& finder, Ref<Health> marked, bool flashes);

 private:
  Ref<TargetCounterPips> _pips;
  Ref<InteractableIndicator> _shownOver;
};
