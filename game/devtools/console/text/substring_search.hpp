// Finds the parts that two texts have in common, in any order. Suggestions are ranked by them.
#pragma once
#include <string_view>
#include <vector>

namespace SubstringSearch {
struct Match {
  size_t InputIndex = 0, SearchIndex = 0, Length = 0;
};

// Returns the runs of two or more characters that both texts contain, the longest first. The runs don't overlap.
std::vector<Match> FindMatches(std::string_view input, std::string_view search);
}  // namespace SubstringSearch
