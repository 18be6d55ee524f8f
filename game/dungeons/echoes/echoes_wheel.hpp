#pragma once
#include "engine/scene/transform.hpp"

namespace EchoesWheel {
// The axis about which a wheel turns, in its local space: the one along which its mesh is thinnest.
Vec3 Axle(Ref<const Transform> wheel);
}  // namespace EchoesWheel
