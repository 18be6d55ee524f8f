#include "game/mechanics/enemies/timed_enemy_states.hpp"

double TimedEnemyStates::Remaining(Ref<AI> enemy) const {
  const double* until = enemy ? _until.Find(enemy) : nullptr;
  return until ? std::max(0., *until - Now()) : 0;
}

bool TimedEnemyStates::TryStart(Ref<AI> enemy, double seconds) {
  if (!enemy || seconds <= 0 || _until.Has(enemy)) return false;
  bool begins = false;
  if (!Guarded(enemy.Get(), [&] { begins = _begin(*enemy); })) End(enemy);  // it may have begun in part
  if (begins) _until[enemy] = Now() + seconds;
  return begins;
}

bool TimedEnemyStates::Renew(Ref<AI> enemy, double seconds) {
  double* until = enemy && seconds > 0 ? _until.Find(enemy) : nullptr;
  if (until) *until = Now() + seconds;
  return until;
}

void TimedEnemyStates::Stop(Ref<AI> enemy) {
  if (_until.Remove(enemy)) End(enemy);
}

void TimedEnemyStates::Tick() {
  if (_until.IsEmpty()) return;
  const double now = Now();
  for (const auto& [enemy, until] : _until)
    if (!enemy || !enemy->Health()->IsAlive() || until <= now) Stop(enemy);
}

void TimedEnemyStates::EndAll() {
  for (const auto& [enemy, until] : _until) Stop(enemy);
}

void TimedEnemyStates::End(Ref<AI> enemy) const {
  if (enemy) Guarded(enemy.Get(), [&] { _end(*enemy); });
}
