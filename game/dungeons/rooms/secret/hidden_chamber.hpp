// Hides what the hero must not see yet: its renderers aren't drawn, and its lights are off.
#pragma once
#include <vector>

#include "engine/core/function_ref.hpp"
#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

class Light;
class Renderer;

class HiddenChamber {
 public:
  using Test = FunctionRef<bool(const Component& part, const Bounds& box)>;

  void HideAll(SceneObject& root);
  void HideThose(SceneObject& root, Test isInside);
  void Show();

 private:
  std::vector<Ref<Renderer>> _renderers;
  std::vector<Ref<Light>> _lights;  // those that were on
};
