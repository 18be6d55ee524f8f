/*
 * Compiles collections of shader variants in slices of about 30 ms, one slice a frame, so that the
 * progress display can move in between. Null and finished collections are dropped first, the
 * others follow one after another, and at the end unused assets are unloaded and the object is
 * destroyed.
 */
#include "game/app/shaders/shaders_compiler.hpp"

#include <fmt/format.h>

#include <chrono>

#include "engine/assets/assets.hpp"
#include "engine/render/shader_variants.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

REGISTER_TYPE(ShadersCompiler);

// Compiles at least one variant, and more until MaxMillisecondsPerFrame have passed. Returns their number. Repeatable
// runs compile all variants at once.
static int WarmUpForAFrame(ShaderVariants& collection) {
  using std::chrono::steady_clock;
  // The clock is read only after a variant is done: a first one that takes 80 ms makes the slice
  // 80 ms long.
  const auto end = steady_clock::now() + std::chrono::milliseconds(ShadersCompiler::MaxMillisecondsPerFrame);
  int count = 0;
  do {
    collection.WarmUpNext();
    ++count;
  } while (!collection.IsWarmedUp() && (FrameLoop::Repeatable() || steady_clock::now() < end));
  return count;
}

void ShadersCompiler::OnCreated() {
  _slider->SetRange(0, 1);
  _slider->SetValue(0);
}

Task<> ShadersCompiler::CompileShadersAsync(std::vector<Ptr<ShaderVariants>> shaderVariants) {
  if (shaderVariants.empty()) shaderVariants.push_back(_shaderVariants);
  std::erase_if(shaderVariants, [](auto& collection) { return !collection || collection->IsWarmedUp(); });
  int total = 0, warmed = 0;
  for (auto& collection : shaderVariants) total += collection->Count();

  for (auto& collection : shaderVariants) {
    while (!collection->IsWarmedUp()) {
      warmed += WarmUpForAFrame(*collection);
      _progress->SetText(fmt::format("{}/{}", warmed, total));
      // Two collections of 120 and 80 give a total of 200, so after 50 variants the text is 50/200
      // and the slider 0.25.
      _slider->SetValue(float(warmed) / float(total));
      co_await Wait::NextFrame(this);
    }
  }
  co_await Wait::Seconds(0.5, this, Clock::Real);
  co_await Assets::UnloadUnused();
  Object().Destroy();
}

void ShadersCompiler::Describe(Fields& f) {
  f("progress", _progress, Fill::Required);
  f("slider", _slider, Fill::Required);
  f("shaderVariants", _shaderVariants);
  f("softShadowsShaderVariants", _softShadowsShaderVariants);
}
