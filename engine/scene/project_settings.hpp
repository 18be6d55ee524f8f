// Settings for the whole world of the game, from content/project.json.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class ProjectSettings {
 public:
  // Reads the settings, and also defines the layers and which of them collide. Returns what is wrong in the file. If
  // there is no file, nothing changes.
  [[nodiscard]] static std::vector<std::string> Open(const std::filesystem::path& file);

  static inline Vec3 Gravity{0, -9.81f, 0};
  static inline std::vector<std::string> Areas{"Walkable"};  // kinds of ground, for the paths of agents
  static inline LayerMask Ground = Layers::All;              // ground and obstacles, for paths and light probes
};
