// Turns solids into Bullet's shapes, which Bullet needs to move bodies.
#pragma once
#include "engine/physics/bullet.hpp"
#include "engine/physics/solid.hpp"

std::unique_ptr<btCollisionShape> MakeShape(const Solid& solid);
Pose MiddleOf(const Solid& solid);   // the pose of the shape that MakeShape returns
float VolumeOf(const Solid& solid);  // roughly
