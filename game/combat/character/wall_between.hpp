#pragma once
#include "engine/math/vector.hpp"

class Transform;

bool IsWallBetween(Vec3 one, Vec3 other);                          // scenery, a shut gate too
bool IsWallBetween(const Transform& one, const Transform& other);  // two who are on their feet, at a blow's height
