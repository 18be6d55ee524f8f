// Solids as the library needs them to move bodies.
#pragma once
#include "engine/physics/bullet.hpp"
#include "engine/physics/solid.hpp"

std::unique_ptr<btCollisionShape> MakeShape(const Solid& solid);
Pose MiddleOf(const Solid& solid);   // where that shape lies
float VolumeOf(const Solid& solid);  // about
