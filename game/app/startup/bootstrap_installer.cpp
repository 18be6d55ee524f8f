/*
 * Creates the long-lived services and publishes many of them through Facade, in an order that
 * gives each one what its constructor takes. Storage comes first, then the clocks, the platform
 * services, the arena record and the offers. After them the lasting scene objects are cloned, and
 * at the end come the observers that refer to these objects and services. The platform host
 * supplies the native interfaces, and its settings can replace the source of time and the ads. A
 * few assets load in the background and may arrive after InstallBindings has returned.
 */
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

// Reads the text of a date setting. Empty text is valid and leaves the date as it was, which for
// StartDate means that none is set. Text that is neither empty nor a date returns false.
static bool ReadSetting(std::string_view text, std::optional<DateTime>& date) {
  DateTime read;
  const bool isDate = TypeOf<DateTime>().Parse(text, &read);
  if (isDate) date = read;
  return isDate || text.empty();
}

namespace {
const Setting<std::string> TimeServers{"time-servers", "pool.ntp.org,time.nist.gov",
                                       "who is asked for the date, in turn; \"https://…\": a function that tells it; "
                                       "\"device\": the device's clock"};
const Setting<std::string> AdsNetwork{"ads-network", "client", "none: what an ad would earn comes without one",
                                      "client|none"};
const Setting<std::optional<DateTime>> StartDate{
    "date", "", "the game begins at this date and asks no clock: 2026-03-04T12:00:00Z"};

// Steps physics once a frame, by at most Time::FixedStep: when frames are long, physics runs slower than the game
// rather than taking long steps.
class PhysicsUpdater : public Component {
 public:
  void OnFrame() override {
    // With a fixed step of 0.02 s, a frame of 0.05 s moves physics by 0.02 s and the other 0.03 s
    // are dropped, not made up later. A frame in which no game time passes makes no step.
    if (Time::Delta() > 0) Physics::Step(float(std::min(Time::Delta(), Time::FixedStep)));
  }
};

struct OwnedSlots : Entity, SaveSlots {
  using SaveSlots::SaveSlots;
};

// Works on a copy, so the template stays as it was loaded. The copy must survive scene loads,
// because Boot loads the next scene in place of all others soon after the installation.
SceneObject& MakeLasting(const Template& model) {
  SceneObject& copy = Clone(model.Root());
  copy.SurviveSceneLoads();
  return copy;
}

// Has to run before the other bindings: the vibration settings, the achievements, the arena record
// and the settings observer all reach into Facade::Storage. The sign-in service is made before the
// slots because they take a reference to it.
void BindStorage(PlatformHost& host) {
  Facade::CloudAuth = &Services::Add<GooglePlayServices>(*host.SignIn);
  auto& slots = Services::Add<OwnedSlots>(host, *Facade::CloudAuth);
  Facade::Storage = slots.Storage;
  Facade::StorageFacade = slots.StorageFacade;
  SaveCheckAnalytics::Provider = [](const SaveCheckReport& report) {
    FirebaseAnalyticsProvider::SaveCheck(report.Slot, report.Result, report.Phase, report.Detail);
  };

  // A chain in which each service takes the one before it: sign-in, database, migrator. The
  // migrator also shares the serializer of the save slots.
  auto& auth = Services::Add<FirebaseAnonymousRestAuth>(host);
  auto& database = Services::Add<FirebaseRealtimeDataBaseRestCloudStorage>(host, auth);
  Facade::CloudStorageMigrator = &Services::Add<CloudStorageMigrator>(slots.Serializer, database);
}

// Picks the source of the real date; the first match wins. A start date beats the server setting,
// even if that says "device". Text that begins with "http" is taken as one function's address, and
// everything else, such as the default list, goes unsplit to the NTP provider.
ServerTimeDateTimeProviderBase& MakeTrustedClock(PlatformHost& host) {
  const std::string servers = host.Settings[TimeServers];
  if (const auto date = host.Settings[StartDate]) return Services::Add<DeviceDateTimeProvider>(host.Prefs, *date);
  if (servers == "device") return Services::Add<DeviceDateTimeProvider>(host.Prefs);
  if (servers.starts_with("http"))
    return Services::Add<FirebaseFunctionsServerDateTimeProvider>(host.Prefs, host.Http, servers);
  return Services::Add<NTPTimeDateTimeProvider>(host.Prefs, servers);
}

void BindDateTime(PlatformHost& host) {
  auto& trusted = MakeTrustedClock(host);
  // The game's clock is built on top of the source chosen above, and Facade offers both.
  // DateTimeProviderDebug is the same object as DateTimeProvider, so whatever is changed through
  // it holds for the whole game.
  auto& clock = Services::Add<DateTimeProvider>(&trusted);
  Facade::ServerDateTimeProvider = &trusted;
  Facade::DateTimeProvider = &clock;
  Facade::DateTimeProviderDebug = &clock;
}

IAdsNetworkInitializer& BindAds(PlatformHost& host) {
  // Interstitial ads use the dummy in both cases; the setting decides only about rewarded ads and
  // the initializer. These two must come from the same network, so each branch chooses them
  // together.
  Facade::InterstitialAdProvider = &Services::Add<DummyInterstitialAdProvider>();
  if (host.Settings[AdsNetwork] == "none") {
    Facade::RewardedAdProvider = &Services::Add<DummyRewardedAdProvider>();
    return Services::Add<DummyAdsNetworkInitializer>();
  }
  Facade::RewardedAdProvider = &Services::Add<MobileRewardedAdProvider_AdMob>(host);
  return Services::Add<AdsNetworkInitializer_AdMob>(host.Ads.get());
}

void BindServices(PlatformHost& host) {
  Facade::RemoteConfigProvider = &Services::Add<FirebaseRemoteConfigProvider>(host.RemoteConfig.get());
  Facade::RateGameProvider = &Services::Add<GooglePlayIngameReviewRateGameProvider>(host.StorePrompts.get());
  Facade::InAppUpdateProvider = &Services::Add<GooglePlayInAppUpdateProvider>(host.StorePrompts.get(), host.Network);
  Facade::ShareProvider = &Services::Add<MobileShareProvider>(host);
  Facade::LeaderBoardsProvider = &Services::Add<GooglePlayLeaderBoardsProvider>(host.Scores.get(), host.SignIn.get());
  Facade::GameStatsProvider =
      &Services::Add<GooglePlayGameStatsProvider>(host.EventStatistics.get(), host.SignIn.get());
  Facade::AnalyticsProvider = &Services::Add<FirebaseAnalyticsProvider>();
  Facade::AssetPackLoader = &Services::Add<DummyAssetPacksLoader>();
  Facade::LootboxesRestrictionProvider = &Services::Add<DummyLootboxesRestrictionProvider>();
  // Facade gets only the outer provider, which receives the player's settings as well as the
  // device's vibration. Code that used the inner one directly would pass the settings by.
  auto& vibration = Services::Add<AndroidVibrationProvider>(host.Vibration.get(), host.Device.ApiLevel);
  Facade::VibrationProvider =
      &Services::Add<SettingsVibrationProvider>(&vibration, &Facade::Storage->SharedStorage->Settings);

  auto& data = Services::Add<AchievementsDataProvider>();
  auto& store = Services::Add<GooglePlayAchievementsProvider>(host.Achievements.get());
  // Stands between the game and the store's achievements and keeps its progress in the shared
  // storage, so it needs the store, that storage and the definitions to exist already.
  auto& achievements =
      Services::Add<LocalProgressCachesAchievementsProvider>(&store, Facade::Storage->SharedStorage, &data);
  Facade::AchievementsProvider = &achievements;

  // BindAds runs while the arguments are evaluated, so both ad providers are in Facade before the
  // initializer is constructed. It comes last because it also takes the achievements made above.
  Facade::ServicesInitializer = &Services::Add<ServicesInitializer>(BindAds(host), achievements);
}

void BindArenaRecord() {
  // Looks the score up through the storage at each call instead of keeping a reference to it, so
  // it also finds the right one if SharedStorage is exchanged. It returns a reference, through
  // which the record can write a new best score.
  auto best = [storage = Facade::Storage]() -> auto& { return storage->SharedStorage->Progress.BestArenaScore; };
  Facade::ArenaRecord = &Services::Add<ArenaRecord>(*Facade::CloudAuth, *Facade::LeaderBoardsProvider, best,
                                                    std::string(ArenaBoard::Id()), ArenaRecord::BoardPlatform);
  // Needs the initializer and the leaderboards, so this function can't move ahead of BindServices.
  Facade::ArenaRecord->SyncWhen(*Facade::ServicesInitializer, Facade::StorageFacade->SharedStorage.CloudAutoSaver);
}

void BindOffers() {
  Facade::OffersProvider = &Services::Add<OffersProvider>();
  // Takes the remote configuration made in BindServices as well as the offers made just above,
  // which fixes the order of both.
  Facade::OfferReruns = &Services::Add<OfferRerunService>(Facade::OffersProvider, Facade::RemoteConfigProvider);
}

// Assets that are missing don't stop the game.
void LoadSingletonStuffAsync() {
  using DirectAssetLoader::LoadAsset;
  LoadAsset<AudioEffect>("AudioEffect-ui-click", [](Ptr<AudioEffect> click) {
    ClickFx::DefaultEffect = click;
  }).Detach();
  LoadAsset<CurrencyIcons>("CurrencyIcons", [](Ptr<CurrencyIcons> icons) { Facade::CurrencyIcons = icons; }).Detach();
  // Until this copy exists there is no sound manager; SettingsObserver::SetVolume waits for it
  // frame by frame and then applies the volumes.
  LoadAsset<Template>("SoundManager", [](Ptr<Template> manager) {
    if (manager) MakeLasting(*manager);
  }).Detach();
}
}  // namespace

