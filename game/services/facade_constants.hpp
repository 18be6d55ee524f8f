// The game's version with its platform, its links, and the leaderboard's ids in the stores.
#pragma once
#include <string>
#include <string_view>

#include "game/services/facade.hpp"

struct Facade::Constants {
  struct AppVersion {
    static constexpr std::string_view IsVantrell = "";  // empty; a suffix in the web portal's edition
    static std::string AppVersionWithPlatform();        // "1.4.2_Android"
  };

  struct Urls {  // each address is a setting
    static std::string StoreGamePage_GooglePlayStore();
    static std::string StoreGamePage() { return StoreGamePage_GooglePlayStore(); }
    static std::string DevPage();
    static std::string StoreGamePage_AppleAppStore();
    static std::string StoreGamePage_Vantrell();
    static std::string DiscordBugReport();
    static std::string DiscordInvite();
    static std::string Website();
  };

  struct AndroidToIsaMaps {
    struct Ids {
      std::string_view Android, Other;
    };
    static constexpr Ids Leaderboards[] = {{"leaderboard-arena", "example.qor.Leaderboard_Arena"}};
    static constexpr std::string_view MapLeaderboard(std::string_view id) { return id; }  // Android ids are used
  };
};
