// Dungeons can be played at any time and many times, so nothing in their rooms may advance the story's quests.
#pragma once
#include <fmt/format.h>

#include "tools/unplaced.hpp"

namespace StoryInDungeons {
inline void Check(const ContentLeads& leads, const std::vector<GameSource>& sources, ContentCheck& check) {
  std::set<std::string_view> writers;
  for (const GameSource& source : sources)
    if (source.Text.contains(".UpdateQuest("))
      for (auto* type : Unplaced::ClassesAfter("REGISTER_TYPE(", source.Text)) writers.insert(type->Name);
  for (auto& entry : Assets::All()) {
    if (entry->Object || !entry->File.starts_with("dungeons/")) continue;
    for (std::string_view name : leads.ClassesIn(*entry))
      if (writers.contains(name))
        check.Problems.push_back(fmt::format("{}: {} changes a quest of the story", entry->File, name));
  }
}
}  // namespace StoryInDungeons
