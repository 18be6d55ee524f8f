// Whether the hero may appear somewhere, as far as content on the device goes.
#pragma once
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

namespace ContentPackGates {
Task<bool> StartAsync(Vec3 position);  // all scenes that are streamed around it can be loaded
}
