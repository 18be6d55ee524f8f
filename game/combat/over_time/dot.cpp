/*
 * Runs one timed effect on top of a TickTimer. TryStart lets the listeners of Validate decide,
 * then begins a new timer or rewinds the running one, and finally raises the impose tick. The
 * timer's own ticks and its stop are passed on as DamageTick and Ends.
 */
#include "game/combat/over_time/dot.hpp"

#include "game/combat/damage/damage_origin.hpp"

void ADot::SetDamager(IDamager* damager) {
  _damager = damager;
  _cause = DamageOrigin::CauseOf(damager);
}

bool ADot::TryStart(float imposeDamage, float damagePerSecond, float duration) {
  if (!Immunities.IsEmpty()) return false;

  using enum DotMultipleActivationType;
  ValidationArgs start{
      .CallerDuration = duration,
      .OriginImposeDamage = imposeDamage,
      .OriginDps = damagePerSecond,
      .TargetDuration = IsActive() && _activationType == AddDuration ? Duration() + duration : duration,
      .CanStart = !IsActive() || _activationType != Ignore};
  // Listeners can change CanStart in both directions, so it is read only after all of them have
  // run.
  Validate.Raise(start);
  if (!start.CanStart) return false;

  ImposeDamage = imposeDamage;
  const bool lasts = duration > 0;  // otherwise a running effect keeps its damage per second and its time
  if (lasts) DamagePerSecond = std::max(DamagePerSecond, damagePerSecond);
  if (!IsActive()) {
    Begin(duration);
  } else if (lasts) {  // the rhythm of the ticks goes on unbroken
    _timer->Duration = start.TargetDuration;
    // With AddDuration, 5 seconds prolonged by 3 give a timer of 8 seconds that counts from 0
    // again.
    _timer->ElapsedDuration = 0;
    Updated.Raise({start.TargetDuration});
  }
  DamageTick.Raise({this, ImposeDamage, TickDamageType::Impose});
  return true;
}

void ADot::Begin(float duration) {
  _timer = Make<TickTimer>(duration, TickRate, TimeScaler);
  _timer->Tick.Add(this, [this](TickTimer::TickArgs tick) {
    // At 4 damage per second and a period of 0.5 seconds, each tick reports 2.
    DamageTick.Raise({this, DamagePerSecond * tick.ScaledTickRate, TickDamageType::Dot});
  });
  _timer->Stopped.Add(this, [this] { Ends.Raise({this}); });
  _timer->Start();
  Starts.Raise({duration});
}

void ADot::Stop() {
  // The copy holds the timer while its handlers run, even if one of them starts the effect again
  // and so replaces _timer.
  if (auto timer = _timer) timer->Stop();
}

Task<> ADot::WaitForDeactivation() {
  co_await Wait::Until({}, [this] { return !Alive() || !IsActive(); });
}
