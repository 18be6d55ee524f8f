#include "game/rendering/figure_glow.hpp"

#include "game/effects/figure_renderers.hpp"

void FigureGlow::Show(const SceneObject& figure, float maxWidth) {
  Hide();
  CollectFigureRenderers(figure, _glowing);
  std::erase_if(_glowing, [&](const Ref<Renderer>& part) { return !part->Enabled() || !CanGlow(*part, maxWidth); });
  for (const auto& part : _glowing) RevealGlowFeature::Hold(part, _kind);
}

void FigureGlow::Hide() {
  for (const auto& part : std::exchange(_glowing, {})) RevealGlowFeature::LetGo(part, _kind);
}
