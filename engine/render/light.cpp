/*
 * Keeps a list of enabled lights and turns a light's settings into the LightView that rendering
 * uses. OnEnabled() and OnDisabled() maintain the list, which All() exposes and Sun() searches
 * afresh at each call. View() reads the transform and settings anew, so its result is a snapshot.
 */
#include "engine/render/light.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Light);

static std::vector<Light*>& Shining() {
  // Never deleted, so lights disabled while the program exits still find a list.
  static auto& all = *new std::vector<Light*>;
  return all;
}
const std::vector<Light*>& Light::All() { return Shining(); }

void Light::OnEnabled() { Shining().push_back(this); }
void Light::OnDisabled() { std::erase(Shining(), this); }

// Null if no directional light is enabled; of equally bright ones, the one enabled first wins.
Light* Light::Sun() {
  Light* sun = nullptr;
  for (Light* light : Shining())
    if (light->Kind == LightKind::Directional && (!sun || light->Intensity > sun->Intensity)) sun = light;
  return sun;
}

// The colour of a black body, by a common approximation that is right within a few percent.
Color ColorOfTemperature(float kelvin) {
  // In hundreds of kelvin: 6500 gives t = 65 and about (1, 0.996, 0.98). The branches also keep
  // pow() and log() away from arguments of zero or less.
  float t = std::clamp(kelvin, 1000.f, 40000.f) / 100;
  auto share = [](double value) { return Clamp01(float(value / 255)); };
  return {t <= 66 ? 1 : share(329.698727446 * std::pow(t - 60, -0.1332047592)),
          t <= 66 ? share(99.4708025861 * std::log(t) - 161.1195681661)
                  : share(288.1221695283 * std::pow(t - 60, -0.0755148492)),
          t >= 66   ? 1
          : t <= 19 ? 0
                    : share(138.5177312231 * std::log(t - 10) - 305.0447927307),
          1};
}

LightView Light::View() const {
  Color color = Temperature > 0 ? Tint * ColorOfTemperature(Temperature) : Tint;
  // Half the cone, as the angle is measured from the axis: 60 degrees gives an outer edge at 30
  // and an inner one at 22.5. The colour is squared below before Intensity scales it, so 0.5
  // becomes 0.25.
  float outer = ToRadians(SpotAngle) / 2;
  return {.Kind = Kind,
          .Position = Tf().Position(),
          .Direction = Tf().Forward(),
          .Power = Vec3{color.R * color.R, color.G * color.G, color.B * color.B} * Intensity,
          .Range = Range,
          .CosInner = std::cos(outer * 0.75f),
          .CosOuter = std::cos(outer),
          .ShadowStrength = Shadows == LightShadows::None ? 0 : ShadowStrength,
          .SoftShadows = Shadows == LightShadows::Soft};
}

void Light::Describe(Fields& f) {
  f("kind", Kind);
  f("color", Tint);
  f("intensity", Intensity);
  f("range", Range);
  f("spotAngle", SpotAngle);
  f("temperature", Temperature);
  f("shadows", Shadows);
  f("shadowStrength", ShadowStrength);
  f("occlusionChannel", OcclusionChannel);
  f("baked", Baked);
}
