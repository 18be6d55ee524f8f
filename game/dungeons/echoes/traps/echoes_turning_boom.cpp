/*
 * Turns an arm about its own y every frame and knocks down whoever its load sweeps into. One
 * number from 0 to 1, the speed, eases towards a target and sets the turning, the loudness of the
 * hum and whether the load hits. Braking only changes that target and waits, so the frame update
 * alone moves the arm.
 */
#include "game/dungeons/echoes/traps/echoes_turning_boom.hpp"

#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"

REGISTER_TYPE(EchoesTurningBoom);

void EchoesTurningBoom::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Kind = TrapKind::TurningBoom, .KeepChain = place.KeepChain, .Repeatable = true, .HitsEnemies = true});
}

void EchoesTurningBoom::OnCreated() {
  _struck = EchoesCrush::LastHits(_rehitSeconds);
  // Each turn is applied to this rotation as placed, not to the last frame's, so rounding errors
  // don't add up.
  if (_arm) _rest = _arm->LocalRotation();
  if (!_brake) return;
  _brake->Pulled.Add(this, [this](EchoesRopePost&) { Brake().Detach(); });
  _brake->SetArmed(true);
}

void EchoesTurningBoom::OnFrame() {
  if (!_arm || !_load) return;
  const float seconds = float(Time::Delta());
  // A full change between 0 and 1 takes `_easeSeconds`: at 0.8, a frame of 0.02 s moves the speed
  // by 0.025.
  _speed = MoveTowards(_speed, _target, seconds / _easeSeconds);
  HumAsItTurns();
  if (_speed > 0) Turn(seconds);
}

void EchoesTurningBoom::Turn(float seconds) {
  constexpr float LeastHittingSpeed = 0.25f;
  const Vec3 before = _load->Position();
  // Counted in seconds at full speed, so a braked boom goes on from the angle where it stopped.
  _turned += seconds * _speed;
  _arm->SetLocalRotation(_rest * Quat::AngleAxis(EchoesQuarryRules::BoomYaw(_turned, _period), Vec3::Up));
  // A nearly still load pushes nobody over: with an ease of 0.8 s, hits end 0.2 s before it stands
  // still.
  if (_speed <= LeastHittingSpeed) return;
  const DungeonTrapBlockable blow{.Travel = _load->Position() - before, .Trap = &Object()};
  EchoesCrush::HitAll({_load->Position(), _hitSize / 2, _load->Rotation()}, _weight, EchoesCrush::KnockDown, &_struck,
                      blow);
}

void EchoesTurningBoom::HumAsItTurns() {
  if (_speed <= 0) {
    StopSound();
    return;
  }
  if (!_turning || _turning->IsDisposed) {
    constexpr bool IsLooped = true;
    _turning = SoundManager::PlaySfx(_arm->Position(), _turnSfx, IsLooped);
    // The volume at full speed is kept because the source's own value is overwritten each frame
    // below.
    if (_turning) _turnVolume = _turning->Source().Volume;
  }
  if (_turning) _turning->Source().Volume = _speed * _turnVolume;
}

void EchoesTurningBoom::StopSound() {
  if (const auto turning = std::exchange(_turning, nullptr); turning && !turning->IsDisposed) turning->Dispose();
}

Task<> EchoesTurningBoom::Brake() {
  _target = 0;
  SoundManager::PlaySfx(_brake->Tf().Position(), _brakeSfx);
  // Both waits include the easing. With the defaults the boom starts again 6.8 s after the pull,
  // and the post is armed 2.8 s after that.
  co_await Wait::Seconds(_easeSeconds + _brakeSeconds, this);
  _target = 1;
  co_await Wait::Seconds(_easeSeconds + _rearmSeconds, this);
  if (_brake) _brake->SetArmed(true);
}

void EchoesTurningBoom::Describe(Fields& f) {
  f("arm", _arm);
  f("load", _load);
  f("brake", _brake);
  f("hitSize", _hitSize);
  f("period", _period);
  f("brakeSeconds", _brakeSeconds);
  f("easeSeconds", _easeSeconds);
  f("rearmSeconds", _rearmSeconds);
  f("rehitSeconds", _rehitSeconds);
  f("turnSfx", _turnSfx);
  f("brakeSfx", _brakeSfx);
  _weight.Describe(f);
}
