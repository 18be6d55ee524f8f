/*
 * Lists the living enemies of a wave, and drops destroyed ones whenever the list is read.
 */
#include "game/arena/arena_wave_enemies.hpp"

#include "game/combat/health/health.hpp"

const std::vector<Ref<Health>>& ArenaWaveEnemies::Alive() const {
  std::erase_if(_alive, [](Ref<Health> enemy) { return !enemy; });
  return _alive;
}

void ArenaWaveEnemies::Track(Ref<Health> enemy, Callback<void()> killed) {
  if (!enemy) return;
  if (enemy->Value() <= 0) {
    Guarded([&] { killed(); });
    return;
  }
  _alive.push_back(enemy);
  enemy->Death.Add(_whole, [this, enemy, killed](const DamageTakenEventArgs&) {
    // A cleared or already counted enemy is no longer in the list, so its callback stays silent.
    if (std::erase(_alive, enemy) > 0) killed();
  });
}
