#include "game/ui/windows/hud/controls/ui_controls_skill_slot.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/player_skills.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/gui_overlay.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/hud/controls/ui_controls.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"

REGISTER_TYPE(UIControlsSkillSlot);

namespace {
Masteries& HeroMasteries() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries; }

bool IsInAnySlot(const MasteryActiveSkillData& skill) {
  for (auto& slot : HeroMasteries().ActiveSkillSlots.Items())
    if (slot.Value() == skill.Guid()) return true;
  return false;
}
}  // namespace

void UIControlsSkillSlot::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("slotIndex", _slotIndex);
  f("icon", _icon, Fill::Required);
  f("cooldownOverlay", _cooldownOverlay, Fill::Required);
  f("cooldownLabel", _cooldownLabel, Fill::Required);
  f("capacityLevel", _capacityLevel, Fill::Required);
  f("recallRing", _recallRing, Fill::Required);
  f("recallRingFill", _recallRingFill, Fill::Required);
  f("recallHint", _recallHint.View, Fill::Required);
}

Ref<MasterySkillData> UIControlsSkillSlot::SkillData() const { return _skill; }
ObservableProperty<std::string>& UIControlsSkillSlot::Slot() const { return HeroMasteries().ActiveSkillSlots[_key]; }

int UIControlsSkillSlot::Count() const {
  if (_skill) return 0;
  return int(std::ranges::count_if(Facade::MasterySkills,
                                   [](const auto& skill) { return skill->IsActive() && !IsInAnySlot(*skill); }));
}

void UIControlsSkillSlot::OnCreated() {
  _key = std::to_string(_slotIndex);
  _slotsPanel = &FindAbove<UIControls>()->SlotsPanel();
  _cooldownOverlay->Object().SetActive(false);
  _recallRing->SetActive(false);
  _button->Clicked.Add(this, &UIControlsSkillSlot::OnClick);
  _slotsPanel->Hiding.Add(this, [this] { Facade::GuiOverlay->TryHide(this); });

  Masteries& masteries = HeroMasteries();
  Slot().ValueChanged.Add(this, [this](auto&&...) { return Refresh(); });
  Refresh().Detach();
  for (auto& any : masteries.ActiveSkillSlots.Items())  // they change what is left to choose from
    any.ValueChanged.Add(this, [this](auto&&...) { Scheduler::Schedule(this, &UIControlsSkillSlot::Refresh); });

  masteries.PropertyAdded.Add(this, [this](PropertiesContainer&, TreeElement& added) {
    if (auto* mastery = As<Mastery>(&added)) FollowMastery(*mastery);
  });
  for (auto& mastery : masteries.Items()) FollowMastery(mastery);
  UpdateSlotVisibility();

  PlayerSkills& skills = Facade::Player->Skills();
  skills.Cooldown.Add(this, &UIControlsSkillSlot::OnSuccess);
  skills.Activated.Add(this, &UIControlsSkillSlot::OnSkillActivated);
  skills.Pressed.Add(this, &UIControlsSkillSlot::OnSkillPressed);
}

void UIControlsSkillSlot::FollowMastery(Mastery& mastery) {
  mastery.PropertyAdded.Add(this, [this](PropertiesContainer&, TreeElement& added) {
    if (auto* skill = As<MasterySkill>(&added)) FollowSkill(*skill);
  });
  for (auto& skill : mastery.Items()) FollowSkill(skill);
}

void UIControlsSkillSlot::FollowSkill(MasterySkill& skill) {
  skill.Level.ValueChanged.Add(
      this, [this](auto&&...) { Scheduler::Schedule(this, &UIControlsSkillSlot::UpdateSlotVisibility); });
}

void UIControlsSkillSlot::UpdateSlotVisibility() {
  Object().SetActive(std::ranges::any_of(Facade::MasterySkills, [](const auto& skill) { return skill->IsActive(); }));
  Updated.Raise();  // a skill more or less waits for a slot
}

Task<> UIControlsSkillSlot::Refresh() {
  const Ref<MasteryActiveSkillData> skill = Facade::MasterySkills.Find(Slot().Value());
  // The cooldown of a skill that has left would stay on the button.
  if (std::exchange(_skill, skill) != skill) _cooldownOverlay->Object().SetActive(false);
  _icon->SetEnabled(false);
  SetCapacityText({});
  Updated.Raise();
  if (!skill) co_return;

  const Ptr<Sprite> icon = co_await skill->Icon.LoadSafe(&Object());
  if (!Alive() || _skill != skill) co_return;
  _icon->Show(icon);
  _icon->SetEnabled(bool(icon));
}

// Without a count it is all that the skill has.
void UIControlsSkillSlot::SetCapacityText(std::optional<int> left) {
  const std::optional<int> capacity = _skill ? _skill->Capacity() : std::nullopt;
  _capacityLevel->Label().SetEnabled(capacity.has_value());
  _text.clear();
  if (capacity) AppendNumber(_text, left.value_or(*capacity), "0");
  _capacityLevel->SetText(_text);
}

void UIControlsSkillSlot::OnSuccess(std::string_view key, const PlayerSkillBase::CooldownEventArgs& cooldown) {
  if (key != _key) return;
  _cooldownOverlay->Object().SetActive(_skill && cooldown.RemainingDuration > 0);
  _cooldownOverlay->SetFill(Clamp01(cooldown.RemainingNormalizedTime));
  _text.clear();
  AppendNumber(_text, cooldown.RemainingDuration, "0.0");
  _cooldownLabel->SetText(_text);
  SetCapacityText(cooldown.RemainingCapacity);
}

void UIControlsSkillSlot::OnPointerDown(PointerEvent&) {
  _swallowClick = false;
  Facade::Player->Skills().BeginHold(_key);
}

void UIControlsSkillSlot::OnPointerUp(PointerEvent&) {
  using enum SummonRecallHold::Stage;
  _swallowClick = Facade::Player->Skills().EndHold(_key).value_or(None) != None;
}

void UIControlsSkillSlot::OnClick() {
  if (std::exchange(_swallowClick, false) || !Facade::Player->Input().Running()) return;
  if (_skill || _slotsPanel->IsInSelection() || Count() < 1) {
    Facade::Player->Skills().ActivateSkill(_key);
    return;
  }
  _slotsPanel->Show(*this);
  Facade::GuiOverlay->Show(this, {_slotsPanel.Get(), &UIMasterySkillsSlotsSelectionPanel::Hide});
}

void UIControlsSkillSlot::OnFrame() {
  UpdateRecallRing();
  _recallHint.HideIfDue();
}

void UIControlsSkillSlot::UpdateRecallRing() {
  const std::optional<float> held = Facade::Player ? Facade::Player->Skills().TryGetHold(_key) : std::nullopt;
  const bool isDue = held && SummonRecallHold::StageAt(*held) == SummonRecallHold::Stage::Ring;
  _recallRing->SetActive(isDue);
  if (isDue) _recallRingFill->SetFill(SummonRecallHold::Fill(*held));
}

void UIControlsSkillSlot::OnSkillActivated(std::string_view key, PlayerSkillBase& skill) {
  auto* summon = As<Skill_SummonBase>(&skill);
  if (!Running() || key != _key || !summon) return;
  if (auto hint = summon->TakeRecallHint()) _recallHint.Show(std::move(*hint), SummonRecallHold::HintSeconds);
}

void UIControlsSkillSlot::OnSkillPressed(std::string_view key) {
  if (key == _key) _recallHint.Hide();
}
