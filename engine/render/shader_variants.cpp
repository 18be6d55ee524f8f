/*
 * Compiles a list of shader variants one per call, so that the caller can spread the work over
 * frames, and translates their words into the bits of ShaderVariant.
 */
#include "engine/render/shader_variants.hpp"

#include <algorithm>

#include "engine/assets/assets.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/shader_text.hpp"

REGISTER_TYPE(ShaderVariants);

// Words that aren't in the list are ignored.
static uint32_t BitsOf(const std::vector<std::string>& words) {
  uint32_t bits = 0;
  for (auto& word : words)
    if (auto known = std::ranges::find(ShaderVariant::Words, word); known != std::end(ShaderVariant::Words))
      bits |= 1u << (known - std::begin(ShaderVariant::Words));
  return bits;
}

void ShaderVariants::WarmUpNext() {
  if (IsWarmedUp()) return;
  // Counted before compiling, so a variant that fails isn't tried again.
  auto& next = Variants[_warmed++];
  Render::Port().WarmUp(next.Shader, BitsOf(next.With));
}

void ShaderVariants::Variant::Describe(Fields& f) {
  f("shader", Shader);
  f("with", With);
}
void ShaderVariants::Describe(Fields& f) { f("variants", Variants); }
