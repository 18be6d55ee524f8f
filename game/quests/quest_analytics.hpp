// The events that tell how far players come in the story.
#pragma once
#include <string>

#include "game/save/schema/quests/quest.hpp"

// Quests that exist in memory alone say themselves how reports call them.
class INamedInReports {
 public:
  virtual ~INamedInReports() = default;
  virtual std::string AnalyticsName() const = 0;
};

namespace QuestAnalytics {
std::string AnalyticsName(const Quest& quest);  // also of a step
void Report(const Quest& quest, Quest::States newState);
}  // namespace QuestAnalytics
