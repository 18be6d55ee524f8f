// Looks for what is wrong in the content folder: content_check [--write-guids | --unplaced] FOLDER
#include <fmt/format.h>

#include <filesystem>
#include <string_view>

#include "engine/assets/content_check.hpp"
#include "engine/core/log.hpp"
#include "engine/localisation/localisation.hpp"
#include "tools/unplaced.hpp"

int main(int count, char** arguments) try {
  const std::string_view option = count == 3 ? arguments[1] : "";
  const bool writesGuids = option == "--write-guids", listsUnplaced = option == "--unplaced";
  if (count != (writesGuids || listsUnplaced ? 3 : 2)) {
    fmt::print(stderr, "usage: content_check [--write-guids | --unplaced] FOLDER\n");
    return 2;
  }
  Log::SetLevel(LogLevel::Errors);
  const std::filesystem::path folder = arguments[count - 1];
  if (exists(folder / "strings")) Localisation::Load(folder / "strings");  // so that texts which nobody wrote are found
  auto check = ContentCheck::Run(folder, writesGuids);
  if (listsUnplaced) Unplaced::Print(canonical(folder).parent_path(), check);
  for (auto& problem : check.Problems) fmt::print("{}\n", problem);
  fmt::print("{} assets and {} scenes, {} problems", check.Assets, check.Scenes, check.Problems.size());
  if (writesGuids) fmt::print(", {} GUIDs written", check.NewGuids);
  fmt::print("\n");
  return check.Problems.empty() ? 0 : 1;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 2;
}
