// One pip at the hero's target, for a power that has marked an enemy.
#pragma once
#include "engine/assets/template.hpp"
#include "game/combat/feedback/target_counter_pips.hpp"

class Health;
class InteractableIndicator;
class PlayerTargetFinder;

class TargetPip {
 public:
  // `look` needs a TargetCounterPips, or nothing is shown. The caller has to destroy the object that this returns.
  Ref<SceneObject> Create(const Ptr<Template>& look, Transform& hero);

  // To be called in every late frame, with `flashes` if something has happened to the mark. The pip is visible while
  // the hero aims at `marked`.
  void Show(const PlayerTargetFinder& finder, Ref<Health> marked, bool flashes);

 private:
  Ref<TargetCounterPips> _pips;
  Ref<InteractableIndicator> _shownOver;
};
