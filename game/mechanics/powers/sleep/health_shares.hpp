// The share of an enemy's maximum health that a power takes: one for each rank of enemies.
#pragma once
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"

struct HealthShares {
  float Regular, Big, Boss;

  int Of(AI& enemy) const {  // in points
    const EnemyRank rank = EnemyClass::RankOf(enemy);
    const float ofStrong = rank == EnemyRank::Boss ? Boss : Big;
    return FollowUpHits::MaxHealthShareOf(enemy.Health(), rank == EnemyRank::Regular ? Regular : ofStrong);
  }
  void Describe(Fields& f) {
    f("maxHealthShare", Regular);
    f("bigMaxHealthShare", Big);
    f("bossMaxHealthShare", Boss);
  }
};
