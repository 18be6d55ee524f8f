// How rope bridges sag, sway and roll. Vertical values are for a bridge with the reference span, and are larger for a
// longer bridge.
#pragma once
#include "engine/assets/asset.hpp"

class RopeBridgeSettings : public Asset {
 public:
  // What the hero's weight does to a bridge that is ReferenceSpan metres long.
  float ReferenceSpan = 14.3f;
  float HeroSag = 0.55f;     // metres, when he stands in the middle
  float HeroTilt = 7;        // degrees, when he stands at the edge
  float LoadInTime = 0.35f;  // seconds until his full weight is on the deck, or off it again
  float HalfWidth = 1.6f;

  // The weight of other characters is their radius divided by the hero's.
  float MinUnitWeight = 0.5f, MaxUnitWeight = 2;

  // Steps and landings give the deck a speed: metres a second, and degrees a second.
  float StrideLength = 1.4f;  // metres between two steps
  float RunSpeed = 6;         // metres a second; a step at this speed gives the step kicks below, a faster one more
  float StepKick = 1, StepSideKick = 0.25f, StepRollKick = 12;
  float LandingKick = 0.15f, MaxLandingKick = 2;  // LandingKick is multiplied by the speed of the fall

  float WindSway = 0.06f, WindRoll = 1.5f, WindPeriod = 5;

  // The spring.
  float Frequency = 0.9f, DampingRatio = 0.12f;
  float NeighbourPull = 20;
  float RollPerMeter = 25;  // degrees for each metre that it swings aside

  float MaxDrop = 0.8f, MaxRise = 0.15f, MaxSway = 0.25f, MaxRoll = 12;
  float ActiveDistance = 40;  // the bridge is simulated while the hero is within this distance

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};
