// Chooses the hero's animator states by the weapons in his hands.
#pragma once
#include "engine/core/name.hpp"

struct PlayerHands;

namespace LocomotionStates {
inline constexpr int StepBackWeights = 3;

Name LocomotionOf(const PlayerHands& hands, bool blocking);
Name StepBackOf(const PlayerHands& hands, int weight);  // the weight, 0 to 2, counts only with a raised weapon

// The playback speed of his steps while he turns a thing that he pulls.
float PullAnimationSpeed(float sideSpeed, float clipSideSpeed);
}  // namespace LocomotionStates
