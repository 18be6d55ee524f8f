#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class Transform;

// Scenery, a shut gate too, between two who are on their feet, at a blow's height.
bool IsWallBetween(const Transform& one, const Transform& other);

// Anything on these layers that the straight way meets, at this height over both points. Parts of the two are no wall,
// and hide none.
bool IsWallBetween(Vec3 from, Vec3 to, float height, LayerMask walls, Ref<const Transform> one,
                   Ref<const Transform> other);
