// The files through which a driver hands lines to the bridge. What fails is logged, and the other files are still read.
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace CommandFiles {
inline constexpr std::string_view CommandFilePattern = "remote-command-*.cmd";

// Both delete what they have read. Of the oldest file first; one that can't be taken is logged once, and stays in
// `stuck` until it can.
std::vector<std::string> TakeLines(const std::filesystem::path& folder, std::set<std::filesystem::path>& stuck);
std::vector<std::string> TakeStaleLines(const std::filesystem::path& folder);  // also of files that were half taken
}  // namespace CommandFiles
