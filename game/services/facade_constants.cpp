/*
 * Builds the version text and the links to the store pages, the community and the website. Each
 * link is a Setting with a key, a default and a description, and is looked up in Host->Settings at
 * the moment of the call. Host must therefore be set before one of these functions runs.
 */
#include "game/services/facade_constants.hpp"

#include <fmt/format.h>

#include "engine/platform/platform_host.hpp"

namespace {
// A replacement value must contain a query too, because StoreGamePage_GooglePlayStore appends its
// own parameter with "&" and not with "?".
const Setting<std::string> AndroidStoreUrl{"url-android-store",
                                           "https://store.example/store/apps/details?id=example.qor",
                                           "the game's page in the Android store, with its query"};
const Setting<std::string> DevPageUrl{"url-other-games", "https://store.example/store/apps/dev?id=qor",
                                      "the store's list of the makers' games"};
const Setting<std::string> AppleAppStoreUrl{"url-ios-store", "https://apps.example/app/qor",
                                            "the game's page in the iOS store"};
const Setting<std::string> VantrellUrl{"url-web-portal", "https://portal.example/games/qor",
                                       "its page on the web portal"};
const Setting<std::string> DiscordBugReportUrl{"url-bug-channel", "https://community.example/qor/bugs",
                                               "where players report bugs"};
const Setting<std::string> DiscordInviteUrl{"url-community", "https://community.example/qor", "where players meet"};
const Setting<std::string> WebsiteUrl{"url-website", "https://qor.example", "the makers' home page"};
}  // namespace

// An underscore stands only between the version and the platform; the suffix follows the platform
// directly.
std::string Facade::Constants::AppVersion::AppVersionWithPlatform() {
  return fmt::format("{}_{}{}", Host->Device.AppVersion, Host->Device.PlatformName, IsVantrell);
}

std::string Facade::Constants::Urls::StoreGamePage_GooglePlayStore() {
  // The inner "=" and "&" are written as %3D and %26, so that the store reads both utm fields as
  // the value of the single parameter "referrer". For the platform "Android" the medium is
  // "Android", directly followed by the suffix.
  return fmt::format("{}&referrer=utm_source%3Din_game%26utm_medium%3D{}{}", Host->Settings[AndroidStoreUrl],
                     Host->Device.PlatformName, AppVersion::IsVantrell);
}

std::string Facade::Constants::Urls::DevPage() { return Host->Settings[DevPageUrl]; }
std::string Facade::Constants::Urls::StoreGamePage_AppleAppStore() { return Host->Settings[AppleAppStoreUrl]; }
std::string Facade::Constants::Urls::StoreGamePage_Vantrell() { return Host->Settings[VantrellUrl]; }
std::string Facade::Constants::Urls::DiscordBugReport() { return Host->Settings[DiscordBugReportUrl]; }
std::string Facade::Constants::Urls::DiscordInvite() { return Host->Settings[DiscordInviteUrl]; }
std::string Facade::Constants::Urls::Website() { return Host->Settings[WebsiteUrl]; }
