#include "game/ui/windows/masteries/window_masteries_active_mastery_slot_indicator.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

REGISTER_TYPE(Window_Masteries_ActiveMasterySlotIndicator);

void Window_Masteries_ActiveMasterySlotIndicator::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("tooltip", _tooltip, Fill::Scene);
  f("slot", _slot);
  f("lockedTooltip", _lockedTooltip);
  f("requiredLevel", _requiredLevel);
  f("lock", _lock, Fill::Required);
  f("selection", _selection, Fill::Required);
  f("masteryIcon", _masteryIcon, Fill::Required);
  f("free", _free, Fill::Required);
}

void Window_Masteries_ActiveMasterySlotIndicator::OnCreated() {
  _selection->SetActive(false);
  MasteryPoints::OfHero().Changed.Add(this, [this] {  // even a tentative point can make the hero follow a tree
    Scheduler::Schedule(this, &Window_Masteries_ActiveMasterySlotIndicator::UpdateUI);
  });
  _button->Clicked.Add(this, &Window_Masteries_ActiveMasterySlotIndicator::Tap);
  UpdateUI().Detach();
}

Task<> Window_Masteries_ActiveMasterySlotIndicator::UpdateUI() {
  _lock->SetActive(MasteryPoints::OfHero().AvailableMasteriesCount < _slot);
  int before = std::max(_slot - 1, 0);
  const auto stands = [&](const Ptr<MasteryData>& tree) { return tree->IsActive() && before-- == 0; };
  const auto found = std::ranges::find_if(Facade::Masteries, stands);
  const Ptr<MasteryData> mastery = found == Facade::Masteries.end() ? nullptr : *found;
  _free->SetActive(!mastery && !_lock->ActiveSelf());
  const bool isOther = std::exchange(_mastery, mastery) != mastery;
  _selection->SetActive(IsSelected());
  if (!isOther) co_return;

  _masteryIcon->SetEnabled(false);
  if (!mastery) co_return;
  const Ptr<Sprite> icon = co_await mastery->Icon.LoadSafe(&Object());
  if (!Alive() || _mastery != mastery) co_return;
  _masteryIcon->Show(icon);
  _masteryIcon->SetEnabled(bool(icon));
}

Task<> Window_Masteries_ActiveMasterySlotIndicator::Tap() {
  const Ptr<MasteryData> mastery = _mastery;
  if (IsSelected()) co_return;
  if (!mastery) {
    if (_lock->ActiveSelf()) _tooltip->Show(LocString(_lockedTooltip).With("0", _requiredLevel));
    co_return;
  }
  const MasteryWindowMode mode = Mode;
  if (ExitValidation && !co_await ExitValidation()) co_return;
  if (const auto window = FindAbove<WindowBase>()) window->Close();
  co_await Window_Mastery::OpenTree(mastery, mode);
}
