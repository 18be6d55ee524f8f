// Steps without sliding feet: a foot on the ground moves back exactly as fast as the body moves on.
#pragma once
#include "engine/animation/body_pose.hpp"

enum class Footing : uint8_t {
  TwoLegs,
  FourLegs,  // on hands and feet
  ManyLegs,  // on the legs of its BodyPlan
  Slither,   // along the wave of the first chain that the pose set names
};

struct Gait {
  Vec3 Velocity;   // in leg lengths for each second of the clip, along the body's own axes
  float Turn = 0;  // degrees for each second of the clip, to the right
};

struct Stride {
  float Share = 1;  // how much of the movement is added; feet slide unless it is 1
  float Swing = 0;  // how much the arms swing
  Footing Kind = Footing::TwoLegs;
};

// Adds to the pose how a walking body moves after this many cycles, each of which takes `seconds`. On two legs,
// the left foot touches the ground when a cycle begins, the right one in its middle. A body that stands still breathes.
void AddSteps(BodyPose& pose, const Gait& gait, const Stride& stride, float cycles, float seconds);
