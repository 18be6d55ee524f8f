// Which versions of the game may hand their progress to which.
#pragma once
#include <string_view>

namespace VersionChecker {
std::string_view GetMajorMinor(std::string_view version);  // "1.12" of "1.12.3"

// Unless the saved one is later in its first two numbers. What isn't a version is logged and refused.
bool CanImport(std::string_view savedVersion, std::string_view runningVersion);
}  // namespace VersionChecker
