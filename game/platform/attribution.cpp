#include "game/platform/attribution.hpp"

#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/platform/services/conversion_values.hpp"
#include "game/platform/custom_user_id_provider.hpp"

// Tells the ad networks of Apple's phones how far the player has come. The reported value never falls.
namespace SkAdNetwork {
constexpr std::string_view PrefsKey = "skan_conversion_value", CoarseLow = "low", CoarseMedium = "medium";
constexpr int MaxLevelValue = 31, LastLowLevel = 9;

static void Report(PlatformHost& host, int fineValue, std::string_view coarseValue) {
  auto* values = As<ConversionValues>(host.Attribution.get());
  if (!values || host.Prefs.GetInt(PrefsKey, -1) >= fineValue) return;
  values->SetConversionValue(fineValue, coarseValue);
  host.Prefs.Set(PrefsKey, fineValue);
  host.Prefs.Save();
}

static void ReportLevel(PlatformHost& host, int level) {
  Report(host, std::clamp(level, 1, MaxLevelValue), level > LastLowLevel ? CoarseMedium : CoarseLow);
}
}  // namespace SkAdNetwork

AttributionClient& TenjinMmpProvider::Instance() {
  if (!_isSetUp) {
    _host.Attribution->SetCustomer(_customUserIdProvider->CustomUserId(), _host.Consent->MayTrack());
    Application::PauseChanged.Add(this, [](TenjinMmpProvider& self, bool paused) {
      if (!paused) self.Initialize();
    });
    _isSetUp = true;
  }
  return *_host.Attribution;
}

void TenjinMmpProvider::Initialize() {
  Guarded([&] { Instance().Connect(); });
}

void TenjinMmpProvider::TrackEvent(std::string_view eventName) {
  Guarded([&] { Instance().Send(eventName); });
}

void TenjinMmpProvider::TrackEvent(std::string_view eventName, int eventValue) {
  Guarded([&] {
    Instance().Send(eventName, std::to_string(eventValue));
    if (eventName == "level_up") SkAdNetwork::ReportLevel(_host, eventValue);
  });
}

void TenjinMmpProvider::TrackAdRevenue(std::string_view adUnitId, const LoadedAd& ad, const AdRevenue& adValue) {
  Guarded([&] {
    Instance().SendAdRevenue(PlainJson::Write({{"ad_unit_id", std::string(adUnitId)},
                                               {"currency_code", adValue.Currency},
                                               {"response_id", ad.ResponseId},
                                               {"mediation_adapter_class_name", ad.Adapter},
                                               {"precision_type", adValue.Precision},
                                               {"value_micros", adValue.Micros}}));
  });
}
