// The hero's three slots for active skills, which follow his save.
#pragma once
#include "engine/core/table.hpp"
#include "game/player/skills/player_skill_base.hpp"
#include "game/player/skills/summon_recall_hold.hpp"

// The keys of the slots are "1", "2" and "3". Calls for an empty slot do nothing, except that a press raises Pressed.
class PlayerSkills : public Component {
 public:
  Event<std::string_view, const PlayerSkillBase::CooldownEventArgs&> Cooldown;
  Event<std::string_view, PlayerSkillBase&> Activated;  // a use took effect
  Event<std::string_view> Pressed;

  Ref<PlayerSkillBase> SkillIn(std::string_view key) const;
  void ActivateSkill(std::string_view key);

  // A skill starts when it is pressed. While its summons live it starts after a tap, and a long press recalls them.
  void PressSkill(std::string_view key);
  void ReleaseSkill(std::string_view key);

  // What PressSkill and ReleaseSkill do besides starting the skill, for the buttons on the screen. Holds are measured
  // in real time.
  bool BeginHold(std::string_view key);
  std::optional<SummonRecallHold::Stage> EndHold(std::string_view key);  // nullopt if no hold was running
  std::optional<float> TryGetHold(std::string_view key) const;           // seconds so far
  bool CanRecallSummons(std::string_view key) const;
  bool RecallSummons(std::string_view key);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void SlotChanged(const IObservableProperty<std::string>& slot);
  void Advance(std::string_view key, SummonRecallHold& hold);

  Table<std::string, Ref<PlayerSkillBase>> _skillSlots;
  Table<std::string, SummonRecallHold> _holds;
};
