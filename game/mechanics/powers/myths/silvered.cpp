#include "game/mechanics/powers/myths/silvered.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"

Color Silvered(Color color, Color tint) {
  const float brightness = std::max({color.R, color.G, color.B});
  return {tint.R * brightness, tint.G * brightness, tint.B * brightness, color.A};
}

Gradient Silvered(Gradient gradient, Color tint) {
  if (gradient.Colors.empty()) gradient.Colors = {{0, Color::White}};
  for (Gradient::ColorKey& key : gradient.Colors) key.Value = Silvered(key.Value, tint);
  return gradient;
}

ParticleColor Silvered(ParticleColor color, Color tint) {
  for (Color* single : {&color.Min, &color.Max}) *single = Silvered(*single, tint);
  for (Gradient* gradient : {&color.Low, &color.High}) *gradient = Silvered(std::move(*gradient), tint);
  return color;
}

void Silver(SceneObject& effect, Color tint) {
  for (const Ref<ParticleSystem> particles : effect.FindAllBelow<ParticleSystem>(true)) {
    particles->Main.StartColor = Silvered(particles->Main.StartColor, tint);
    if (auto& later = particles->ColorOverLifetime) later = Silvered(*later, tint);
  }
  for (const Ref<Light> light : effect.FindAllBelow<Light>(true)) light->Tint = Silvered(light->Tint, tint);
}
