/*
 * Shows the selected quest as a column of cloned blocks: its steps with their descriptions, then
 * its order, then its rewards. The steps appear at once, while order and rewards are loaded, so
 * `_presentVersion` is compared after each wait to drop results for a quest that is no longer
 * shown. A change of a step or of the notes presents the same quest again from the start.
 */
#include "game/quests/ui/ui_quest_details.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/quests/merchant_order_quest_data.hpp"
#include "game/quests/ui/ui_quest_rewards.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/orders/window_shop_orders_order_presenter.hpp"

REGISTER_TYPE(UISubQuestPresenter);
REGISTER_TYPE(UIQuestDetails);

void UISubQuestPresenter::Describe(Fields& f) {
  f("active", _active, Fill::Required);
  f("completed", _completed, Fill::Required);
  f("failed", _failed, Fill::Required);
  f("inDevelopmentIndicator", _inDevelopmentIndicator);
  f("label", _label, Fill::Required);
  f("showOnMap", _showOnMap, Fill::Required);
}

void UISubQuestPresenter::OnCreated() {
  // Reads the step at the time of the click, so one handler serves whatever `Present` set last.
  _showOnMap->Clicked.Add(this, [this] { _subQuestData->LocateOnMap().Detach(); });
}

void UISubQuestPresenter::Present(Ptr<SubQuestData> step) {
  _subQuestData = step;
  _label->Subscribe(step->Title());
  _active->SetActive(step->Status() == QuestStatus::Active);
  _completed->SetActive(step->Status() == QuestStatus::Completed);
  _failed->SetActive(step->Status() == QuestStatus::Failed);
  if (_inDevelopmentIndicator) _inDevelopmentIndicator->SetActive(step->IsInDevelopment());
  step->Quest().State.ValueChanged.Set(this, [this](const auto&) { ShowMapButton(); });
  ShowMapButton();
}

void UISubQuestPresenter::ShowMapButton() { _showOnMap->Object().SetActive(_subQuestData->CanLocateOnMap()); }

void UIQuestDetails::Describe(Fields& f) {
  f("panel", _panel, Fill::Required);
  f("empty", _empty, Fill::Required);
  f("questTitle", _questTitle, Fill::Required);
  f("stepTemplate", _stepTemplate, Fill::Required);
  f("descriptionTemplate", _descriptionTemplate, Fill::Required);
  f("orderTemplate", _orderTemplate);
  f("rewardsTemplate", _rewardsTemplate);
  f("content", _content, Fill::Required);
}

Task<> UIQuestDetails::Present(Ptr<QuestData> quest) {
  // Counted up for null as well, which stops loads still under way. If A is presented as 1 and B
  // as 2, A finds 2 after its wait and adds nothing.
  const int version = ++_presentVersion;
  _quest = quest;
  // `Follow` subscribes anew on each call, so without this the handlers would pile up with every
  // rebuild.
  _following.clear();
  _panel->SetActive(bool(quest));
  _empty->SetActive(!quest);
  if (!quest) co_return;

  _questTitle->Subscribe(quest->Title());
  Follow(*quest);
  TransformExtensions::DestroyAllChild(*_content);
  ShowSteps(*quest);

  co_await ShowOrder(quest);
  // `ShowRewards` takes the version afresh, so without this check an outdated call would take the
  // new number as its own and put its rewards under the other quest.
  if (Alive() && version == _presentVersion) co_await ShowRewards(quest);
}

Task<> UIQuestDetails::ShowOrder(Ptr<QuestData> quest) {
  const auto data = quest.As<MerchantOrderQuestData>();
  if (!data || !_orderTemplate) co_return;
  const int version = _presentVersion;
  const std::string slot = data->MerchantQuest().MerchantOrderCache.OrderGuid();
  const auto board = Facade::MerchantDataOrders.Find(data->MerchantQuest().MerchantOrderCache.MerchantGuid().Value());
  if (!board) co_return;
  const auto orders = co_await board->GatherOrders();
  const auto order = std::ranges::find(orders, slot, [](auto& one) { return one->OrderGuid; });
  // The order may be gone from the board by now. Then the quest is shown without it.
  if (!Alive() || version != _presentVersion || order == orders.end()) co_return;
  Clone(*_orderTemplate, Place::Under(*_content)).Initialize(*order, false);
}

Task<> UIQuestDetails::ShowRewards(Ptr<QuestData> quest) {
  const int version = _presentVersion;
  const std::vector<Reward> rewards = co_await quest->LoadRewardsAsync();
  const bool isStillShown = Alive() && version == _presentVersion;
  if (!isStillShown || rewards.empty() || !_rewardsTemplate) co_return;
  Clone(*_rewardsTemplate, Place::Under(*_content)).Show(rewards);
}

void UIQuestDetails::Follow(QuestData& quest) {
  // Goes through the scheduler because `Rebuild` destroys the step rows, which listen to the same
  // `State` event.
  auto rebuild = [this](const auto&...) { Scheduler::Schedule(this, &UIQuestDetails::Rebuild); };
  // Steps that haven't begun are followed too, so that they appear once they do.
  for (auto& step : quest.SubQuests()) _following.push_back(step->Quest().State.ValueChanged.Subscribe(this, rebuild));
  _following.push_back(quest.NotesChanged.Subscribe(this, rebuild));
}

void UIQuestDetails::ShowSteps(QuestData& quest) {
  std::vector<Ptr<SubQuestData>> steps = quest.SubQuests();
  // Moves completed steps to the end and keeps the order otherwise: Completed, Active, Failed
  // becomes Active, Failed, Completed.
  if (!quest.KeepsStepOrder()) StableSortBy(steps, [](auto& step) { return step->Status() == QuestStatus::Completed; });
  for (auto& step : steps) {
    if (step->Status() == QuestStatus::None) continue;
    Clone(*_stepTemplate, Place::Under(*_content)).Present(step);
    const LocString description = step->ShownDescription();
    if (description.IsSet()) Clone(*_descriptionTemplate, Place::Under(*_content)).Subscribe(description);
  }
}

void UIQuestDetails::Rebuild() {
  if (_quest) Present(_quest).Detach();
}
