#include "game/platform/attribution.hpp"

#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/platform/custom_user_id_provider.hpp"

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
  Guarded([&] { Instance().Send(eventName, std::to_string(eventValue)); });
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
