#include "game/app/startup/bootstrap_installer.hpp"

#include "engine/physics/physics.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/app/ads/ads_game_pauser.hpp"
#include "game/app/ads/interstitial_ad_observer.hpp"
#include "game/app/loading/music_mutter_on_loading_screen.hpp"
#include "game/app/rewards/rewards_receiver.hpp"
#include "game/app/settings/settings_observer.hpp"
#include "game/app/startup/services_initializer.hpp"
#include "game/app/window_manager_adapter.hpp"
#include "game/arena/arena_board.hpp"
#include "game/arena/arena_record.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/combat/feedback/camera_shake_haptics.hpp"
#include "game/content/asset_packs_loader.hpp"
#include "game/content/content_packs.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/items/definitions/currency_icons.hpp"
#include "game/platform/ads/dummy_ads.hpp"
#include "game/platform/ads/mobile_ads.hpp"
#include "game/platform/cloud/google_play_services.hpp"
#include "game/platform/device/share_provider.hpp"
#include "game/platform/device/system_bars.hpp"
#include "game/platform/device/vibration_provider.hpp"
#include "game/platform/game_stats_provider.hpp"
#include "game/platform/leaderboards_provider.hpp"
#include "game/platform/lootboxes_restriction.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/first_game_open_initializer.hpp"
#include "game/save/slots/save_check_analytics.hpp"
#include "game/save/slots/save_slots.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/save/slots/storage_migrator.hpp"
#include "game/save/slots/transfer/cloud_storage_migrator.hpp"
#include "game/save/slots/transfer/firebase_anonymous_rest_auth.hpp"
#include "game/save/slots/transfer/firebase_realtime_data_base_rest_cloud_storage.hpp"
#include "game/services/achievements/achievements_data_provider.hpp"
#include "game/services/achievements/local_progress_caches_achievements_provider.hpp"
#include "game/services/direct_asset_loader.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/remote_config_provider.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/services/player_input_singleton.hpp"
#include "game/services/services.hpp"
#include "game/services/time/ntp_time.hpp"
#include "game/services/time/time_function.hpp"
#include "game/statistics/game_stats_reporter.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/widgets/click_fx.hpp"

REGISTER_TYPE(BootstrapInstaller);
REGISTER_TYPE(PlayerInputSingleton);

