/*
 * Keeps a skill component on the hero for each filled slot and routes presses to it by the slot's
 * key. SlotChanged swaps the component when the saved slot changes and passes its events on under
 * that key. A press activates the skill at once, unless its summons live: then a hold begins,
 * which OnFrame advances until it recalls them or the release ends it.
 */
#include "game/player/skills/player_skills.hpp"

#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerSkills);

using Stage = SummonRecallHold::Stage;

void PlayerSkills::OnFirstFrame() {
  MasteryPoints::EmptyUnlearnedSlots();  // quitting with a mastery tree open saves slots, but not tentative points
  for (auto& slot : Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries.ActiveSkillSlots.Items()) {
    slot.ValueChanged.Add(this, [this](const auto& change) { SlotChanged(*change.Property); });
    // Creates the skill for the value that the slot already has; the listener serves later
    // changes.
    SlotChanged(slot);
  }
}

void PlayerSkills::SlotChanged(const IObservableProperty<std::string>& slot) {
  const std::string key(slot.Key());
  if (const auto old = SkillIn(key)) {
    old->Destroy();
    _skillSlots.Remove(key);
    Cooldown.Raise(key, {});  // the next skill doesn't inherit its cooldowns
  }

  const Ptr<MasteryActiveSkillData> node = Facade::MasterySkills.Find(slot.Value());
  // The key then stays out of _skillSlots, and SkillIn returns null for it.
  if (!node) return;
  PlayerSkillBase& skill = node->AddSkillComponentTo(Object());
  _skillSlots[key] = &skill;
  skill.OnCooldown.Add(this, [this, key, &skill](const PlayerSkillBase::CooldownEventArgs& tick) {
    // Drops late ticks of a replaced skill. After slot "1" has gone from A to B, SkillIn("1") is
    // B, so a tick of A doesn't show up as B's cooldown. The captured skill is only compared by
    // address.
    if (SkillIn(key).Get() == &skill) Cooldown.Raise(key, tick);
  });
  skill.Succeeded.Add(this, [this, key](PlayerSkillBase& used) { Activated.RaiseLogged(key, used); });
}

Ref<PlayerSkillBase> PlayerSkills::SkillIn(std::string_view key) const {
  const auto* skill = _skillSlots.Find(key);
  return skill ? *skill : nullptr;
}

void PlayerSkills::ActivateSkill(std::string_view key) {
  if (const auto skill = SkillIn(key)) skill->Activate(Object());
}

void PlayerSkills::PressSkill(std::string_view key) {
  if (!BeginHold(key)) ActivateSkill(key);
}

void PlayerSkills::ReleaseSkill(std::string_view key) {
  // Without a hold EndHold returns nullopt, which isn't equal to None, so a skill that started on
  // the press doesn't start again on release. After a hold, only a tap shorter than RingDelay
  // starts it: 0.1 s does, 0.5 s does nothing.
  if (EndHold(key) == Stage::None) ActivateSkill(key);
}

bool PlayerSkills::BeginHold(std::string_view key) {
  Pressed.RaiseLogged(key);
  if (!CanRecallSummons(key)) return false;
  _holds[key].Begin(Time::Now(Clock::Real));
  return true;
}

std::optional<Stage> PlayerSkills::EndHold(std::string_view key) {
  SummonRecallHold* hold = _holds.Find(key);
  if (!hold || !hold->IsRunning()) return std::nullopt;
  // The hold may have become long enough since the last frame. With a last tick at 0.98 s and a
  // release at 1.02 s, End alone would report Recall, but nobody would have recalled the summons.
  Advance(key, *hold);
  return hold->End(Time::Now(Clock::Real));
}

std::optional<float> PlayerSkills::TryGetHold(std::string_view key) const {
  const SummonRecallHold* hold = _holds.Find(key);
  return hold && hold->IsRunning() ? std::optional(hold->HeldAt(Time::Now(Clock::Real))) : std::nullopt;
}

void PlayerSkills::OnFrame() {
  for (auto& [key, hold] : _holds) Advance(key, hold);
}

void PlayerSkills::Advance(std::string_view key, SummonRecallHold& hold) {
  // Tick reports Recall once per hold, so the summons aren't recalled again in every further
  // frame.
  if (hold.Tick(Time::Now(Clock::Real)) == Stage::Recall) RecallSummons(key);
}

bool PlayerSkills::CanRecallSummons(std::string_view key) const {
  const auto summoner = SkillIn(key).As<Skill_SummonBase>();
  return summoner && summoner->LivingCount() > 0;
}

bool PlayerSkills::RecallSummons(std::string_view key) {
  const auto summoner = SkillIn(key).As<Skill_SummonBase>();
  if (summoner) summoner->RecallAll();
  // Tells whether the slot holds a summoning skill, not whether any summon died.
  return bool(summoner);
}
