// Some lines that mean the same, of which a character says one at a time.
#pragma once
#include <ranges>
#include <vector>

#include "game/core/random_picks.hpp"
#include "game/ui/windows/dialogue/dialogue_token.hpp"

// If there are no lines, both functions return an empty one.
struct SpokenLines {
  std::vector<DialogueEntry> Entries;
  int LastSaid = -1;

  DialogueEntry Any() const { return RandomOrDefault(Entries); }
  DialogueEntry NotTheLast() {
    if (Entries.empty()) return {};
    return Entries[size_t(GetRandomNotPrevious(std::views::iota(0, int(Entries.size())), LastSaid))];
  }
};
