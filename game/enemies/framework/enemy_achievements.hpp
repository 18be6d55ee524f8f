// Achievements for a guard that a kick breaks and for monsters that hit each other, by their ids in the store.
#pragma once
#include <string_view>

// `First` is unlocked the first time, `Counted` counts every time.
struct EnemyAchievement {
  std::string_view First, Counted;
  void Earn() const;  // does nothing without a provider

  static const EnemyAchievement GuardKick, MonsterHitsMonster, MonsterKillsMonster;
};
inline constexpr EnemyAchievement EnemyAchievement::GuardKick{"guard-kick", "guard-kicks"},
    EnemyAchievement::MonsterHitsMonster{"monster-hits-monster", "monster-hits"},
    EnemyAchievement::MonsterKillsMonster{"monster-kills-monster", "monster-kills"};
