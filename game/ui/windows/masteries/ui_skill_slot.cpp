/*
 * Mirrors the saved GUID of one slot as a skill and its icon. OnCreated calls ShowSkill once by
 * hand, and each later change of the value calls it again.
 */
#include "game/ui/windows/masteries/ui_skill_slot.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/services/facade.hpp"

void UISkillSlot::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("slotIndex", _slotIndex);
  f("icon", _icon, Fill::Required);
}

ObservableProperty<std::string>& UISkillSlot::Slot() const {
  return MasteryPoints::OfHero().ActiveSkillSlots[_slotIndex];
}

void UISkillSlot::OnCreated() {
  Slot().ValueChanged.Add(this, [this](const auto&) { return ShowSkill(); });
  ShowSkill().Detach();
}

Task<> UISkillSlot::ShowSkill() {
  const Ref<MasteryActiveSkillData> skill = Facade::MasterySkills.Find(Slot().Value());
  _skillData = skill;
  _icon->SetEnabled(false);
  // Called after the skill is set but before its icon loads, so overrides see the new SkillData,
  // or null for an empty slot.
  SkillChanged();
  if (!skill) co_return;
  const Ptr<Sprite> icon = co_await skill->Icon.LoadSafe(&Object());
  // If the slot changed during the load, a newer call is in charge, and this late icon must not
  // replace its result.
  if (!Alive() || _skillData != skill) co_return;
  _icon->Show(icon);
  _icon->SetEnabled(bool(icon));
}
