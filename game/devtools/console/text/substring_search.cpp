/*
 * Takes the longest run that both texts still share, marks its characters as used in each, and
 * searches again until no run of two characters is left.
 */
#include "game/devtools/console/text/substring_search.hpp"

std::vector<SubstringSearch::Match> SubstringSearch::FindMatches(std::string_view input, std::string_view search) {
  std::vector<bool> inputUsed(input.size()), searchUsed(search.size());
  auto agree = [&](size_t inInput, size_t inSearch) {
    return inInput < input.size() && inSearch < search.size() && !inputUsed[inInput] && !searchUsed[inSearch] &&
           input[inInput] == search[inSearch];
  };
  for (std::vector<Match> matches;;) {
    Match longest;
    for (size_t i = 0; i < search.size(); ++i)
      for (size_t j = 0; j < input.size(); ++j) {
        size_t length = 0;
        while (agree(j + length, i + length)) ++length;
        // Among runs of equal length the first one found stays, which is the earliest in search
        // and then in input.
        if (length > longest.Length) longest = {j, i, length};
      }
    if (longest.Length < 2) return matches;
    matches.push_back(longest);
    for (size_t k = 0; k < longest.Length; ++k)
      inputUsed[longest.InputIndex + k] = searchUsed[longest.SearchIndex + k] = true;
  }
}
