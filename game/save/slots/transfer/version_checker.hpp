// Checks whether a version of the game can import the progress of another version.
#pragma once
#include <string_view>

namespace VersionChecker {
std::string_view GetMajorMinor(std::string_view version);  // "1.12" of "1.12.3"

// Returns false if the first two numbers of the saved version are higher. An invalid version is logged and refused.
bool CanImport(std::string_view savedVersion, std::string_view runningVersion);
}  // namespace VersionChecker
