// Colours a body for a while, over its own colours. A new colour replaces the last one.
#pragma once
#include <vector>

#include "engine/render/renderer.hpp"

class EnemyTint {
 public:
  void Apply(const SceneObject& root, Color tint);  // multiplies the body's colours by `tint`
  void Coat(const SceneObject& root, Color coat);   // blends in `coat` by its alpha, so it shows even on dark bodies
  void Clear();
  bool IsOn() const { return !_tinted.empty(); }

  static Color Tinted(const Material* material, Color tint);

 private:
  std::vector<Ref<Renderer>> _tinted;
};
