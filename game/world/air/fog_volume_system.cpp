/*
 * Keeps the list of enabled fog volumes and turns it into one fog per frame. An updater on an
 * object that survives scene loads calls UpdateFogVolumes late in the frame. That asks EachShareAt
 * for the weights at the evaluator's position, adds up the volumes' looks by share and fills the
 * rest with the default fog. Without an evaluator the fog stays as it is.
 */
#include "game/world/air/fog_volume_system.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/render/atmosphere.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"

namespace {
std::vector<Ref<FogVolume>> fogVolumes;
Ref<FogSystemSettings> fogSettings;
Ref<FogVolumeData> defaultOverride;

class FogVolumeUpdater : public Component {
 public:
  void OnLateFrame() override { FogVolumeSystem::UpdateFogVolumes(); }
};

Task<> StartFogSystem() {
  SceneObject& root = Scenes::Active().Create("FogVolumeSystemRoot");
  root.SurviveSceneLoads();
  root.Add<FogVolumeUpdater>();
  if (Assets::Find("FogSystemSettings"))
    fogSettings = co_await Assets::Load<FogSystemSettings>("FogSystemSettings").Wait();
}
}  // namespace

START_UP(ResetStatics, [] {
  fogVolumes.clear();
  defaultOverride = nullptr;
});
START_UP(AfterFirstScene, [] { StartFogSystem().Detach(); });

// A volume listed twice would count twice in the weights.
void FogVolumeSystem::Register(FogVolume& volume) { AddUnique(fogVolumes, Ref<FogVolume>(&volume)); }
void FogVolumeSystem::Unregister(FogVolume& volume) { std::erase(fogVolumes, Ref<FogVolume>(&volume)); }
void FogVolumeSystem::SetDefault(Ref<FogVolumeData> data) { defaultOverride = data; }
void FogVolumeSystem::ClearDefault() { defaultOverride = nullptr; }

Ref<FogVolumeData> FogVolumeSystem::DefaultFogData() {
  // An override wins over the settings, which stay null until their asset has loaded.
  if (defaultOverride) return defaultOverride;
  return fogSettings ? fogSettings->DefaultFogData.Get() : nullptr;
}

// The first pass finds the highest priority that reaches the point and its total weight; the
// second hands out the shares. Factors of 0.5 and 0.25 are passed on as they are and leave 0.25.
// Factors of 1 and 1 add up to 2, so each becomes 0.5 and nothing is left.
float FogVolumeSystem::EachShareAt(Vec3 point, FunctionRef<void(const FogVolume&, float)> visit) {
  int top = std::numeric_limits<int>::min();
  float weight = 0;
  for (auto volume : fogVolumes) {
    const float factor = volume->Priority >= top ? volume->EvaluateBlendFactor(point) : 0;
    if (factor <= 0) continue;
    // A higher priority discards the weight gathered from lower ones; an equal one adds to it.
    if (volume->Priority > top) weight = 0;
    top = volume->Priority;
    weight += factor;
  }
  for (auto volume : fogVolumes)
    if (const float factor = volume->Priority == top ? volume->EvaluateBlendFactor(point) : 0; factor > 0)
      visit(*volume, factor / std::max(weight, 1.f));
  return std::max(0.f, 1 - weight);
}

void FogVolumeSystem::UpdateFogVolumes() {
  if (!FogVolumeEvaluator::Instance) return;
  FogSettings& fog = Atmosphere::Current().Fog;
  // The blend below is a sum, so it has to start from zero. Only the on/off switch is kept.
  fog = {.Enabled = fog.Enabled, .Tint = Color::Clear, .Start = 0, .End = 0};
  const Ref<FogVolumeData> outside = DefaultFogData();
  auto add = [&](Ref<FogVolumeData> look, float share) {
    fog.Tint = fog.Tint + (look ? look->Color : Color::Clear) * share;
    // Without fog data the fog begins so far away that it hardly shows, and its end still lies
    // beyond its start.
    fog.Start += (look ? look->StartDistance : 10000) * share;
    fog.End += (look ? look->EndDistance : 10001) * share;
  };
  const float rest =
      EachShareAt(FogVolumeEvaluator::Instance->Tf().Position(), [&](const FogVolume& volume, float share) {
        add(volume.FogVolumeData ? Ref<FogVolumeData>(volume.FogVolumeData) : outside, share);
      });
  add(outside, rest);
}