namespace {
const Setting<std::string> TimeServers{"time-servers", "pool.ntp.org,time.nist.gov",
                                       "who is asked for the date, in turn; \"https://…\": a function that tells it; "
                                       "\"device\": the device's clock"};
const Setting<std::string> AdsNetwork{"ads-network", "client", "none: what an ad would earn comes without one",
                                      "client|none"};
const Setting<std::string> StartDate{"date", "",
                                     "the game begins at this date and asks no clock: 2026-03-04T12:00:00Z"};

// Physics goes with the frames, and slows down with the game rather than taking long steps.
class PhysicsUpdater : public Component {
 public:
  void OnFrame() override {
    if (Time::Delta() > 0) Physics::Step(float(std::min(Time::Delta(), Time::FixedStep)));
  }
};

struct OwnedSlots : Entity, SaveSlots {
  using SaveSlots::SaveSlots;
};

SceneObject& MakeLasting(const Template& model) {
  SceneObject& copy = Clone(model.Root());
  copy.SurviveSceneLoads();
  return copy;
}

void BindStorage(Services& s) {
  s.CloudAuth = &s.Add<GooglePlayServices>(*s.Host.SignIn);
  auto& slots = s.Add<OwnedSlots>(s.Host, *s.CloudAuth);
  Facade::Storage = s.Storage = slots.Storage;
  s.StorageFacade = slots.StorageFacade;
  s.StorageMigrator = &s.Add<StorageMigrator>(*s.Storage);
  SaveCheckAnalytics::Provider = [](const SaveCheckReport& report) {
    FirebaseAnalyticsProvider::SaveCheck(report.Slot, report.Result, report.Phase, report.Detail);
  };

  auto& auth = s.Add<FirebaseAnonymousRestAuth>(s.Host);
  auto& database = s.Add<FirebaseRealtimeDataBaseRestCloudStorage>(s.Host, auth);
  s.CloudStorageMigrator = &s.Add<CloudStorageMigrator>(slots.Serializer, database);
}

void BindDateTime(Services& s) {
  const std::string servers = s.Host.Settings[TimeServers];
  Ref<ServerTimeDateTimeProviderBase> trusted;
  if (const std::string text = s.Host.Settings[StartDate]; !text.empty()) {
    DateTime date;
    if (!TypeOf<DateTime>().Parse(text, &date)) throw std::runtime_error("The setting \"date\" is no date.");
    trusted = &s.Add<DeviceDateTimeProvider>(s.Host.Prefs, date);
  } else if (servers == "device")
    trusted = &s.Add<DeviceDateTimeProvider>(s.Host.Prefs);
  else if (servers.starts_with("http"))
    trusted = &s.Add<FirebaseFunctionsServerDateTimeProvider>(s.Host.Prefs, s.Host.Http, servers);
  else
    trusted = &s.Add<NTPTimeDateTimeProvider>(s.Host.Prefs, servers);
  auto& clock = s.Add<DateTimeProvider>(trusted);
  s.ServerDateTimeProvider = trusted;
  s.DateTimeProvider = &clock;
  s.DateTimeProviderDebug = &clock;
}

IAdsNetworkInitializer& BindAds(Services& s) {
  s.InterstitialAdProvider = &s.Add<DummyInterstitialAdProvider>();
  if (s.Host.Settings[AdsNetwork] == "none") {
    s.RewardedAdProvider = &s.Add<DummyRewardedAdProvider>();
    return s.Add<DummyAdsNetworkInitializer>();
  }
  s.RewardedAdProvider = &s.Add<MobileRewardedAdProvider_AdMob>(s.Host);
  return s.Add<AdsNetworkInitializer_AdMob>(s.Host.Ads.get());
}

void BindServices(Services& s) {
  PlatformHost& host = s.Host;
  s.ContentPacks = Facade::ContentPacks;
  s.RemoteConfigProvider = &s.Add<FirebaseRemoteConfigProvider>(host.RemoteConfig.get());
  s.RateGameProvider = &s.Add<GooglePlayIngameReviewRateGameProvider>(host.StorePrompts.get());
  s.InAppUpdateProvider = &s.Add<GooglePlayInAppUpdateProvider>(host.StorePrompts.get(), host.Network);
  s.ShareProvider = &s.Add<MobileShareProvider>(host);
  s.LeaderBoardsProvider = &s.Add<GooglePlayLeaderBoardsProvider>(host.Scores.get(), host.SignIn.get());
  s.GameStatsProvider = &s.Add<GooglePlayGameStatsProvider>(host.EventStatistics.get(), host.SignIn.get());

  s.AchievementsData = &s.Add<AchievementsDataProvider>();
  auto& store = s.Add<GooglePlayAchievementsProvider>(host.Achievements.get());
  auto& achievements =
      s.Add<LocalProgressCachesAchievementsProvider>(&store, s.Storage->SharedStorage, s.AchievementsData);
  s.AchievementsProvider = &achievements;

  s.ServicesInitializer = &s.Add<ServicesInitializer>(s, BindAds(s), achievements);
}

void BindArenaRecord(Services& s) {
  auto best = [storage = s.Storage]() -> auto& { return storage->SharedStorage->Progress.BestArenaScore; };
  s.ArenaRecord = &s.Add<ArenaRecord>(*s.CloudAuth, *s.LeaderBoardsProvider, best, std::string(ArenaBoard::Id()),
                                      ArenaRecord::BoardPlatform);
  s.ArenaRecord->SyncWhen(*s.ServicesInitializer, s.StorageFacade->SharedStorage.CloudAutoSaver);
}

void BindOffers(Services& s) {
  Facade::OffersProvider = s.OffersProvider = &s.Add<OffersProvider>();
  Facade::OfferReruns = &s.Add<OfferRerunService>(s.OffersProvider, s.RemoteConfigProvider);
}

// For code that isn't injected.
void FillFacade(Services& s) {
  Facade::AnalyticsProvider = &s.Add<FirebaseAnalyticsProvider>();
  Facade::AssetPackLoader = &s.Add<DummyAssetPacksLoader>();
  auto& vibration = s.Add<AndroidVibrationProvider>(s.Host.Vibration.get(), s.Host.Device.ApiLevel);
  Facade::VibrationProvider = &s.Add<SettingsVibrationProvider>(&vibration, &s.Storage->SharedStorage->Settings);

  Facade::LootboxesRestrictionProvider = &s.Add<DummyLootboxesRestrictionProvider>();

  Facade::ServicesInitializer = s.ServicesInitializer;
  Facade::RewardsReceiver = s.RewardsReceiver;
  Facade::AchievementsProvider = s.AchievementsProvider;
  Facade::ShareProvider = s.ShareProvider;
  Facade::LeaderBoardsProvider = s.LeaderBoardsProvider;
  Facade::ArenaRecord = s.ArenaRecord;
  Facade::RateGameProvider = s.RateGameProvider;
  Facade::CloudAuth = s.CloudAuth;
  Facade::CloudStorageMigrator = s.CloudStorageMigrator;
  Facade::StorageFacade = s.StorageFacade;
  Facade::RemoteConfigProvider = s.RemoteConfigProvider;
  Facade::DateTimeProvider = s.DateTimeProvider;
  Facade::ServerDateTimeProvider = s.ServerDateTimeProvider;
}

// The game goes on without what isn't there.
void LoadSingletonStuffAsync() {
  using DirectAssetLoader::LoadAsset;
  LoadAsset<AudioEffect>("AudioEffect-ui-click", [](Ptr<AudioEffect> click) {
    ClickFx::DefaultEffect = click;
  }).Detach();
  LoadAsset<CurrencyIcons>("CurrencyIcons", [](Ptr<CurrencyIcons> icons) { Facade::CurrencyIcons = icons; }).Detach();
  LoadAsset<Template>("SoundManager", [](Ptr<Template> manager) {
    if (manager) MakeLasting(*manager);
  }).Detach();
}
}  // namespace

