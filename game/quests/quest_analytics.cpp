#include "game/quests/quest_analytics.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/save/schema/economy/merchant_orders.hpp"
#include "game/save/schema/quests/dungeon_quests.hpp"

namespace {
std::string_view DoorStepName(std::string_view key) {
  if (key == "AskAboutTheDoor") return "Ask";
  if (key == "EarnTheTrust") return "Trust";
  if (key == "ReceiveTheKey") return "Key";
  if (key == "OpenTheDoor") return "Open";
  return key;
}

std::string StepName(const Quest& parent, std::string_view key) {
  if (As<const DungeonDoorQuest>(&parent)) return fmt::format("{}_{}", parent.Key(), DoorStepName(key));
  if (As<const DungeonDailyQuest>(&parent)) return fmt::format("DungeonDaily_{}", key);
  if (auto* named = As<const INamedInReports>(&parent)) return fmt::format("{}_{}", named->AnalyticsName(), key);
  return std::string(key);
}
}  // namespace

std::string QuestAnalytics::AnalyticsName(const Quest& quest) {
  if (As<const MerchantOrderQuest>(&quest)) return "MerchantOrderQuest";
  if (As<const DungeonDailyQuest>(&quest)) return "DungeonDailyQuest";
  if (auto* named = As<const INamedInReports>(&quest)) return named->AnalyticsName();
  auto* parent = As<const SubQuest>(&quest) ? As<const Quest>(quest.Parent()) : nullptr;
  return parent ? StepName(*parent, quest.Key()) : std::string(quest.Key());
}

void QuestAnalytics::Report(const Quest& quest, Quest::States newState) {
  const std::string_view what = newState == Quest::States::Failed      ? "QstFld_"
                                : newState == Quest::States::Completed ? "QstCmp_"
                                                                       : "QstUpd_";
  FirebaseAnalyticsProvider::Send(fmt::format("{}{}", what, AnalyticsName(quest)));
}
