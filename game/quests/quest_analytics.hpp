// Reports how far players come with their quests.
#pragma once
#include <string>

#include "game/save/schema/quests/quest.hpp"

// Implemented by quests that aren't saved, to give the name that reports use for them.
class INamedInReports {
 public:
  virtual ~INamedInReports() = default;
  virtual std::string AnalyticsName() const = 0;
};

namespace QuestAnalytics {
std::string AnalyticsName(const Quest& quest);  // of a quest or a step
void Report(const Quest& quest, Quest::States newState);
}  // namespace QuestAnalytics
