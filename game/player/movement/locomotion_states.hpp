// Which states of the hero's animator go with what he holds.
#pragma once
#include "engine/core/name.hpp"

struct PlayerHands;

namespace LocomotionStates {
inline constexpr int StepBackWeights = 3;

Name LocomotionOf(const PlayerHands& hands, bool blocking);
Name StepBackOf(const PlayerHands& hands, int weight);  // the weight, 0 to 2, counts only with a raised weapon

// How fast the legs go while he turns what he pulls.
float PullAnimationSpeed(float sideSpeed, float clipSideSpeed);
}  // namespace LocomotionStates
