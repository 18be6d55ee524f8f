#include "game/mechanics/indicators/mechanic_cooldowns.hpp"

#include "engine/core/wait.hpp"
#include "engine/math/scalar.hpp"

// A cooldown whose source was destroyed is over.
float MechanicCooldowns::Cooldown::Progress() const {
  if (HasSource) return Source ? Source->Progress() : 1;
  return End > Start ? Clamp01(float((Time::Now() - Start) / (End - Start))) : 0;
}

bool MechanicCooldowns::Cooldown::IsReady() const {
  if (HasSource) return !Source || Source->IsReady();
  return Time::Now() >= End;
}

void MechanicCooldowns::Start(Mechanic mechanic, double seconds) {
  if (seconds > 0)
    Set(mechanic, {.Start = Time::Now(), .End = Time::Now() + seconds});
  else
    Remove(mechanic);
}

void MechanicCooldowns::Start(Mechanic mechanic, const IMechanicCooldownSource& source) {
  if (source.IsReady())
    Remove(mechanic);
  else
    Set(mechanic, {.Start = Time::Now(), .End = Infinity, .Source = &source, .HasSource = true});
}

void MechanicCooldowns::Prolong(Mechanic mechanic, double remaining) {
  const Cooldown* running = _cooldowns.Find(mechanic);
  if (running && !running->HasSource)
    Set(mechanic, {.Start = running->Start, .End = Time::Now() + remaining});
  else
    Start(mechanic, remaining);
}

bool MechanicCooldowns::Remove(Mechanic mechanic) {
  if (!_cooldowns.Remove(mechanic)) return false;
  Changed.RaiseGuarded(mechanic);
  return true;
}

float MechanicCooldowns::Progress(Mechanic mechanic) const {
  const Cooldown* running = _cooldowns.Find(mechanic);
  return running ? running->Progress() : 1;
}

void MechanicCooldowns::Set(Mechanic mechanic, const Cooldown& cooldown) {
  if (!mechanic) return;
  _cooldowns[mechanic] = cooldown;
  Changed.RaiseGuarded(mechanic);
  if (!_isTicking) Tick().Detach();
}

Task<> MechanicCooldowns::Tick() {
  _isTicking = true;
  const Finally stopped{[this] { _isTicking = false; }};
  while (!_cooldowns.IsEmpty()) {
    co_await Wait::NextFrame(this);
    for (const auto& [mechanic, cooldown] : _cooldowns)
      if (cooldown.IsReady()) Remove(mechanic);
  }
}
