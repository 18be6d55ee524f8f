// The game's source files as text, for checks that need to know which names the code uses.
#pragma once
#include <filesystem>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/platform/files.hpp"

struct GameSource {
  std::string File, Text;
};

inline std::vector<GameSource> GameSources(const std::filesystem::path& project) {
  std::vector<GameSource> all;
  for (auto& entry : std::filesystem::recursive_directory_iterator(project / "game"))
    if (entry.path().extension() == ".cpp" || entry.path().extension() == ".hpp")
      all.push_back({entry.path().lexically_relative(project), Files::Read(entry.path()).value()});
  return all;
}

// All texts between quotes in the sources.
inline std::unordered_set<std::string_view> LiteralsOf(const std::vector<GameSource>& sources) {
  std::unordered_set<std::string_view> all;
  for (const GameSource& source : sources) {
    const std::string_view text = source.Text;
    for (size_t line = 0; line < text.size();) {
      const size_t end = std::min(text.find('\n', line), text.size());
      for (size_t from = text.find('"', line); from < end;) {
        const size_t to = text.find('"', from + 1);
        if (to >= end) break;
        all.insert(text.substr(from + 1, to - from - 1));
        from = text.find('"', to + 1);
      }
      line = end + 1;
    }
  }
  return all;
}
