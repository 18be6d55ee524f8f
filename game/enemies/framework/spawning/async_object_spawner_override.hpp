// The base of components that give a spawner overrides which are settled only when it spawns.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class AsyncObjectSpawnerOverride : public Component {
 public:
  virtual std::optional<SpawnOverride> Override() const { return std::nullopt; }
  virtual std::vector<SpawnOverride> Overrides() const {  // for those that have several
    if (auto one = Override()) return {*one};
    return {};
  }
};
