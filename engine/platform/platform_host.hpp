// The settings, folders and clients that connect the game with the world outside. Made first and destroyed last.
#pragma once
#include <memory>

#include "engine/platform/app_paths.hpp"
#include "engine/platform/data_folder_lock.hpp"
#include "engine/platform/device_facts.hpp"
#include "engine/platform/net/http_client.hpp"
#include "engine/platform/network_state.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/platform/services/ads.hpp"
#include "engine/platform/services/game_services.hpp"
#include "engine/platform/services/reports.hpp"
#include "engine/platform/services/saved_games.hpp"
#include "engine/platform/services/store.hpp"
#include "engine/platform/services/system.hpp"

// The setting "profile" picks the clients: "test" picks those that do nothing, "desktop" stand-ins on this machine.
// Settings such as "client-ads" override it for one client. Tests may also replace clients in here.
struct PlatformHost {
  explicit PlatformHost(PlatformSettings settings);

  PlatformSettings Settings;
  AppPaths Paths;
  DataFolderLock Lock{Paths.Data};  // taken before anything in the folder is read
  DeviceFacts Device;
  NetworkState Network;
  Preferences Prefs;
  HttpClient Http;

  std::unique_ptr<SignInClient> SignIn;
  std::unique_ptr<SavedGamesClient> SavedGames;
  std::unique_ptr<AchievementsClient> Achievements;
  std::unique_ptr<ScoresClient> Scores;
  std::unique_ptr<EventStatisticsClient> EventStatistics;
  std::unique_ptr<AdsClient> Ads;
  std::unique_ptr<ConsentClient> Consent;
  std::unique_ptr<AnalyticsClient> Analytics;
  std::unique_ptr<CrashClient> Crashes;
  std::unique_ptr<AttributionClient> Attribution;
  std::unique_ptr<RemoteConfigClient> RemoteConfig;
  std::unique_ptr<ClipboardClient> Clipboard;
  std::unique_ptr<ShareClient> Share;
  std::unique_ptr<LinksClient> Links;
  std::unique_ptr<RestartClient> Restart;

  // There are only stand-ins for these services yet.
  std::unique_ptr<StorePromptsClient> StorePrompts = std::make_unique<StorePromptsClient>();
  std::unique_ptr<OnlineServicesClient> OnlineServices = std::make_unique<OnlineServicesClient>();
  std::unique_ptr<AssetDeliveryClient> AssetDelivery = std::make_unique<AssetDeliveryClient>();
  std::unique_ptr<VibrationClient> Vibration = std::make_unique<VibrationClient>();
  std::unique_ptr<SystemBarsClient> SystemBars = std::make_unique<SystemBarsClient>();
};
