// How a usable thing wants to be treated by the hero's look around for loot.
#pragma once
#include <span>
#include <vector>

#include "engine/render/renderer.hpp"

// On it or above: it shows only from close by.
class RevealSecret : public Component {};

// Beside it: these glow, in place of all that lies below it.
class RevealGlowRenderers : public Component {
 public:
  std::span<const Ref<Renderer>> Renderers() const { return _renderers; }
  void Describe(Fields& f) override { f("renderers", _renderers); }

 private:
  std::vector<Ref<Renderer>> _renderers;
};
