#include "game/mechanics/enemies/timed_enemy_states.hpp"

TimedEnemyStates::TimedEnemyStates(Component* power, Callback<bool(AI&)> begin, Callback<void(AI&)> end)
    : Entity(power), _begin(std::move(begin)), _end(std::move(end)) {
  power->Undo([this] { StopAll(); });
}

double TimedEnemyStates::Remaining(Ref<AI> enemy) const {
  const double* until = enemy ? _until.Find(enemy) : nullptr;
  return until ? std::max(0., *until - Now()) : 0;
}

bool TimedEnemyStates::TryStart(Ref<AI> enemy, double seconds) {
  if (!enemy || seconds <= 0 || _until.Has(enemy)) return false;
  bool begins = false;
  if (!Guarded(enemy.Get(), [&] { begins = _begin(*enemy); })) End(enemy);  // `_begin` may have done a part of its work
  if (!begins) return false;
  _until[enemy] = Now() + seconds;
  if (!_isWatching) Watch().Detach();
  return true;
}

bool TimedEnemyStates::Renew(Ref<AI> enemy, double seconds) {
  double* until = enemy && seconds > 0 ? _until.Find(enemy) : nullptr;
  if (until) *until = Now() + seconds;
  return until;
}

void TimedEnemyStates::Stop(Ref<AI> enemy) {
  if (_until.Remove(enemy)) End(enemy);
}

void TimedEnemyStates::StopAll() {
  for (const auto& [enemy, until] : _until) Stop(enemy);
}

Task<> TimedEnemyStates::Watch() {
  _isWatching = true;
  while (!_until.IsEmpty()) {
    co_await Wait::NextFrame(this);
    StopEnded();
  }
  _isWatching = false;
}

void TimedEnemyStates::StopEnded() {
  const double now = Now();
  for (const auto& [enemy, until] : _until)
    if (!enemy || !enemy->Health()->IsAlive() || until <= now) Stop(enemy);
}

void TimedEnemyStates::End(Ref<AI> enemy) const {
  if (enemy) Guarded(enemy.Get(), [&] { _end(*enemy); });
}
