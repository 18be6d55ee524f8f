// Pips around the hero's target: how many feathers it carries.
#pragma once
#include "engine/assets/template.hpp"
#include "game/combat/feedback/target_counter_pips.hpp"
#include "game/enemies/framework/ai.hpp"

class InteractableIndicator;
class PlayerTargetFinder;

class FlockPips {
 public:
  void Begin(Ref<TargetCounterPips> pips) { _pips = pips; }                         // null: nothing is shown
  void Show(const PlayerTargetFinder& finder, Ref<AI> target, int count, int max);  // in every late frame
  void TornOut(AI& enemy, int count);                                               // the pips of torn feathers flash

 private:
  struct Shown {
    Ref<AI> Enemy;
    Ref<InteractableIndicator> Ring;
    int Count = -1;
    bool operator==(const Shown&) const = default;
  };
  struct Torn {
    Ref<AI> Enemy;
    int Count = 0;
    std::optional<double> FlashesUntil;  // empty until the flash has begun
  };
  void SetTo(const Shown& now, int max, int flashFrom, int flashTo);

  Ref<TargetCounterPips> _pips;
  Shown _shown;
  std::optional<Torn> _torn;
};
