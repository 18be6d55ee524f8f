/*
 * Registers the asset type and binds its sounds, and the volume of soft steps, to their keys in
 * the data.
 */
#include "game/player/steps/steps_sounds.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(StepsSounds);

void StepsSounds::Describe(Fields& f) {
  f("waterShallow", WaterShallow);
  f("waterMid", WaterMid);
  f("waterDeep", WaterDeep);
  f("fallback", Fallback);
  f("ladder", Ladder);
  f("addMidWeightStepSound", AddMidWeightStepSound);
  f("addHeavyWeightStepSound", AddHeavyWeightStepSound);
  f("softStepVolume", SoftStepVolume);
}
