/*
 * Builds everything that the game needs from its surroundings, in an order that later steps rely
 * on. The settings come first, then the folders and the facts that derive from them, then one
 * client for each service. Choose makes each of these clients, either the local one or the plain
 * base class, so the pointers that it fills aren't null once the constructor is through. The
 * settings in here register themselves before PlatformSettings::Load can accept their keys.
 */
#include "engine/platform/platform_host.hpp"

#include "engine/core/application.hpp"
#include "engine/platform/services/desktop_system.hpp"
#include "engine/platform/services/local_ads.hpp"
#include "engine/platform/services/local_game_services.hpp"
#include "engine/platform/services/local_remote_config.hpp"
#include "engine/platform/services/local_reports.hpp"
#include "engine/platform/services/local_saved_games.hpp"

namespace {
const Setting<std::string> Profile{"profile", "desktop", "which clients connect the game with the world",
                                   "test|desktop|device"};
const Setting<std::string> CloudFolder{"saved-games", "",
                                       "folder that the local saved games share; empty: in the data folder"};
const Setting<double> CloudSeconds{"saved-games-seconds", "0", "after how many seconds the local saved games answer"};

// The setting that picks the client of one service. Empty: the profile decides.
struct ClientSetting : Setting<std::string> {
  // The empty default isn't among the choices. That works because defaults aren't checked, while
  // Set refuses an empty text here: a client setting can't be set back to empty.
  ClientSetting(std::string_view key, std::string_view what) : Setting(key, "", what, "nothing|local") {}
};
const ClientSetting SignIn{"client-sign-in", "signs the player in"},
    SavedGames{"client-saved-games", "keeps saves for all devices"},
    Achievements{"client-achievements", "keeps achievements"}, Scores{"client-scores", "keeps scores"},
    EventStatistics{"client-event-statistics", "takes the store's event statistics"}, Ads{"client-ads", "shows ads"},
    Consent{"client-consent", "asks for consent"}, Analytics{"client-analytics", "takes analytics"},
    Crashes{"client-crashes", "takes crash reports"}, Attribution{"client-attribution", "takes attribution events"},
    RemoteConfig{"client-remote-config", "has values that the makers change"},
    Clipboard{"client-clipboard", "is the clipboard"}, Share{"client-share", "shares texts"},
    Links{"client-links", "opens links"}, Restart{"client-restart", "restarts the game"};

// The client's own setting wins over the profile. With profile=test and client-ads=local, the ads
// are LocalAds; with profile=desktop and client-ads=nothing, they are a plain AdsClient. The
// profile "device" throws at the first client whose own setting is empty.
template <class Local, class Client, class... A>
void Choose(std::unique_ptr<Client>& client, const PlatformSettings& settings, const ClientSetting& setting, A&&... a) {
  std::string choice = settings[setting], profile = settings[Profile];
  if (choice.empty() && profile == "device")
    throw std::runtime_error("This build has no clients for devices: use --set profile=desktop.");
  if (choice == "local" || (choice.empty() && profile == "desktop"))
    client = std::make_unique<Local>(std::forward<A>(a)...);
  else
    client = std::make_unique<Client>();
}
}  // namespace

// The initializers read the member Settings, as the parameter has been moved from. Members are
// made in the order of their declaration, so Lock is taken between Paths and Device although it
// isn't listed here.
PlatformHost::PlatformHost(PlatformSettings settings)
    : Settings(std::move(settings)),
      Paths(AppPaths::Make(Settings)),
      Device(DeviceFacts::Read(Settings)),
      Network(Settings),
      Prefs(Paths.Data / "preferences.json") {
  Application::Version = Device.AppVersion;
  auto services = Paths.Data / "services";
  std::filesystem::create_directories(services);
  std::filesystem::path cloud = Settings[CloudFolder];
  if (cloud.empty()) cloud = services / "saved-games";

  // Inside the constructor SignIn is the member and ::SignIn the setting; the same goes for the
  // other names. This client comes first because the folders of the saved games depend on its
  // account.
  Choose<LocalSignIn>(SignIn, Settings, ::SignIn, Settings);
  // The first account uses the folders themselves, and another one, say "b", uses the subfolder
  // "b" of both the shared folder and the cache.
  const std::string account = SignIn->AccountId(), ofAccount = account == LocalSignIn::FirstAccount ? "" : account;
  Choose<LocalSavedGames>(SavedGames, Settings, ::SavedGames, cloud / ofAccount,
                          services / "saved-games-cache" / ofAccount, Network, Settings[CloudSeconds]);
  Choose<LocalAchievements>(Achievements, Settings, ::Achievements, services / "achievements.json");
  Choose<LocalScores>(Scores, Settings, ::Scores, services / "scores.json");
  Choose<LocalEventStatistics>(EventStatistics, Settings, ::EventStatistics, services / "event-statistics.jsonl");
  Choose<LocalAds>(Ads, Settings, ::Ads, Settings);
  Choose<LocalConsent>(Consent, Settings, ::Consent, Settings);
  Choose<LocalAnalytics>(Analytics, Settings, ::Analytics, services / "analytics.jsonl");
  Choose<LocalCrashReports>(Crashes, Settings, ::Crashes, Paths.Data / "crash.txt");
  Choose<LocalAttribution>(Attribution, Settings, ::Attribution, services / "attribution.jsonl");
  Choose<LocalRemoteConfig>(RemoteConfig, Settings, ::RemoteConfig, Settings, services / "remote-config.json", Http);
  Choose<DesktopClipboard>(Clipboard, Settings, ::Clipboard);
  // Needs the clipboard to be made already. Dereferencing it works with "nothing" as well, since
  // Choose makes a base client then.
  Choose<DesktopShare>(Share, Settings, ::Share, *Clipboard);
  Choose<DesktopLinks>(Links, Settings, ::Links);
  Choose<DesktopRestart>(Restart, Settings, ::Restart);
}
