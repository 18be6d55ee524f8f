// Reports app starts, a few events and the revenue of ads to the attribution service. No function throws.
#pragma once
#include <string_view>

#include "engine/core/ref.hpp"

class AttributionClient;
class ICustomUserIdProvider;
struct AdRevenue;
struct LoadedAd;
struct PlatformHost;

class IMmpProvider : public Entity {
 public:
  virtual void Initialize() = 0;
  virtual void TrackEvent(std::string_view eventName) = 0;
  virtual void TrackEvent(std::string_view eventName, int eventValue) = 0;
  virtual void TrackAdRevenue(std::string_view adUnitId, const LoadedAd& ad, const AdRevenue& adValue) = 0;
};

class TenjinMmpProvider : public IMmpProvider {
 public:
  TenjinMmpProvider(PlatformHost& host, Ref<ICustomUserIdProvider> customUserIdProvider)
      : _host(host), _customUserIdProvider(customUserIdProvider) {}

  void Initialize() override;  // called again automatically when the game comes back to the foreground
  void TrackEvent(std::string_view eventName) override;
  void TrackEvent(std::string_view eventName, int eventValue) override;
  void TrackAdRevenue(std::string_view adUnitId, const LoadedAd& ad, const AdRevenue& adValue) override;

 private:
  AttributionClient& Instance();  // set up at its first use

  PlatformHost& _host;
  Ref<ICustomUserIdProvider> _customUserIdProvider;
  bool _isSetUp = false;
};
