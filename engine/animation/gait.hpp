// Steps that match the ground: a foot that stands goes back exactly as fast as the body goes on.
#pragma once
#include "engine/animation/body_pose.hpp"

enum class Footing : uint8_t {
  TwoLegs,
  FourLegs,  // on its hands too
  ManyLegs,  // on the legs of its BodyPlan
  Slither,   // along the wave of its first chain
};

struct Gait {
  Vec3 Velocity;   // in leg lengths for each second of the clip, as the body faces
  float Turn = 0;  // degrees for each second of the clip, to the right
};

struct Stride {
  float Share = 1;  // of the whole movement, for poses that hardly walk
  float Swing = 0;  // how much the arms go with it
  Footing Kind = Footing::TwoLegs;
};

// Adds to the pose what it is like after so many cycles, each of so many seconds. The left foot touches the ground when
// one begins, the right in the middle. Who stands still breathes.
void AddSteps(BodyPose& pose, const Gait& gait, const Stride& stride, float cycles, float seconds);
