// Looks for what is wrong in the content folder: content_check [--write-guids] FOLDER
#include <fmt/format.h>

#include <filesystem>
#include <string_view>

#include "engine/assets/content_check.hpp"
#include "engine/core/log.hpp"
#include "engine/localisation/localisation.hpp"

int main(int count, char** arguments) try {
  const bool writesGuids = count == 3 && std::string_view(arguments[1]) == "--write-guids";
  if (count != 2 + writesGuids) {
    fmt::print(stderr, "usage: content_check [--write-guids] FOLDER\n");
    return 2;
  }
  Log::SetLevel(LogLevel::Errors);
  const std::filesystem::path strings = std::filesystem::path(arguments[count - 1]) / "strings";
  if (exists(strings)) Localisation::Load(strings);  // so that texts which nobody wrote are found
  auto check = ContentCheck::Run(arguments[count - 1], writesGuids);
  for (auto& problem : check.Problems) fmt::print("{}\n", problem);
  fmt::print("{} assets and {} scenes, {} problems", check.Assets, check.Scenes, check.Problems.size());
  if (writesGuids) fmt::print(", {} GUIDs written", check.NewGuids);
  fmt::print("\n");
  return check.Problems.empty() ? 0 : 1;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 2;
}
