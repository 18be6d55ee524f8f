// The achievements that fighting enemies earns, by their ids at the store.
#pragma once
#include <string_view>

// One is unlocked the first time, the other counts all times.
struct EnemyAchievement {
  std::string_view First, Counted;
  void Earn() const;  // nothing without a provider

  static const EnemyAchievement GuardKick, MonsterHitsMonster, MonsterKillsMonster;
};
inline constexpr EnemyAchievement EnemyAchievement::GuardKick{"guard-kick", "guard-kicks"},
    EnemyAchievement::MonsterHitsMonster{"monster-hits-monster", "monster-hits"},
    EnemyAchievement::MonsterKillsMonster{"monster-kills-monster", "monster-kills"};
