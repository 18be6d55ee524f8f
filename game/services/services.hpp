// The services of one run of the game, as components get them in `OnInject`.
#pragma once
#include <memory>
#include <vector>

#include "engine/core/ref.hpp"

class ArenaRecord;
class IAchievementsDataProvider;
class IAchievementsProvider;
class ICloudAuth;
class ICloudStorageMigrator;
class IContentPacks;
class IDateTimeProvider;
class IDateTimeProviderDebug;
class IGameStatsProvider;
class IInAppUpdateProvider;
class IInterstitialAdProvider;
class ILeaderBoardsProvider;
class ILoadingScreen;
class IOffersProvider;
class IRateGameProvider;
class IRemoteConfigProvider;
class IRewardedAdProvider;
class IRewardsReceiver;
class IServerDateTimeProvider;
class IServicesInitializer;
class IShareProvider;
class IStorageMigrator;
class PlayerInputSingleton;
class StorageFacade;
struct PlatformHost;
struct Storage;

// `BootstrapInstaller` fills it: one more service is a line here and one there.
class Services : public Entity {
 public:
  explicit Services(PlatformHost& host) : Host(host) {}
  ~Services() override;

  PlatformHost& Host;

  Ref<::Storage> Storage;
  Ref<::StorageFacade> StorageFacade;
  Ref<IStorageMigrator> StorageMigrator;
  Ref<ICloudStorageMigrator> CloudStorageMigrator;
  Ref<ICloudAuth> CloudAuth;

  Ref<IServicesInitializer> ServicesInitializer;
  Ref<PlayerInputSingleton> Input;
  Ref<ILoadingScreen> LoadingScreen;
  Ref<IRewardsReceiver> RewardsReceiver;

  Ref<IDateTimeProvider> DateTimeProvider;
  Ref<IDateTimeProviderDebug> DateTimeProviderDebug;
  Ref<IServerDateTimeProvider> ServerDateTimeProvider;

  Ref<IRemoteConfigProvider> RemoteConfigProvider;
  Ref<IAchievementsProvider> AchievementsProvider;
  Ref<IAchievementsDataProvider> AchievementsData;
  Ref<ILeaderBoardsProvider> LeaderBoardsProvider;
  Ref<IGameStatsProvider> GameStatsProvider;
  Ref<IRewardedAdProvider> RewardedAdProvider;
  Ref<IInterstitialAdProvider> InterstitialAdProvider;
  Ref<IShareProvider> ShareProvider;
  Ref<IRateGameProvider> RateGameProvider;
  Ref<IInAppUpdateProvider> InAppUpdateProvider;
  Ref<IContentPacks> ContentPacks;
  Ref<IOffersProvider> OffersProvider;
  Ref<::ArenaRecord> ArenaRecord;

  // Makes a service, an Entity, that lives as long as these. They go in the reverse order of their making.
  template <class T, class... A> T& Add(A&&... arguments) {
    auto* made = new T(std::forward<A>(arguments)...);
    _owned.emplace_back(made);
    return *made;
  }

 private:
  std::vector<std::unique_ptr<Entity>> _owned;
};
