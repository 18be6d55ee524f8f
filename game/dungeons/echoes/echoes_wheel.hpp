#pragma once
#include "engine/scene/transform.hpp"

namespace EchoesWheel {
// About which a wheel turns, as it sees it itself: across its flat side.
Vec3 Axle(Ref<const Transform> wheel);
}  // namespace EchoesWheel
