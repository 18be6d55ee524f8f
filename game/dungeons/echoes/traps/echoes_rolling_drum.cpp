/*
 * Rolls a drum once per run along a straight line, from where it stands to its end marker, and
 * strikes what is in front of it. A hero's strike on the hitbox calls `Roll`, which records the
 * result and starts `RollAlong`: a creak, the tweened roll through `RollTo`, and then `Rest`. On a
 * later visit `Initialize` goes directly to `Rest`. Cover and obstacles follow the drum's state,
 * so they must be switched at both ends of the roll.
 */
#include "game/dungeons/echoes/traps/echoes_rolling_drum.hpp"

#include "engine/navigation/nav_piece.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/collider.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/echoes/hero_struck.hpp"

REGISTER_TYPE(EchoesRollingDrum);

void EchoesRollingDrum::OnCreated() {
  if (_hitbox) ListenToHeroStrikes(*_hitbox, {this, &EchoesRollingDrum::Roll});
}

void EchoesRollingDrum::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "drum");
  // The end is free until the drum lies there; `Rest` turns this obstacle on.
  if (_endObstacle) _endObstacle->SetEnabled(false);
  _rolled = EchoesRunFlags::Get(_key).has_value();
  if (_rolled) Rest();
}

void EchoesRollingDrum::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Guid = _guid.ToString(), .Kind = TrapKind::RollingDrum, .KeepChain = place.KeepChain, .HitsEnemies = true});
}

void EchoesRollingDrum::Roll() {
  // Further strikes, during the roll or after it, do nothing.
  if (std::exchange(_rolled, true)) return;
  // Stored before the drum moves, so leaving the room during the roll still counts as rolled.
  EchoesRunFlags::Set(_key, {_end->Position(), _end->Rotation()});
  RollAlong().Detach();
}

Task<> EchoesRollingDrum::RollAlong() {
  SoundManager::PlaySfx(_drum->Position(), _pushSfx);
  if (_creakSeconds > 0) co_await Creak();
  // The drum leaves its place now, and cover that stayed on would block the way with nothing to
  // see.
  SetCover(false);
  if (_startObstacle) _startObstacle->SetEnabled(false);
  if (_dust) _dust->Play();
  if (_hitbox) _struck.TryHit(*_hitbox);  // counts as struck already, so the drum spares its own hitbox

  const SoundManager::Playing rolling = SoundManager::PlaySfx(_drum->Position(), _rollSfx, true);
  // The rolling sound loops, so it has to be disposed of even if the roll is cut short.
  const Finally silence{[&] {
    if (rolling) rolling->Dispose();
  }};
  const Vec3 way = _end->Position() - _drum->Position();
  const float length = Length(way);
  // The start pose and direction are captured once. Each step computes its pose from the total
  // distance, so rounding errors don't add up over the frames.
  auto roll = [this, rolling, track = Track{{_drum->Position(), _drum->Rotation()}, Normalized(way)}](float distance) {
    RollTo(track, distance);
    if (rolling) rolling->Tf().SetPosition(_drum->Position());
  };
  co_await Tweens::Value(this, 0.f, length, EchoesQuarryRules::DrumRollSeconds(length, _speed), roll)
      .Ease(Ease::Linear)
      .Done(this);
  SoundManager::PlaySfx(_drum->Position(), _stopSfx);
  Rest();
}

Task<> EchoesRollingDrum::Creak() {
  constexpr Vec3 Sway{4, 0, 0};
  return Tweens::ShakeRotation(*_drum, Sway, _creakSeconds, {.Swings = 18, .Randomness = 0}).TieTo(this).Done(this);
}

void EchoesRollingDrum::RollTo(const Track& track, float distance) {
  // The axis is level and at right angles to the path. The spin is applied on the left of the
  // starting rotation, so it turns about this world axis however the drum was placed.
  const Quat spin = Quat::AngleAxis(EchoesQuarryRules::DrumSpin(distance, _radius), Cross(Vec3::Up, track.Along));
  _drum->SetPose(track.Start.Position + track.Along * distance, spin * track.Start.Rotation);

  // Only the front half of the drum strikes: whoever has set it rolling stands close behind.
  const float reach = _hitSize.Z / 2;
  // The box begins at the drum's middle and reaches forward. With a hit depth of 2 m, `reach` is
  // 1, the centre lies 0.5 m ahead, and the box covers 0 to 1 m in front.
  const EchoesCrush::Box front{_drum->Position() + track.Along * (reach / 2),
                               {_hitSize.X / 2, _hitSize.Y / 2, reach / 2},
                               Quat::Look(track.Along)};
  // `_struck` is kept between steps, so a victim that stays in front isn't hit again on every
  // frame.
  EchoesCrush::HitAll(front, _weight, EchoesCrush::KnockDown, &_struck,
                      DungeonTrapBlockable{.Travel = track.Along, .Trap = &Object()});
}

void EchoesRollingDrum::Rest() {
  const Vec3 end = _end->Position();
  // Keeps the drum's own height, so the marker's height doesn't matter here. The rotation is left
  // as it is.
  _drum->SetPosition({end.X, _drum->Position().Y, end.Z});
  SetCover(true);
  // Repeated here for a drum restored by `Initialize`, which hasn't been through `RollAlong`.
  if (_startObstacle) _startObstacle->SetEnabled(false);
  if (_endObstacle) _endObstacle->SetEnabled(true);
}

void EchoesRollingDrum::SetCover(bool on) const {
  for (const Ref<Collider>& collider : _cover) collider->SetEnabled(on);
}

void EchoesRollingDrum::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("drum", _drum, Fill::Required);
  f("end", _end, Fill::Required);
  f("hitbox", _hitbox);
  f("cover", _cover);
  f("startObstacle", _startObstacle);
  f("endObstacle", _endObstacle);
  f("radius", _radius);
  f("speed", _speed);
  f("creakSeconds", _creakSeconds);
  f("hitSize", _hitSize);
  f("dust", _dust);
  f("pushSfx", _pushSfx);
  f("rollSfx", _rollSfx);
  f("stopSfx", _stopSfx);
  _weight.Describe(f);
}
