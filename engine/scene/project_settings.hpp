// What the content says of its world as a whole: content/project.json.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/layers.hpp"

class ProjectSettings {
 public:
  // Puts the layers and what they meet into effect too. Returns what is wrong in the file; without a file all stays.
  [[nodiscard]] static std::vector<std::string> Open(const std::filesystem::path& file);

  static inline Vec3 Gravity{0, -9.81f, 0};
  static inline std::vector<std::string> Areas{"Walkable"};  // of the ground on which agents find their ways
  static inline LayerMask Ground = Layers::All;              // what it is made of, and what stands in their way
};
