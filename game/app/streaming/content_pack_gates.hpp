// Whether the hero may appear somewhere, as far as content on the device goes.
#pragma once
#include <string>
#include <vector>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class DungeonSettings;

namespace ContentPackGates {
Task<bool> StartAsync(Vec3 position);                        // all scenes that are streamed around it can be loaded
Task<bool> EnsureReadyAsync(std::vector<std::string> keys);  // so can all of these
std::vector<std::string> KeysOf(const Ref<DungeonSettings>& dungeon);  // what its stages are generated from
}  // namespace ContentPackGates
