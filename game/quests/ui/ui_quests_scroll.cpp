/*
 * Lists the quests that match the chosen status in three groups and keeps one row selected. Every
 * update destroys all rows and builds them again, then selects the wanted quest or the first row.
 * `SelectedChanged` passes the selection on to whoever shows it.
 */
#include "game/quests/ui/ui_quests_scroll.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/quests/ui/ui_quest_presenter.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(UIQuestsScroll);

void UIQuestsScroll::Describe(Fields& f) {
  f("rowTemplate", _rowTemplate, Fill::Required);
  f("content", _content, Fill::Required);
  f("emptyOverlay", _emptyOverlay, Fill::Required);
  f("worldTitle", _worldTitle);
  f("dailyTitle", _dailyTitle);
  f("dungeonTitle", _dungeonTitle);
}

// The quests may change while the log is open, as when the day of an order ends.
void UIQuestsScroll::OnCreated() {
  Facade::QuestsManager->CacheCleared.Add(this, [this] { Scheduler::Schedule(this, &UIQuestsScroll::Refresh); });
}

// The quest is looked up before `UpdateUI` destroys the row that knows it.
void UIQuestsScroll::Refresh() { UpdateUI(_selected ? QuestOf(_selected->Quest()) : nullptr); }

Ptr<QuestData> UIQuestsScroll::QuestOf(const Ptr<IQuestData>& questOrStep) {
  if (!questOrStep) return nullptr;
  // Compares the underlying quests, because the data objects around them may have been made anew.
  auto isIt = [&](const auto& other) { return &other->Quest() == &questOrStep->Quest(); };
  const auto all = Facade::QuestsManager->QuestsData();
  auto found = std::ranges::find_if(all, isIt);
  // A step may be passed in too, and then the quest that contains it is returned.
  if (found == all.end())
    found = std::ranges::find_if(all, [&](auto& quest) { return std::ranges::any_of(quest->SubQuests(), isIt); });
  return found == all.end() ? nullptr : *found;
}

void UIQuestsScroll::Initialize(QuestStatus questStatus, Ptr<QuestData> initialSelection) {
  _questStatus = questStatus;
  UpdateUI(std::move(initialSelection));
}

void UIQuestsScroll::UpdateUI(Ptr<QuestData> initialSelection) {
  TransformExtensions::DestroyAllChild(*_content);
  std::vector<Ref<UIQuestPresenter>> rows;
  AddGroup(QuestData::Group::MerchantOrder, _dailyTitle, rows);
  AddGroup(QuestData::Group::DungeonDaily, _dungeonTitle, rows);
  AddGroup(QuestData::Group::World, _worldTitle, rows);

  // Lets go of the old row and reports null, so listeners hear of it even if the list is now
  // empty.
  SetSelected(nullptr);
  const auto wanted = std::ranges::find_if(rows, [&](auto row) { return row->Quest() == initialSelection; });
  // The wanted quest may be null or filtered out. The first row then comes from the first group
  // that has any, with orders ahead of dungeons and the world.
  if (!rows.empty()) SetSelected(wanted == rows.end() ? rows.front() : *wanted);
  _emptyOverlay->SetActive(rows.empty());
}

void UIQuestsScroll::AddGroup(QuestData::Group group, Ref<SceneObject> title,
                              std::vector<Ref<UIQuestPresenter>>& rows) {
  std::vector<Ptr<QuestData>> quests;
  for (auto& quest : Facade::QuestsManager->QuestsData())
    if (quest->ListedUnder() == group && Matches(quest->Status(), _questStatus)) quests.push_back(quest);
  // Sorts by the order of the enum's values. Quests of equal status keep the manager's order.
  StableSortBy(quests, [](auto& quest) { return quest->Status(); });

  if (!quests.empty() && title) Clone(*title, Place::Under(*_content));
  for (auto& quest : quests) {
    UIQuestPresenter& row = Clone(*_rowTemplate, Place::Under(*_content));
    row.Present(quest);
    row.Clicked.Add(this, [this](UIQuestPresenter& clicked) { SetSelected(&clicked); });
    // Dungeon quests get the daily overlays as well as orders.
    row.SetIsDailyQuest(group != QuestData::Group::World);
    rows.push_back(&row);
  }
}

void UIQuestsScroll::SetSelected(Ref<UIQuestPresenter> row) {
  if (_selected) _selected->SetIsSelected(false);
  _selected = row;
  if (_selected) _selected->SetIsSelected(true);
  // Raised even if the same row was selected before.
  SelectedChanged.RaiseGuarded(_selected);
}
