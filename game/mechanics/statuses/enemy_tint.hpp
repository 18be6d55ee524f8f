// Colours a body for a while, over its own colours.
#pragma once
#include <vector>

#include "engine/render/renderer.hpp"

class EnemyTint {
 public:
  void Apply(const SceneObject& root, Color tint);  // replaces the present tint
  void Coat(const SceneObject& root, Color coat);   // blends in `coat` by its alpha, so that even dark bodies turn pale
  void Clear();
  bool IsOn() const { return !_tinted.empty(); }

  static Color Tinted(const Material* material, Color tint);

 private:
  std::vector<Ref<Renderer>> _tinted;
};
