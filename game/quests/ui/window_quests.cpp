#include "game/quests/ui/window_quests.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/quests/ui/ui_quest_details.hpp"
#include "game/quests/ui/ui_quest_presenter.hpp"
#include "game/quests/ui/ui_quest_status_toggle.hpp"
#include "game/quests/ui/ui_quests_scroll.hpp"

REGISTER_TYPE(Window_Quests);

void Window_Quests::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("scroll", _scroll, Fill::Child);
  f("details", _details, Fill::Child);
  f("toggles", _toggles, Fill::Child);
}

void Window_Quests::OnCreated() {
  KorvaneWindow::OnCreated();
  Opening.Add(this, &Window_Quests::OnOpening);
}

void Window_Quests::OnOpening(WindowBase&) {
  _scroll->SelectedChanged.Set(
      this, [this](Ref<UIQuestPresenter> row) { _details->Present(row ? row->Quest() : nullptr).Detach(); });

  const Ptr<QuestData> quest = UIQuestsScroll::QuestOf(_quest);
  auto toggleOf = [&](QuestStatus status) {
    return std::ranges::find_if(_toggles, [&](auto toggle) { return toggle->Status() == status; });
  };
  const QuestStatus status =
      quest && toggleOf(quest->Status()) != _toggles.end() ? quest->Status() : QuestStatus::Active;
  _scroll->Initialize(status, quest);
  if (auto row = _scroll->Selected()) Focus = &row->Object();

  for (auto toggle : _toggles) toggle->Toggle().Changed.Remove(this);  // of an earlier opening
  if (auto chosen = toggleOf(status); chosen != _toggles.end()) (*chosen)->Toggle().SetOn(true);
  for (auto toggle : _toggles) {
    if (toggle->Status() != status) toggle->Toggle().SetOn(false);
    toggle->Toggle().Changed.Add(this, [this, toggle](bool on) {
      if (on) _scroll->Initialize(toggle->Status());
    });
  }
}
