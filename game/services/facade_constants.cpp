#include "game/services/facade_constants.hpp"

#include <fmt/format.h>

#include "engine/platform/platform_host.hpp"

std::string Facade::Constants::AppVersion::AppVersionWithPlatform() {
  return fmt::format("{}_{}{}", Host->Device.AppVersion, Host->Device.PlatformName, IsVantrell);
}

std::string Facade::Constants::Urls::StoreGamePage_GooglePlayStore() {
  return fmt::format(
      "https://store.example/store/apps/details?id=example.qor&referrer=utm_source%3Din_game%26utm_medium%3D{}{}",
      Host->Device.PlatformName, AppVersion::IsVantrell);
}
