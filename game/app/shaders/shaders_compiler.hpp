// Compiles shader variants over many frames, and shows the progress.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class ShaderVariants;
class UiSlider;
class UiText;

class ShadersCompiler : public Component {
 public:
  static constexpr int MaxMillisecondsPerFrame = 30;

  const Ptr<ShaderVariants>& WorldShaderVariants(bool softShadows) const {
    return softShadows ? _softShadowsShaderVariants : _shaderVariants;
  }
  // If no variants are given, it compiles those of the world with hard shadows. At the end it destroys its object.
  Task<> CompileShadersAsync(std::vector<Ptr<ShaderVariants>> shaderVariants);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiText> _progress;
  Ref<UiSlider> _slider;
  Ptr<ShaderVariants> _shaderVariants, _softShadowsShaderVariants;
};
