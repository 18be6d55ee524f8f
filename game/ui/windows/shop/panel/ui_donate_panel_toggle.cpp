/*
 * Switches the looks of a tab with its toggle and sums the alerts of its page. An update from one
 * of the page's alert sources goes through the Scheduler to UpdateCount, which raises the tab's
 * own Updated event. Before SetPage is called, the count is 0.
 */
#include "game/ui/windows/shop/panel/ui_donate_panel_toggle.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

REGISTER_TYPE(UIDonatePanelToggle);

void UIDonatePanelToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("selected", _selected, Fill::Required);
  f("normal", _normal, Fill::Required);
  f("active", _active, Fill::Required);
}

void UIDonatePanelToggle::OnCreated() {
  _toggle->Changed.Add(this, &UIDonatePanelToggle::UpdateUI);
  // Changed reports only later changes, so the initial look is set here.
  UpdateUI(_toggle->IsOn());
}

// Listens to hidden cards too, since they may be shown later, such as the card of a timed offer.
void UIDonatePanelToggle::SetPage(DonatePanelPage& page) {
  _page = &page;
  for (auto source : page.AlertSources(true)) source->Updated.Add(this, &UIDonatePanelToggle::ScheduleCount);
}

void UIDonatePanelToggle::ScheduleCount() { Scheduler::Schedule(this, &UIDonatePanelToggle::UpdateCount); }

int UIDonatePanelToggle::Count() const {
  if (!_page) return 0;
  int count = 0;
  // Here the page's default search leaves out hidden cards, although SetPage listens to them.
  for (auto source : _page->AlertSources()) count += source->Count();
  return count;
}

void UIDonatePanelToggle::UpdateUI(bool isOn) {
  _selected->SetActive(isOn);
  _active->SetActive(isOn);
  _normal->SetActive(!isOn);
}
