#include "game/save/slots/transfer/version_checker.hpp"

#include "engine/core/log.hpp"
#include "game/save/slots/save_version.hpp"

std::string_view VersionChecker::GetMajorMinor(std::string_view version) {
  const size_t firstPoint = version.find('.');
  return firstPoint == std::string_view::npos ? version : version.substr(0, version.find('.', firstPoint + 1));
}

static std::optional<std::vector<int64_t>> MajorMinorNumbers(std::string_view version) {
  const std::string_view text = VersionChecker::GetMajorMinor(version);
  auto numbers = SaveVersion::TryParse(text);
  if (numbers && numbers->size() == 2 && text.find_first_not_of("0123456789.") == std::string_view::npos)
    return numbers;
  Log::Error("Version parsing error: \"{}\" does not begin with two numbers", version);
  return std::nullopt;
}

bool VersionChecker::CanImport(std::string_view savedVersion, std::string_view runningVersion) {
  const auto saved = MajorMinorNumbers(savedVersion), running = MajorMinorNumbers(runningVersion);
  return saved && running && *saved <= *running;
}
