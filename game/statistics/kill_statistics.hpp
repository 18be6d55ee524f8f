// Reports each enemy that dies, at the end of the frame: only then is it known whether the killing arrow hit its head.
#pragma once
#include <string_view>
#include <vector>

#include "game/combat/health/health_base.hpp"

class AI;
class CharacterBase;
class GameStatsReporter;

class KillStatistics : public Entity {
 public:
  explicit KillStatistics(GameStatsReporter& reporter);

 private:
  struct EnemyDeath {
    Ref<AI> Enemy;
    std::string Family;
    std::string_view Method;
    bool ByProjectile, InDungeon;
  };

  void OnAnyDeath(const DamageTakenEventArgs& args);
  void OnPlayerHeadShot(CharacterBase& target);
  Task<> FlushEnemyDeathsAtEndOfFrame();
  void Send(const EnemyDeath& death);

  GameStatsReporter& _reporter;
  std::vector<EnemyDeath> _enemyDeaths;
  std::vector<Ref<CharacterBase>> _headShots;
  bool _enemyDeathsFlushScheduled = false;
};
