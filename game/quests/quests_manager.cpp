#include "game/quests/quests_manager.hpp"

#include <array>

#include "game/quests/quest_analytics.hpp"
#include "game/quests/quest_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

Quests& QuestsManager::Quests() const { return Facade::Storage->CurrentCharacterStorage().Progress.Quests; }

static bool IsAllowed(Quest::States from, Quest::States to) {
  using enum Quest::States;
  return to != from && (from == None || (from == Active && to != None));
}

static bool ComesAtPlayTime(const Quest& quest) {
  return As<const MerchantOrderQuest>(&quest) || As<const DungeonDailyQuest>(&quest);
}

bool QuestsManager::UpdateQuest(Quest& quest, Quest::States newState) {
  auto* parent = As<SubQuest>(&quest) ? As<Quest>(quest.Parent()) : nullptr;
  const Quest::States before = parent ? parent->State : quest.State;  // for the sound: "started" or "updated"
  const bool isAccepted = IsAllowed(quest.State, newState);
  if (isAccepted) {
    quest.State = newState;
    quest.Seen = false;
    QuestAnalytics::Report(quest, newState);
  }
  if (parent && parent->State == Quest::States::None) UpdateQuest(*parent, Quest::States::Active);
  if (!isAccepted) return false;

  if (parent) parent->Seen = false;
  _feedback.Show(&quest, before).Detach();
  if (ComesAtPlayTime(quest) && quest.IsActive()) ClearCache();
  QuestUpdated.RaiseLogged(quest);
  return true;
}

void QuestsManager::RemindQuest(Quest& quest) {
  if (quest.IsActive() && !_feedback.IsShowing(quest)) _feedback.Show(&quest, Quest::States::Active).Detach();
}

// The list of all quests

static auto& Sources() {
  static std::array<std::vector<QuestSource::Collect>, QuestSource::AscensionGuides + 1> sources;
  return sources;
}

QuestSource::QuestSource(Place place, Collect collect) { Sources()[place].push_back(collect); }

void QuestsManager::CollectAllQuests() {
  for (auto& group : Sources())
    for (auto collect : group)
      for (auto& quest : collect()) _questsData.push_back(quest);
}

std::vector<Ptr<QuestData>> QuestsManager::QuestsData() {
  if (_questsData.empty()) CollectAllQuests();
  return _questsData;
}

const Table<std::string, Ptr<IQuestData>>& QuestsManager::QuestsPerStoreCache() {
  if (!_questsPerStoreCache.IsEmpty()) return _questsPerStoreCache;
  auto note = [this](const Ptr<IQuestData>& data) {
    _questsPerStoreCache[data->Quest().Path()] = data;
    const std::string key(data->Quest().Key());
    if (!_questsPerStoreCache.Has(key)) _questsPerStoreCache[key] = data;
  };
  for (auto& quest : QuestsData()) {
    note(quest);
    for (auto& step : quest->SubQuests()) note(step);
  }
  return _questsPerStoreCache;
}

void QuestsManager::ClearCache() {
  for (auto& quest : std::exchange(_questsData, {})) quest->DisposeSubQuests();
  _questsPerStoreCache.Clear();
  for (auto& quest : QuestsData()) quest->SubQuests();  // so that their pins show at once
  CacheCleared.RaiseLogged();
}
