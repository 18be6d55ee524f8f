#include "game/effects/probe_light.hpp"

#include "engine/render/light_probes.hpp"
#include "game/effects/main_light.hpp"
#include "game/services/facade.hpp"

namespace {
float SunOcclusion(Vec4 occlusion) {
  const float channels[]{occlusion.X, occlusion.Y, occlusion.Z, occlusion.W};
  const int channel = Facade::MainLight ? Facade::MainLight->Light().OcclusionChannel : -1;
  return channel >= 0 && channel < 4 ? channels[channel] : 1;
}

Color Direct(Vec3 normal) {
  if (!Facade::MainLight || !Facade::MainLight->Light().Running()) return Color::Black;
  const LightView sun = Facade::MainLight->Light().View();  // its power has colour, intensity and temperature in it
  return Color{sun.Power.X, sun.Power.Y, sun.Power.Z} * std::max(0.f, -Dot(sun.Direction, normal));
}

float Ratio(float lit, float full) { return full > 0.0001f ? std::clamp(lit / full, ProbeLight::MinTint, 1.f) : 1; }
}  // namespace

Color ProbeLight::Tint(Vec3 point, Vec3 normal) {
  const LightProbeSample probe = LightProbes::At(point + normal * Lift);
  const Color direct = Direct(normal);
  const Color lit = direct * SunOcclusion(probe.Occlusion) + probe.Ambient.Evaluate(normal);
  const Color full = direct + LightProbes::OfOpenSky().Evaluate(normal);
  return {Ratio(lit.R, full.R), Ratio(lit.G, full.G), Ratio(lit.B, full.B), 1};
}

// Colours of the screen are square roots of light, as in the shaders, so the tint needs its root too.
Color ProbeLight::Apply(Color color, Color tint) {
  return {color.R * std::sqrt(tint.R), color.G * std::sqrt(tint.G), color.B * std::sqrt(tint.B), color.A};
}
