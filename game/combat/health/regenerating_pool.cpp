/*
 * Collects fractions of a point frame by frame and hands only whole points to Heal. A hit reported
 * by DamageTaken pauses this until the delay has passed.
 */
#include "game/combat/health/regenerating_pool.hpp"

void RegeneratingPool::Describe(Fields& f) {
  HealthBase::Describe(f);
  f("regenPerSecond", _regenPerSecond);
  f("regenerateDelay", _regenerateDelay);
}

void RegeneratingPool::OnCreated() {
  HealthBase::OnCreated();
  DamageTaken.Add(this, [this](const DamageTakenEventArgs&) { DelayRegeneration(); });
}

void RegeneratingPool::DelayRegeneration() { _lastDamageAt = Time::Now(); }

void RegeneratingPool::OnFrame() {
  if (Time::Now() < _lastDamageAt + _regenerateDelay) return;
  _regenerate += CurrentRegenRate() * Time::Delta();
  if (_regenerate < 1) return;
  const int whole = FloorToInt(_regenerate);
  // From 2.3 collected points, 2 are healed and 0.3 stays for later frames.
  _regenerate -= whole;
  Heal(whole);
}
