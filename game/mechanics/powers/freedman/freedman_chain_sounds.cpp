/*
 * Gives the hero's chains their sounds: a loop that grows louder with the hero's speed, and single
 * clinks for rolls, back steps, landings, attacks and lashes. In each frame the measured speed is
 * smoothed into _speed, turned into a wanted volume, and approached by _volume, which then starts,
 * adjusts or stops the loop. The clinks come from events of the hero that OnEnabled subscribes to.
 */
#include "game/mechanics/powers/freedman/freedman_chain_sounds.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(FreedmanChainSounds);

namespace {
constexpr float LeastVolume = 0.01f;
}

void FreedmanChainSounds::Describe(Fields& f) {
  f("chains", _chains, Fill::Required);
  f("moveLoop", _moveLoop, Fill::Required);
  f("quietSpeed", _quietSpeed);
  f("loudSpeed", _loudSpeed);
  f("moveVolume", _moveVolume);
  f("sprintVolume", _sprintVolume);
  f("fadeInTime", _fadeInTime);
  f("fadeOutTime", _fadeOutTime);
  f("speedSmoothing", _speedSmoothing);
  f("fling", _fling, Fill::Required);
  f("flingVolume", _flingVolume);
  f("landVolume", _landVolume);
  f("swing", _swing, Fill::Required);
  f("swingVolume", _swingVolume);
  f("lashHit", _lashHit, Fill::Required);
  f("lashVolume", _lashVolume);
  f("teleportStep", _teleportStep);
}

void FreedmanChainSounds::OnEnabled() {
  // Position and speed from before a pause would otherwise show up as a burst of movement.
  _previous.reset();
  _speed = 0;
  _hero = FindAbove<Player>();
  if (!_hero) return;
  PlayerMover& mover = _hero->Mover();
  const auto clink = [this](const Ptr<AudioEffect>& effect, float volume) { Play(effect, _chains->Tip(), volume); };
  _heard.push_back(mover.DiveRolled.Subscribe(this, [=, this](int) { clink(_fling, _flingVolume); }));
  _heard.push_back(mover.SteppedBack.Subscribe(this, [=, this](int) { clink(_fling, _flingVolume); }));
  _heard.push_back(mover.Landed.Subscribe(this, [=, this](float) { clink(_fling, _landVolume); }));
  // After a warp the next frame has no earlier position and measures no movement, so the jump
  // isn't heard as speed.
  _heard.push_back(mover.Warped.Subscribe(this, [this] { _previous.reset(); }));
  _heard.push_back(
      _hero->Attacker().HitEventPlayed.Subscribe(this, [=, this](Weapon&) { clink(_swing, _swingVolume); }));
}

void FreedmanChainSounds::OnDisabled() {
  _heard.clear();
  StopRattling();
}

void FreedmanChainSounds::Play(const Ptr<AudioEffect>& effect, Vec3 point, float volume) {
  if (effect && volume > LeastVolume) SoundManager::PlaySfx(effect, point, false, volume);
}

void FreedmanChainSounds::OnFrame() {
  const float seconds = float(Time::Delta());
  if (seconds <= 0 || !_hero) return;
  Measure(seconds);
  const float wanted = WantedVolume(), loudest = std::max(_moveVolume, _sprintVolume);
  // A full fade takes the set time whatever the frame rate: with a loudest volume of 0.8 and a
  // fade of 0.2 seconds, a frame of 0.05 seconds changes it by 0.2.
  const float step = seconds * loudest / (wanted > _volume ? _fadeInTime : _fadeOutTime);
  _volume = wanted > _volume ? std::min(_volume + step, wanted) : std::max(_volume - step, wanted);
  Rattle();
}

void FreedmanChainSounds::Measure(float seconds) {
  const Vec3 here = _hero->Tf().Position();
  const float way = _previous ? Distance(*_previous, here) : 0;
  // A longer step than _teleportStep counts as standing still, which also covers jumps that raise
  // no Warped event.
  const float measured = way <= _teleportStep ? way / seconds : 0;
  _previous = here;
  // The exponential makes the smoothing independent of the frame rate: after _speedSmoothing
  // seconds, about 63% of a difference is gone.
  _speed += (measured - _speed) * Clamp01(1 - std::exp(-seconds / _speedSmoothing));
}

float FreedmanChainSounds::WantedVolume() const {
  // Equal speeds would divide by zero below, so they mean silence.
  if (!_hero->Health()->IsAlive() || _quietSpeed == _loudSpeed) return 0;
  // With a quiet speed of 2 and a loud one of 6, a speed of 3 gives 0.25 of the volume.
  const float loudness = Clamp01((_speed - _quietSpeed) / (_loudSpeed - _quietSpeed));
  return loudness * (_hero->Mover().IsSprinting() ? _sprintVolume : _moveVolume);
}

void FreedmanChainSounds::Rattle() {
  if (_volume <= 0) {
    StopRattling();
  } else if (_moving) {
    _moving->Tf().SetPosition(_chains->Tip());
    _moving->Source().Volume = _volume;
  } else if (_volume > LeastVolume) {
    _moving = SoundManager::PlaySfx(_moveLoop, _chains->Tip(), true, _volume);
    if (!_moving) return;
    constexpr float LatestStart = 0.9f;  // of the clip: it begins at a random point, so that no two starts sound alike
    SoundSource& source = _moving->Source();
    if (source.Clip) source.SetTime(Random::Float(0, LatestStart * float(source.Clip->Length())));
  }
}

// Also clears the volume, so that the next start fades in from silence.
void FreedmanChainSounds::StopRattling() {
  if (_moving) _moving->Dispose();
  _moving = nullptr;
  _volume = 0;
}
