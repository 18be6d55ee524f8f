/*
 * Lists the values that shape a rope bridge for the data system, and rejects those with which its
 * springs or its wind can't work.
 */
#include "game/world/ropes/rope_bridge_settings.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(RopeBridgeSettings);

void RopeBridgeSettings::Describe(Fields& f) {
  f("referenceSpan", ReferenceSpan);
  f("heroSag", HeroSag);
  f("heroTilt", HeroTilt);
  f("loadInTime", LoadInTime);
  f("halfWidth", HalfWidth);
  f("minUnitWeight", MinUnitWeight);
  f("maxUnitWeight", MaxUnitWeight);
  f("strideLength", StrideLength);
  f("runSpeed", RunSpeed);
  f("stepKick", StepKick);
  f("stepSideKick", StepSideKick);
  f("stepRollKick", StepRollKick);
  f("landingKick", LandingKick);
  f("maxLandingKick", MaxLandingKick);
  f("windSway", WindSway);
  f("windRoll", WindRoll);
  f("windPeriod", WindPeriod);
  f("frequency", Frequency);
  f("dampingRatio", DampingRatio);
  f("neighbourPull", NeighbourPull);
  f("rollPerMeter", RollPerMeter);
  f("maxDrop", MaxDrop);
  f("maxRise", MaxRise);
  f("maxSway", MaxSway);
  f("maxRoll", MaxRoll);
  f("activeDistance", ActiveDistance);
}

void RopeBridgeSettings::Validate(Checker& check) const {
  // At 1 the deck returns without swinging past its target. At the default 0.12, each swing is
  // about two thirds as large as the one before, leaving aside the pull of the neighbours.
  check.Expect(DampingRatio >= 0.05f && DampingRatio <= 1, "has a damping ratio outside 0.05 to 1");
  // The deck divides by the wind period and wraps its wind clock at it, so 0 would turn the
  // offsets into NaN.
  check.Expect(LoadInTime > 0 && HalfWidth > 0 && RunSpeed > 0 && WindPeriod > 0,
               "needs a load-in time, a width, a run speed and a wind period above 0");
}
