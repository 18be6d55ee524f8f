// What two texts have in common, in any order: the measure by which suggestions are ranked.
#pragma once
#include <string_view>
#include <vector>

namespace SubstringSearch {
struct Match {
  size_t InputIndex = 0, SearchIndex = 0, Length = 0;
};

// Runs of two or more equal characters, the longest first. No character is in two of them.
std::vector<Match> FindMatches(std::string_view input, std::string_view search);
}  // namespace SubstringSearch
