/*
 * Lists the command files of a folder by the time of their last change, then appends the lines of
 * each to one result and deletes it. TakeLines renames a file before it reads it; TakeStaleLines
 * reads files where they are, whatever follows the common start of their names.
 */
#include "game/devtools/remote/command_files.hpp"

#include <sstream>

#include "engine/core/log.hpp"
#include "engine/platform/files.hpp"

namespace fs = std::filesystem;

namespace {
bool IsCommandFile(std::string_view name) {
  return name == "remote-commands.txt" || (name.starts_with("remote-command-") && name.ends_with(".cmd"));
}

std::vector<fs::path> OldestFirst(const fs::path& folder, bool (*isWanted)(std::string_view name)) try {
  std::vector<std::pair<fs::file_time_type, std::string>> found;
  for (auto& entry : fs::directory_iterator(folder))
    if (isWanted(entry.path().filename().native()) && entry.is_regular_file())
      found.emplace_back(entry.last_write_time(), entry.path());
  // Pairs compare by time first, so the path decides only between files of the same time.
  std::ranges::sort(found);
  std::vector<fs::path> files;
  for (auto& [time, path] : found) files.push_back(path);
  return files;
} catch (const fs::filesystem_error& error) {
  Log::Warning("[Remote] could not list {}: {}", folder.native(), error.what());
  return {};
}

void ReadAndDelete(const fs::path& file, std::vector<std::string>& lines) {
  std::istringstream text(Files::Read(file).value_or(""));
  for (std::string line; std::getline(text, line);) lines.push_back(line);
  Files::Remove(file);
}
}  // namespace

std::vector<std::string> CommandFiles::TakeLines(const fs::path& folder, std::set<fs::path>& stuck) {
  std::vector<std::string> lines;
  for (auto& file : OldestFirst(folder, &IsCommandFile)) try {
      const fs::path taken = file.native() + ".taken";  // so the driver can write the next file under the old name
      Files::Move(file, taken);
      ReadAndDelete(taken, lines);
      stuck.erase(file);
    } catch (const fs::filesystem_error& error) {
      // insert reports whether the file is new in the set, so a failure that repeats on each call
      // is logged once; the erase after a success lets a later one be logged again.
      if (stuck.insert(file).second) Log::Warning("[Remote] could not take {}: {}", file.native(), error.what());
    }
  return lines;
}

std::vector<std::string> CommandFiles::TakeStaleLines(const fs::path& folder) {
  std::vector<std::string> lines;
  // Unlike IsCommandFile this asks for no ending, so "remote-command-1.cmd.taken" matches too.
  for (auto& file : OldestFirst(folder, [](std::string_view name) { return name.starts_with("remote-command"); })) try {
      ReadAndDelete(file, lines);
    } catch (const fs::filesystem_error& error) {
      Log::Warning("[Remote] could not clear {}: {}", file.native(), error.what());
    }
  return lines;
}
