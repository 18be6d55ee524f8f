/*
 * Connects the skill slots to the panel that offers skills for them. A clicked slot passes itself
 * along in its event, so one handler serves all slots and knows for which to open the panel. Show
 * and Hide animate the whole part and do nothing if it is already in the wanted state.
 */
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"

REGISTER_TYPE(UIMasterySkillsSlotsSelection);
REGISTER_TYPE(UIMasterySkillsSlotsSelection_Slot);

void UIMasterySkillsSlotsSelection_Slot::OnCreated() {
  UISkillSlot::OnCreated();
  _button->Clicked.Add(this, [this] { Clicked.Raise(*this); });
}

void UIMasterySkillsSlotsSelection::Describe(Fields& f) {
  f("window", _window, Fill::Parent);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("slots", _slots, Fill::Child);
  f("slotsPanel", _slotsPanel, Fill::Required);
}

void UIMasterySkillsSlotsSelection::OnCreated() {
  for (auto slot : _slots) slot->Clicked.Add(this, &UIMasterySkillsSlotsSelection::OpenSlotsPanel);
}

void UIMasterySkillsSlotsSelection::OpenSlotsPanel(UIMasterySkillsSlotsSelection_Slot& slot) {
  _slotsPanel->Show(slot);
}

void UIMasterySkillsSlotsSelection::Show() {
  // The flag starts as true, so a Show before the first Hide returns here without an animation.
  if (std::exchange(_isShown, true)) return;
  _canvasGroup->SetInteractable(true);
  _window->EnterAnimations(Object()).Detach();
}

void UIMasterySkillsSlotsSelection::Hide() {
  if (!std::exchange(_isShown, false)) return;
  _canvasGroup->SetInteractable(false);
  // The panel has its own visibility and has to be closed along with the slots.
  HideSelection();
  _window->ExitAnimations(Object()).Detach();
}

bool UIMasterySkillsSlotsSelection::IsInSelection() const { return _slotsPanel->IsInSelection(); }
void UIMasterySkillsSlotsSelection::HideSelection() { _slotsPanel->Hide(); }
