// How much damage the hero has just done to each target, for powers that deal a share of it again.
#pragma once
#include "engine/core/table.hpp"
#include "game/combat/health/health_base.hpp"

class Player;
class PlayerAttackStart;

// It listens to every hit in the game, but counts only the hero's, without ticks, thorns and follow-up hits
// (FollowUpHits::CountsAsHit). It is a member of the power's tracker, which reads it.
class HitDamageLog : public Entity {
 public:
  using Filter = Callback<bool(const DamageTakenEventArgs&)>;
  static constexpr int NoGroup = -1;

  // Damage is added up for each group of attacks. By default, each attack is a group of its own. Otherwise, `group`
  // returns the number of the current group.
  HitDamageLog(const Entity* whole, const Player& player, Filter counts = {}, Callback<int()> group = {});

  int CurrentGroup() const { return _group ? _group() : _attack; }
  float ThisFrame(Ref<HealthBase> target) const;
  float InGroup(Ref<HealthBase> target, int group) const;
  float ThisAttack(Ref<HealthBase> target) const { return InGroup(target, CurrentGroup()); }
  int TargetsThisAttack() const { return _targetsGroup == CurrentGroup() ? _targetsThisAttack : 0; }

 private:
  struct Entry {
    std::optional<uint64_t> Frame;
    float FrameDamage = 0;
    int Group = NoGroup;
    float GroupDamage = 0;
  };
  void OnDamageTaken(const DamageTakenEventArgs& hit);
  void BeginGroup(int group);

  Ref<const SceneObject> _hero;
  Filter _counts;
  Callback<int()> _group;
  Table<Ref<HealthBase>, Entry> _entries;
  int _attack = 0, _targetsGroup = NoGroup, _targetsThisAttack = 0;
};
