// Colours a body for a while, over its own colours.
#pragma once
#include <vector>

#include "engine/render/renderer.hpp"

class EnemyTint {
 public:
  void Apply(const SceneObject& root, Color tint);  // in the place of the present one
  void Coat(const SceneObject& root, Color coat);   // covers its colours, by its alpha: dark bodies turn pale too
  void Clear();
  bool IsOn() const { return !_tinted.empty(); }

  static Color Tinted(const Material* material, Color tint);

 private:
  std::vector<Ref<Renderer>> _tinted;
};
