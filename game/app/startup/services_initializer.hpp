// Loads the saves and starts the online services, one step after the other.
#pragma once
#include <memory>
#include <string>

#include "engine/core/completion_source.hpp"
#include "game/services/services_initializer_interface.hpp"

class IAdProvider;
class IAdsNetworkInitializer;
class LocalProgressCachesAchievementsProvider;

// A step that fails is logged, and one that doesn't answer times out. Either way the next step follows.
class ServicesInitializer : public IServicesInitializer {
 public:
  ServicesInitializer(IAdsNetworkInitializer& adsInitializer,
                      LocalProgressCachesAchievementsProvider& achievementsProvider);

  Task<> InitializeAsync() override;
  Task<> WhenLocalSavesLoaded() const override { return _localLoadCompleter.Task(); }
  Task<> WhenMandatoryInitialized() const override { return _mandatoryCompleter.Task(); }
  Task<> WhenInitialized() const override { return _completer.Task(); }

 private:
  Task<> Step(Task<> step);
  Task<> LoadLocalGameSaves();
  Task<> LoginCloudAuth();
  Task<> LoadCloudGameSaves();
  Task<> InitializeFirebase();
  Task<> FetchRemoteConfig();
  Task<> InitializeOnlineServices();
  Task<> InitializeAds();
  Task<> PreloadAds();
  Task<> PreloadAd(IAdProvider& provider, std::string kind);
  double NetworkTimeout() const;

  Ref<IAdsNetworkInitializer> _adsInitializer;
  Ref<LocalProgressCachesAchievementsProvider> _achievementsProvider;
  CompletionSource<> _localLoadCompleter{this}, _mandatoryCompleter{this}, _completer{this};
  bool _initialized = false;
};
