// Lets the hero, or a thing that he carries, glow for a while. Others may do the same: it goes out with the last of
// them.
#pragma once
#include "game/rendering/reveal_glow_feature.hpp"

class FigureGlow {
 public:
  explicit FigureGlow(RevealGlowFeature::Kind kind) : _kind(kind) {}
  FigureGlow(const FigureGlow&) = delete;  // its owner hides it

  void Show(const SceneObject& figure, float maxWidth = Infinity);  // without what is wider: that must be scenery
  void Hide();
  bool IsShown() const { return !_glowing.empty(); }

 private:
  RevealGlowFeature::Kind _kind;
  std::vector<Ref<Renderer>> _glowing;
};
