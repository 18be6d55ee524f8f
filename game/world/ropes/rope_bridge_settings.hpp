// How rope bridges sag, sway and roll. What goes up and down is told for a bridge of the reference span, and grows with
// a longer one.
#pragma once
#include "engine/assets/asset.hpp"

class RopeBridgeSettings : public Asset {
 public:
  // The hero's weight.
  float ReferenceSpan = 14.3f;
  float HeroSag = 0.55f;     // metres, when he stands in the middle
  float HeroTilt = 7;        // degrees, when he stands at the edge
  float LoadInTime = 0.35f;  // seconds until he weighs fully, or no longer
  float HalfWidth = 1.6f;

  // Others weigh their radius divided by his.
  float MinUnitWeight = 0.5f, MaxUnitWeight = 2;

  // Steps and landings give the deck a speed: metres a second, and degrees a second.
  float StrideLength = 1.4f;
  float RunSpeed = 6;  // at which a step has its full strength
  float StepKick = 1, StepSideKick = 0.25f, StepRollKick = 12;
  float LandingKick = 0.15f, MaxLandingKick = 2;  // the first for each metre a second of the fall

  float WindSway = 0.06f, WindRoll = 1.5f, WindPeriod = 5;

  // The spring.
  float Frequency = 0.9f, DampingRatio = 0.12f;
  float NeighbourPull = 20;
  float RollPerMeter = 25;  // degrees for each metre that it swings aside

  float MaxDrop = 0.8f, MaxRise = 0.15f, MaxSway = 0.25f, MaxRoll = 12;
  float ActiveDistance = 40;  // within which the hero keeps it awake

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};
