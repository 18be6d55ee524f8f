// The one place where the game's time is paused or scaled.
#pragma once
#include "game/core/activation_stack.hpp"
#include "game/core/extra_values_collection.hpp"

// The game continues once every pauser has resumed it. Pause and TryUnpause return whether this call stopped the game,
// or let it continue.
class PauseStack {
 public:
  static bool Pause(SourceKey pauser) { return Activator.Activate(pauser); }
  static bool TryUnpause(SourceKey pauser) { return Activator.TryDeactivate(pauser); }
  static void ForceRestoreAndUnpause();  // forgets every pauser and every factor of the time scale

  static ActivationStack Activator;
  static ExtraValuesCollection TimeScale;  // the game's speed is the product of all factors; a pause is a factor of 0
  static Event<bool> PauseChanged;         // raised after time has stopped or resumed
};
