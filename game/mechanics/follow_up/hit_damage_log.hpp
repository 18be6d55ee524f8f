// How much the hero has just dealt to whom, for powers that deal a share of it again.
#pragma once
#include "engine/core/table.hpp"
#include "game/combat/health/health_base.hpp"

class Player;
class PlayerAttackStart;

// It hears of every hit in the game and counts those of the hero that are hits of their own. A part of the tracker that
// reads it.
class HitDamageLog : public Entity {
 public:
  using Filter = Callback<bool(const DamageTakenEventArgs&)>;
  static constexpr int NoGroup = -1;

  // The hero's attacks are counted in groups: by themselves, or as `group` numbers them.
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
