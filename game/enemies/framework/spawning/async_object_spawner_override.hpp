// The base class of components that add overrides to a spawner, whose values are determined only when it spawns.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class AsyncObjectSpawnerOverride : public Component {
 public:
  virtual std::optional<SpawnOverride> Override() const { return std::nullopt; }
  virtual std::vector<SpawnOverride> Overrides() const {  // for components with several
    if (auto one = Override()) return {*one};
    return {};
  }
};
