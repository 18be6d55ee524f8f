#pragma once
#include "engine/math/vector.hpp"

class Transform;

bool IsWallBetween(Vec3 one, Vec3 other, float radius);            // scenery, a shut gate too, for a thing so thick
bool IsWallBetween(const Transform& one, const Transform& other);  // two who are on their feet, at a blow's height
