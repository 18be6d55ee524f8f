// The one place that pauses the game and slows its time.
#pragma once
#include "game/core/activation_stack.hpp"
#include "game/core/extra_values_collection.hpp"

// The game runs again when the last who paused it has resumed it.
class PauseStack {
 public:
  static bool Pause(SourceKey pauser) { return Activator.Activate(pauser); }            // whether it was this call
  static bool TryUnpause(SourceKey pauser) { return Activator.TryDeactivate(pauser); }  // that paused or resumed
  static void ForceRestoreAndUnpause();  // forgets every pauser and every factor of the time scale

  static ActivationStack Activator;
  static ExtraValuesCollection TimeScale;  // all factors together, the pause among them, are the speed of the game
  static Event<bool> PauseChanged;         // after time has stopped or goes on
};
