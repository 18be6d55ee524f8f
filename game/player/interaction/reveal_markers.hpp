// Components that change how PlayerLootReveal shows a usable thing.
#pragma once
#include <span>
#include <vector>

#include "engine/render/renderer.hpp"

// Belongs on the object of a thing or above it: the thing is revealed only from close by.
class RevealSecret : public Component {};

// Belongs on the object of a thing: only these renderers glow, instead of its whole figure (figure_renderers.hpp).
class RevealGlowRenderers : public Component {
 public:
  std::span<const Ref<Renderer>> Renderers() const { return _renderers; }
  void Describe(Fields& f) override { f("renderers", _renderers); }

 private:
  std::vector<Ref<Renderer>> _renderers;
};
