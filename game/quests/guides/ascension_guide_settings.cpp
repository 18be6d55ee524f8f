#include "game/quests/guides/ascension_guide_settings.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/services/direct_asset_loader.hpp"

REGISTER_TYPE(AscensionGuideSettings);

namespace {
Task<Ptr<AscensionGuideSettings>> sharedSettings;

Task<Ptr<AscensionGuideSettings>> LoadSettings() {
  const auto settings =
      co_await DirectAssetLoader::LoadAssetAsync<AscensionGuideSettings>(std::string(AscensionGuideSettings::Address));
  if (!settings) Log::Warning("AscensionGuideSettings did not load: the ascension guide quest stays off");
  co_return settings;
}
}  // namespace

START_UP(ResetStatics, [] { sharedSettings = {}; });

Task<Ptr<AscensionGuideSettings>> AscensionGuideSettings::LoadAsync() {
  if (!sharedSettings) sharedSettings = LoadSettings();
  return sharedSettings;
}

Ptr<AscensionGuide> AscensionGuideSettings::GuideFor(int target) const {
  for (auto& guide : Guides)
    if (guide && guide->Serves(target)) return guide;
  return nullptr;
}

Ptr<PlayerAscensionSettings> AscensionGuideSettings::RequirementsFor(int target) const {
  return PlayerAscensionSettings::ForNextAscension(Ascensions, target - 1);
}

GuideCircleLimits AscensionGuideSettings::CircleLimits() const {
  return {CircleMinRadius, CircleMaxRadius, CircleMargin, CircleOffset.MinValue, CircleOffset.MaxValue};
}

void AscensionGuideSettings::Describe(Fields& f) {
  f("guides", Guides);
  f("ascensions", Ascensions);
  f("circleMinRadius", CircleMinRadius);
  f("circleMaxRadius", CircleMaxRadius);
  f("circleMargin", CircleMargin);
  f("circleOffset", CircleOffset);
  f("circleColor", CircleColor);
}
