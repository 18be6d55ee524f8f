// The folders that belong to the program.
#pragma once
#include <filesystem>

#include "engine/platform/platform_settings.hpp"

struct AppPaths {
  std::filesystem::path Data;      // saves, and whatever else has to stay
  std::filesystem::path Cache;     // the system or the player may empty it
  std::filesystem::path NoBackup;  // has to stay, but can be fetched again, so phones don't back it up; here it is Data

  static AppPaths Make(const PlatformSettings& settings);  // creates the folders too
  [[noreturn]] static void RefuseUnwritable(const std::filesystem::path& folder, std::error_code why);
};
