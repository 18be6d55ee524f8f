// Lets the hero, or a thing that he carries, glow for a while. If several FigureGlows show the same thing, it glows
// until the last of them is hidden.
#pragma once
#include "game/rendering/reveal_glow_feature.hpp"

class FigureGlow {
 public:
  explicit FigureGlow(RevealGlowFeature::Kind kind) : _kind(kind) {}
  FigureGlow(const FigureGlow&) = delete;  // its owner has to call Hide: the destructor doesn't

  void Show(const SceneObject& figure, float maxWidth = Infinity);  // wider parts count as scenery, and don't glow
  void Hide();
  bool IsShown() const { return !_glowing.empty(); }

 private:
  RevealGlowFeature::Kind _kind;
  std::vector<Ref<Renderer>> _glowing;
};
