/*
 * Drives one skill button of the HUD. Changes in the saved masteries decide whether it is shown
 * and prompt a new count, while events from the player's skills, filtered by the slot's key, feed
 * the cooldown, the charges and the recall hint. Pressing and releasing the button begins and ends
 * a hold, and the stage reached at release decides whether the click that follows is ignored. A
 * UIControls must sit above the button, since the selection panel is taken from it on creation.
 */
#include "game/ui/windows/hud/controls/ui_controls_skill_slot.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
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
bool IsInAnySlot(const MasteryActiveSkillData& skill) {
  for (auto& slot : MasteryPoints::OfHero().ActiveSkillSlots.Items())
    if (slot.Value() == skill.Guid()) return true;
  return false;
}
}  // namespace

void UIControlsSkillSlot::Describe(Fields& f) {
  UISkillSlot::Describe(f);
  f("cooldownOverlay", _cooldownOverlay, Fill::Required);
  f("cooldownLabel", _cooldownLabel, Fill::Required);
  f("capacityLevel", _capacityLevel, Fill::Required);
  f("recallRing", _recallRing, Fill::Required);
  f("recallRingFill", _recallRingFill, Fill::Required);
  f("recallHint", _recallHint.View, Fill::Required);
}

int UIControlsSkillSlot::Count() const {
  // A filled slot reports 0. An empty one counts the active skills that no slot holds: with 5
  // active skills, 3 of them in slots, it reports 2.
  if (SkillData()) return 0;
  return int(std::ranges::count_if(Facade::MasterySkills,
                                   [](const auto& skill) { return skill->IsActive() && !IsInAnySlot(*skill); }));
}

void UIControlsSkillSlot::OnCreated() {
  // The skill events name their slot by text, so the index is kept in that form for comparison.
  _key = std::to_string(_slotIndex);
  _slotsPanel = &FindAbove<UIControls>()->SlotsPanel();
  _cooldownOverlay->Object().SetActive(false);
  _recallRing->SetActive(false);
  _button->Clicked.Add(this, &UIControlsSkillSlot::OnClick);
  // The overlay is shown in this button's name, so it is also closed in this button's name when
  // the panel hides.
  _slotsPanel->Hiding.Add(this, [this] { Facade::GuiOverlay->TryHide(this); });

  Masteries& masteries = MasteryPoints::OfHero();
  UISkillSlot::OnCreated();
  for (auto& any : masteries.ActiveSkillSlots.Items())  // any of them changes how many skills have no slot
    any.ValueChanged.Add(this,
                         [this](auto&&...) { Scheduler::Schedule(this, &UIControlsSkillSlot::UpdateSlotVisibility); });

  // PropertyAdded covers masteries that are added later, and the loop below those that exist
  // already. FollowMastery does the same one level down, for skills.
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
  Updated.Raise();  // the number of skills without a slot may have changed
}

void UIControlsSkillSlot::SkillChanged() {
  _cooldownOverlay->Object().SetActive(false);  // it showed the last skill's cooldown
  // The full capacity stands until a cooldown event for this key brings the number that is left.
  SetCapacityText({});
  Updated.Raise();
}

// Shows how many uses of the skill are left. nullopt: its full capacity.
void UIControlsSkillSlot::SetCapacityText(std::optional<int> left) {
  // An empty slot or a skill without a capacity disables the label and empties its text. With a
  // capacity of 3, nullopt shows 3, while 0 shows 0, because only a missing value is replaced.
  const std::optional<int> capacity = SkillData() ? SkillData()->Capacity() : std::nullopt;
  _capacityLevel->Label().SetEnabled(capacity.has_value());
  _text.clear();
  if (capacity) AppendNumber(_text, left.value_or(*capacity), "0");
  _capacityLevel->SetText(_text);
}

// Handles the Cooldown event, whatever its name suggests. With an empty slot or no time left, the
// overlay is switched off, though its fill and label are still written.
void UIControlsSkillSlot::OnSuccess(std::string_view key, const PlayerSkillBase::CooldownEventArgs& cooldown) {
  if (key != _key) return;
  _cooldownOverlay->Object().SetActive(SkillData() && cooldown.RemainingDuration > 0);
  _cooldownOverlay->SetFill(Clamp01(cooldown.RemainingNormalizedTime));
  _text.clear();
  AppendNumber(_text, cooldown.RemainingDuration, "0.0");
  _cooldownLabel->SetText(_text);
  SetCapacityText(cooldown.RemainingCapacity);
}

void UIControlsSkillSlot::OnPointerDown(PointerEvent&) {
  // The last release may have set the flag without a click after it, and this press mustn't
  // inherit that.
  _swallowClick = false;
  Facade::Player->Skills().BeginHold(_key);
}

void UIControlsSkillSlot::OnPointerUp(PointerEvent&) {
  using enum SummonRecallHold::Stage;
  // This must run before the click is delivered, or the flag would swallow the next click instead.
  // A missing hold counts as None and leaves the click alone.
  _swallowClick = Facade::Player->Skills().EndHold(_key).value_or(None) != None;
}

// The player may take up a gamepad, which hides the button, while a finger still holds it.
void UIControlsSkillSlot::OnDisabled() {
  if (Facade::Player) Facade::Player->Skills().EndHold(_key);
}

void UIControlsSkillSlot::OnClick() {
  // The exchange comes first, so the flag is used up even while input is off.
  if (std::exchange(_swallowClick, false) || !Facade::Player->Input().Running()) return;
  // The list opens only for an empty slot, while no selection is going on and at least one active
  // skill has no slot. Otherwise the key is activated, even if the slot is empty.
  if (SkillData() || _slotsPanel->IsInSelection() || Count() < 1) {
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
  // Without a player or a hold, or in another stage than Ring, the ring is switched off.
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
