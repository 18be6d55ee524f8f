#include "game/mechanics/follow_up/hit_damage_log.hpp"

#include "game/combat/health/health.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

HitDamageLog::HitDamageLog(const Entity* whole, const Player& player, Filter counts, Callback<int()> group)
    : Entity(whole), _hero(&player.Object()), _counts(std::move(counts)), _group(std::move(group)) {
  Health::S_DamageTaken.Add(this, &HitDamageLog::OnDamageTaken);
  if (!_group) player.Attacker().AttackPlayed.Add(this, [this](PlayerAttackStart&) { ++_attack; });
}

float HitDamageLog::ThisFrame(Ref<HealthBase> target) const {
  const Entry* entry = target ? _entries.Find(target) : nullptr;
  return entry && entry->Frame == Time::Frame() ? entry->FrameDamage : 0;
}

float HitDamageLog::InGroup(Ref<HealthBase> target, int group) const {
  const Entry* entry = target && group != NoGroup ? _entries.Find(target) : nullptr;
  return entry && entry->Group == group ? entry->GroupDamage : 0;
}

void HitDamageLog::OnDamageTaken(const DamageTakenEventArgs& hit) {
  if (!_hero || hit.Owner != _hero || hit.Damage <= 0 || !hit.Sender) return;
  if (!FollowUpHits::CountsAsHit(hit.CustomData()) || (_counts && !_counts(hit))) return;
  const int group = CurrentGroup();
  if (group == NoGroup) return;
  if (group != _targetsGroup) BeginGroup(group);

  Entry& entry = _entries[hit.Sender];
  if (entry.Frame != Time::Frame()) {
    entry.Frame = Time::Frame();
    entry.FrameDamage = 0;
  }
  if (entry.Group != group) {
    entry.Group = group;
    entry.GroupDamage = 0;
    ++_targetsThisAttack;
  }
  entry.FrameDamage += hit.Damage;
  entry.GroupDamage += hit.Damage;
}

void HitDamageLog::BeginGroup(int group) {
  _targetsGroup = group;
  _targetsThisAttack = 0;
  _entries.RemoveIf([&](Ref<HealthBase> target, const Entry& entry) { return !target || entry.Group < group - 1; });
}