// First what isn't in a scene, so that the objects find all of it when they wake.
void BootstrapInstaller::InstallBindings(Services& s) {
  BindStorage(s);
  BindDateTime(s);
  BindServices(s);
  BindArenaRecord(s);
  BindOffers(s);
  s.RewardsReceiver = &s.Add<RewardsReceiver>();
  FillFacade(s);

  if (_touchVfx) MakeLasting(*_touchVfx);
  Facade::Input = s.Input = MakeLasting(*_input).Find<PlayerInputSingleton>();
  Facade::LoadingScreen = s.LoadingScreen = MakeLasting(*_loadingScreen).Find<ILoadingScreen>();
  LoadSingletonStuffAsync();
  Object().Add<PhysicsUpdater>();
  Object().Add<CameraShakeHaptics>();

  s.Add<AndroidSystemBars>(*s.Host.SystemBars);
  s.Add<WindowManagerAdapter>();
  s.Add<SettingsObserver>(s.Storage->SharedStorage->Settings, s.Host);
  s.Add<FirstGameOpenInitializer>(*s.Storage, *s.DateTimeProvider, *s.ServerDateTimeProvider);
  s.Add<AdsGamePauser>(*s.RewardedAdProvider, s.InterstitialAdProvider);
  s.Add<InterstitialAdObserver>(*s.LoadingScreen, *s.RewardedAdProvider, s.InterstitialAdProvider);
  s.Add<MusicMutterOnLoadingScreen>(*s.LoadingScreen);
  s.Add<GameStatsReporter>(s);
}

void BootstrapInstaller::Describe(Fields& f) {
  f("loadingScreen", _loadingScreen, Fill::Required);
  f("touchVfx", _touchVfx);
  f("input", _input, Fill::Required);
  f("renderFeatures", _renderFeatures);
}
