#pragma once
#include <span>

#include "engine/physics/rigid_body.hpp"

// Lifts the object with all of its `bodies` if one of them is deep in the ground. That body would otherwise stay stuck
// there, and tremble, once forces move it. What is higher than both `surface` and the object counts as a wall, not as
// ground.
void LiftOutOfGround(SceneObject& object, std::span<const Ref<RigidBody>> bodies, float surface);