// Services that objects need in their OnCreated are created before these objects.
void BootstrapInstaller::InstallBindings(PlatformHost& host) {
  BindStorage(host);
  BindDateTime(host);
  BindServices(host);
  BindArenaRecord();
  BindOffers();
  Facade::RewardsReceiver = &Services::Add<RewardsReceiver>();

  // The only one of the three templates that may be absent: Describe doesn't mark it as required,
  // while the other two are used unchecked.
  if (_touchVfx) MakeLasting(*_touchVfx);
  Facade::Input = MakeLasting(*_input).Find<PlayerInputSingleton>();
  // The ad observer and the music service below take references to the loading screen, so it must
  // be found before they are added.
  Facade::LoadingScreen = MakeLasting(*_loadingScreen).Find<ILoadingScreen>();
  LoadSingletonStuffAsync();
  Object().Add<PhysicsUpdater>();
  Object().Add<CameraShakeHaptics>();

  auto& ads = *Facade::RewardedAdProvider;
  Services::Add<AndroidSystemBars>(*host.SystemBars);
  Services::Add<WindowManagerAdapter>();
  // Applies several settings inside its constructor, so the shared storage must be bound by now.
  // Its automatic preset waits for ServicesInitializer, which BindServices has already set.
  Services::Add<SettingsObserver>(Facade::Storage->SharedStorage->Settings, host);
  Services::Add<FirstGameOpenInitializer>(*Facade::Storage, *Facade::DateTimeProvider, *Facade::ServerDateTimeProvider);
  Services::Add<AdsGamePauser>(ads, Facade::InterstitialAdProvider);
  Services::Add<InterstitialAdObserver>(*Facade::LoadingScreen, ads, Facade::InterstitialAdProvider);
  Services::Add<MusicMutterOnLoadingScreen>(*Facade::LoadingScreen);
  Services::Add<GameStatsReporter>();
}

void BootstrapInstaller::Describe(Fields& f) {
  f("loadingScreen", _loadingScreen, Fill::Required);
  f("touchVfx", _touchVfx);
  f("input", _input, Fill::Required);
  f("renderFeatures", _renderFeatures);
}
