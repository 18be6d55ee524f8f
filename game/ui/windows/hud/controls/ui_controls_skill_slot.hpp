// The button of one of the hero's active skills: its icon, cooldown and charges, and the hold that recalls summons.
#pragma once
#include "engine/ui/pointer_event.hpp"
#include "game/player/skills/player_skill_base.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/hud/controls/timed_hint.hpp"
#include "game/ui/windows/masteries/ui_skill_slot.hpp"

class UILocalizedLabel;
class UIMasterySkillsSlotsSelectionPanel;
class UiImage;

// Hidden until the hero has learned an active skill. An empty button shows how many learned skills have no slot. If
// there are any, a click lists all learned skills, even those in other slots.
class UIControlsSkillSlot : public UISkillSlot,
                            public IAlertSource,
                            public IPressedUnseen,
                            public IPointerDown,
                            public IPointerUp {
 public:
  int Count() const override;

  void OnCreated() override;
  void OnFrame() override;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void FollowMastery(Mastery& mastery);
  void FollowSkill(MasterySkill& skill);
  void UpdateSlotVisibility();
  void SkillChanged() override;

  void OnClick();
  void OnSuccess(std::string_view key, const PlayerSkillBase::CooldownEventArgs& cooldown);
  void OnSkillActivated(std::string_view key, PlayerSkillBase& skill);
  void OnSkillPressed(std::string_view key);
  void SetCapacityText(std::optional<int> left);
  void UpdateRecallRing();

  Ref<UiImage> _cooldownOverlay, _recallRingFill;
  Ref<UILocalizedLabel> _cooldownLabel, _capacityLevel;
  Ref<UIMasterySkillsSlotsSelectionPanel> _slotsPanel;
  Ref<SceneObject> _recallRing;
  TimedHint _recallHint;

  std::string _key, _text;
  bool _swallowClick = false;  // a press long enough to show the recall ring isn't a click
};
