#include "game/rendering/soft_shadows_feature.hpp"

#include "engine/core/start_up.hpp"
#include "engine/render/light.hpp"
#include "engine/render/rendering.hpp"

namespace {
bool isEnabled = false;
std::vector<Ref<Light>>& Upgraded() {
  static auto& lights = *new std::vector<Ref<Light>>;
  return lights;
}
void UpgradeLights(Camera&) {
  for (Light* light : Light::All())
    if (light->Kind == LightKind::Directional && light->Shadows == LightShadows::Hard) {
      light->Shadows = LightShadows::Soft;
      Upgraded().push_back(light);
    }
}
}  // namespace

bool SoftShadowsFeature::Enabled() { return isEnabled; }
int SoftShadowsFeature::UpgradedCount() { return int(Upgraded().size()); }

void SoftShadowsFeature::SetEnabled(bool enabled) {
  if (std::exchange(isEnabled, enabled) == enabled) return;
  if (enabled)
    Render::CameraBegins.Add(&UpgradeLights);
  else
    Render::CameraBegins.Remove(&UpgradeLights);
  if (!enabled) RestoreHardShadows();
}

void SoftShadowsFeature::RestoreHardShadows() {
  for (auto& light : std::exchange(Upgraded(), {}))
    if (light) light->Shadows = LightShadows::Hard;
}

void SoftShadowsFeature::ResetStatics() {
  Upgraded().clear();
  SetEnabled(false);
}
START_UP(ResetStatics, &SoftShadowsFeature::ResetStatics);
