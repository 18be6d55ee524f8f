// Reads the files by which a driver, a program outside the game, sends command lines to the bridge. If a file can't be
// read, logs that and reads the others.
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

namespace CommandFiles {
inline constexpr std::string_view CommandFilePattern = "remote-command-*.cmd";

// Both functions return the lines of all files, the oldest file first, and delete the files. If TakeLines can't read a
// file, it logs that only once, and keeps the file in `stuck` until it succeeds.
std::vector<std::string> TakeLines(const std::filesystem::path& folder, std::set<std::filesystem::path>& stuck);
std::vector<std::string> TakeStaleLines(const std::filesystem::path& folder);  // also of renamed files (*.taken)
}  // namespace CommandFiles
