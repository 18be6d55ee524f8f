#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"

REGISTER_TYPE(UIMasterySkillsSlotsSelection);
REGISTER_TYPE(UIMasterySkillsSlotsSelection_Slot);

void UIMasterySkillsSlotsSelection_Slot::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("slotIndex", _slotIndex);
  f("icon", _icon, Fill::Required);
}

Ref<MasterySkillData> UIMasterySkillsSlotsSelection_Slot::SkillData() const { return _skillData; }

ObservableProperty<std::string>& UIMasterySkillsSlotsSelection_Slot::Slot() const {
  return MasteryPoints::OfHero().ActiveSkillSlots[_slotIndex];
}

void UIMasterySkillsSlotsSelection_Slot::OnCreated() {
  Slot().ValueChanged.Add(this, [this](const auto&) { return UpdateIcon(); });
  _button->Clicked.Add(this, [this] { Clicked.Raise(*this); });
  UpdateIcon().Detach();
}

Task<> UIMasterySkillsSlotsSelection_Slot::UpdateIcon() {
  const Ref<MasteryActiveSkillData> skill = Facade::MasterySkills.Find(Slot().Value());
  _skillData = skill;
  _icon->SetEnabled(false);
  if (!skill) co_return;
  const Ptr<Sprite> icon = co_await skill->Icon.LoadSafe(&Object());
  if (!Alive() || _skillData != skill) co_return;
  _icon->Show(icon);
  _icon->SetEnabled(bool(icon));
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
  if (std::exchange(_isShown, true)) return;
  _canvasGroup->SetInteractable(true);
  _window->EnterAnimations(Object()).Detach();
}

void UIMasterySkillsSlotsSelection::Hide() {
  if (!std::exchange(_isShown, false)) return;
  _canvasGroup->SetInteractable(false);
  _window->ExitAnimations(Object()).Detach();
}

bool UIMasterySkillsSlotsSelection::IsInSelection() const { return _slotsPanel->IsInSelection(); }
void UIMasterySkillsSlotsSelection::HideSelection() { _slotsPanel->Hide(); }
