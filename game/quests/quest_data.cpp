#include "game/quests/quest_data.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/quests/ui/window_quests.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/window_map.hpp"

static Quest* WholeOf(Quest& step) { return As<SubQuest>(&step) ? As<Quest>(step.Parent()) : nullptr; }

// A step that was still active when its whole quest ended stays active in the save. For such a step this returns the
// state of the whole quest.
static Quest::States StateOf(Quest& quest) {
  const auto* whole = WholeOf(quest);
  return quest.IsActive() && whole && whole->IsEnded() ? whole->State : quest.State;
}

QuestStatus IQuestData::Status() const {
  switch (StateOf(Quest())) {
    case Quest::States::None: return QuestStatus::None;
    case Quest::States::Active: return QuestStatus::Active;
    case Quest::States::Completed: return QuestStatus::Completed;
    case Quest::States::Failed: return QuestStatus::Failed;
  }
  throw std::logic_error("not implemented");
}

const std::vector<Ptr<SubQuestData>>& QuestData::SubQuests() {
  if (_subQuests) return *_subQuests;
  _subQuests = InternalSubQuests();
  for (auto& step : *_subQuests) step->Initialize();
  return *_subQuests;
}

void QuestData::DisposeSubQuests() {
  if (!_subQuests) return;
  for (auto& step : *_subQuests) step->Dispose();
}

bool SubQuestData::IsInDevelopment() const {
  return IsUnfinished && Facade::QuestsManager->Quests().ShowIsInDevelopmentIndicatorV1;
}

// The pin of a step on the map

void SubQuestData::Initialize() {
  _infoData = Make<GenericMapIndicatorPoint::InfoData>();
  _infoData->Title = _title;
  _infoData->Description = Description;
  _infoData->ActionLabel = LocString("Master", "Show in quests");
  _infoData->Action = {this, &SubQuestData::ShowInQuests};
  GenericMapIndicatorPoint::InstancesChanged.Add(this, &SubQuestData::SubscribeToIndicator);
  SubscribeToIndicator();
}

Ref<GenericMapIndicatorPoint> SubQuestData::Indicator() const {
  return IndicatorName.empty() ? nullptr : GenericMapIndicatorPoint::Get(IndicatorName);
}

void SubQuestData::SubscribeToIndicator() {
  const auto indicator = Indicator();
  if (indicator && indicator == _subscribedIndicator) return;
  _subscribedIndicator = indicator;
  _disposer.reset();
  _endOfWhole.reset();
  if (!indicator) return;
  const auto update = [this](const auto&) { UpdateIndicator(); };
  _disposer = _subQuest->State.ValueChanged.Subscribe(this, update);
  if (const auto* whole = WholeOf(*_subQuest)) _endOfWhole = whole->State.ValueChanged.Subscribe(this, update);
  UpdateIndicator();
}

void SubQuestData::UpdateIndicator() {
  if (!_subscribedIndicator) return;
  const bool isOpen = Status() == QuestStatus::Active;
  _subscribedIndicator->Activator.Set(this, isOpen);
  if (isOpen)
    AddUnique(_subscribedIndicator->InfoDataList, _infoData);
  else
    std::erase(_subscribedIndicator->InfoDataList, _infoData);
}

void SubQuestData::Dispose() {
  GenericMapIndicatorPoint::InstancesChanged.Remove(this);
  _disposer.reset();
  _endOfWhole.reset();
  const auto indicator = std::exchange(_subscribedIndicator, nullptr);
  if (!indicator) return;
  indicator->Activator.TryDeactivate(this);
  std::erase(indicator->InfoDataList, _infoData);
}

// Links between the log and the map

bool SubQuestData::CanLocateOnMap() const {
  if (Status() != QuestStatus::Active) return false;
  if (Locate) return !CanLocate || CanLocate();
  const auto indicator = Indicator();
  return indicator && indicator->IsVisible();
}

Task<> SubQuestData::LocateOnMap() {
  if (Locate) {
    Locate();
    co_return;
  }
  const auto indicator = Indicator();
  if (!indicator) co_return;
  if (auto log = WindowManager::FindOpen(WindowOf<Window_Quests>)) log->Close();
  co_await Window_Map::OpenAt(indicator);
}

Task<> SubQuestData::ShowInQuests() {
  if (auto map = WindowManager::FindOpen(WindowOf<Window_Map>)) map->Close();
  const auto log = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Quests>);
  log->Initialize(this);
  log->Open();
}
