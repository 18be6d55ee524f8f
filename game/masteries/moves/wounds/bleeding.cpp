/*
 * Keeps the state of one enemy's wound on a health bar that is read backwards: a full bar means no
 * wound, and damage to it fills the wound. Add records cuts, while Drain, TakeTick and Drip are
 * meant to be called regularly with the time that has passed. The blood is handed over to
 * StopDrips or BleedOut, whichever comes first.
 */
#include "game/masteries/moves/wounds/bleeding.hpp"

#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/rogue/bleed_node.hpp"

void BleedLook::Describe(Fields& f) {
  f("drips", Drips);
  f("minDripRate", MinDripRate);
  f("maxDripRate", MaxDripRate);
  f("dripHeight", DripHeight);
  f("dripsFadeOut", DripsFadeOut);
  f("deathBleedTime", DeathBleedTime);
}

Bleeding::Bleeding(AI& enemy, const BleedLook& look)
    : _enemy(&enemy), _bar(&enemy.Object().FindOrAdd<BleedHealth>()), _look(look) {
  // The bar must not regenerate by itself, since Drain does that after a delay. Restore() follows
  // the new maximum so that the wound starts empty. `look` is kept by reference and must outlive
  // the wound.
  _bar->SetRegenPerSecond(0);
  _bar->SetMaxValue(RogueMastery_Bleed::BarSize);
  _bar->Restore();
  if (look.Drips) _stream = &BleedStream::Spawn(*look.Drips, enemy, look.DripHeight);
}

// A bar at 75 of 100 gives a fill of 0.25.
float Bleeding::Fill() const { return HasGone() || _bar->MaxValue() < 1 ? 0 : 1 - _bar->NormalizedValue(); }

bool Bleeding::IsRepeated(Ref<MeleeWeapon> weapon) {
  const bool isRepeated = _lastFrame == Time::Frame() && _lastWeapon == weapon;
  _lastFrame = Time::Frame();
  _lastWeapon = weapon;
  return isRepeated;
}

// A cut restarts the decay delay. Points beyond a full wound are lost, and the opening waits in
// _opens until TakeOpening() is called.
void Bleeding::Add(int points) {
  _lastHitTime = Time::Now();
  _drained = 0;
  _bar->TakeDamage(points);
  if (_bar->IsAlive()) return;
  _bar->Restore();
  _opens = true;
}

void Bleeding::Drain(const RogueMastery_Bleed& node, float seconds) {
  if (_bar->Value() >= _bar->MaxValue() || Time::Now() < _lastHitTime + node.DecayDelay) return;
  // The bar heals in whole points and the rest is carried over: 2.5 a second for 0.5 seconds gives
  // 1.25, so 1 is healed and 0.25 stays.
  _drained += node.DecayPerSecond * seconds;
  if (_drained < 1) return;
  const int points = int(_drained);
  _bar->Heal(points);
  _drained -= float(points);
}

int Bleeding::TakeTick(const RogueMastery_Bleed& node, int level, float seconds) {
  if (level < 1 || Fill() <= 0) {
    _tickTimer = _tickCarry = 0;
    return 0;
  }
  constexpr float ShortestInterval = 0.05f, RoundingSlack = 0.0001f;
  _tickTimer += seconds;
  const float interval = std::max(node.TickInterval, ShortestInterval);
  // Takes whole intervals only: with an interval of 0.5, a timer at 1.2 yields 1.0 and keeps 0.2.
  // The lower limit on the interval prevents a division by zero.
  const float elapsed = std::floor(_tickTimer / interval) * interval;
  if (elapsed <= 0) return 0;
  _tickTimer -= elapsed;

  const float rate =
      RogueMastery_Bleed::TickDamagePerSecond(_enemy->Health()->MaxValue(), Fill(), node.TickShareAt(level),
                                              node.MinTickPerSecond, _enemy->IsBoss(), node.BossWoundScale);
  _tickCarry += std::max(elapsed * rate, 0.f);
  // The slack lets a carry of 2.99995 count as 3. The carry would then be slightly negative, hence
  // the limit at zero.
  const int damage = int(std::floor(_tickCarry + RoundingSlack));
  _tickCarry = std::max(_tickCarry - float(damage), 0.f);
  return damage;
}

void Bleeding::MoveWound(const Tags& hit, Vec3 hero) {
  if (!_stream || !_enemy) return;
  if (const auto* struck = hit.Get<MeleeHitPoint>()) {
    _stream->Cut(*_enemy, struck->Collider, struck->HitPoint.Point, struck->HitPoint.Normal);
    return;
  }
  // Without a hit point the wound stays where it is and merely turns towards the hero.
  const Vec3 wound = _stream->Tf().Position(), toHero = Normalized(Flat(hero - wound));
  _stream->Cut(_stream->Anchor(), wound, toHero == Vec3::Zero ? Vec3::Up : toHero);
}

void Bleeding::Drip() {
  if (!_stream) return;
  const float fill = Fill();
  _stream->Bleed(fill <= 0 ? 0 : Lerp(_look.MinDripRate, _look.MaxDripRate, fill));
}

void Bleeding::StopDrips() {
  // Taking the pointer out first means that a later StopDrips or BleedOut finds nothing and can't
  // end the stream twice.
  if (const auto stream = std::exchange(_stream, nullptr)) stream->Stop(_look.DripsFadeOut);
}

void Bleeding::BleedOut() {
  if (const auto stream = std::exchange(_stream, nullptr))
    stream->BleedOut(_look.MaxDripRate, _look.DeathBleedTime, _look.DripsFadeOut);
}
