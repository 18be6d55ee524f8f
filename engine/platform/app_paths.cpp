/*
 * Decides where the program keeps its saves and its cache, and creates both folders. A folder from
 * the settings comes first, then the XDG variables, then HOME; if none is known or creation fails,
 * an exception ends the attempt.
 */
#include "engine/platform/app_paths.hpp"

#include <cstdlib>
#include <stdexcept>

namespace {
const Setting<std::string> App{"app", "game", "name of the program's folders in the user's own"};
const Setting<std::string> Data{"data", "", "folder of the saves; empty: the usual place"};
const Setting<std::string> Cache{"cache", "",
                                 "folder of what may get lost; empty: the usual place, or inside --set data"};

std::filesystem::path UsersFolder(const char* variable, const char* insideHome) {
  // A relative path is passed over, as the XDG standard asks. With only HOME=/home/me set, saves
  // of "game" go to /home/me/.local/share/game.
  if (const char* folder = std::getenv(variable); folder && *folder == '/') return folder;
  if (const char* home = std::getenv("HOME"); home && *home) return std::filesystem::path(home) / insideHome;
  throw std::runtime_error("No home folder is known: say with --set data=FOLDER where saves go.");
}
}  // namespace

AppPaths AppPaths::Make(const PlatformSettings& settings) {
  // The :: is needed because plain Data and Cache would name the members of AppPaths here.
  std::string app = settings[App], data = settings[::Data], cache = settings[::Cache];
  AppPaths paths;
  paths.Data = data.empty() ? UsersFolder("XDG_DATA_HOME", ".local/share") / app : std::filesystem::absolute(data);
  // With data=/tmp/t and no cache given, this is /tmp/t/cache, so one setting moves both.
  paths.Cache = !cache.empty()  ? std::filesystem::absolute(cache)
                : !data.empty() ? paths.Data / "cache"
                                : UsersFolder("XDG_CACHE_HOME", ".cache") / app;
  paths.NoBackup = paths.Data;
  for (auto& folder : {paths.Data, paths.Cache}) {
    std::error_code error;
    // A folder that exists already is no error.
    std::filesystem::create_directories(folder, error);
    if (error) RefuseUnwritable(folder, error);
  }
  return paths;
}

void AppPaths::RefuseUnwritable(const std::filesystem::path& folder, std::error_code why) {
  throw std::runtime_error(
      fmt::format("Nothing can be saved in {} ({}): name another folder with --data.", folder.string(), why.message()));
}
