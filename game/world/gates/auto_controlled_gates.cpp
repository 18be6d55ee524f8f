/*
 * Slides one part between an upper and a lower marker with a tween, and each new move replaces the
 * one still running. The first frame, or a later StartOpened(), puts the part in its starting
 * place without a tween.
 */
#include "game/world/gates/auto_controlled_gates.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(AutoControlledGates);

void AutoControlledGates::Describe(Fields& f) {
  f("gates", _gates, Fill::Required);
  f("up", _up, Fill::Required);
  f("down", _down, Fill::Required);
  f("startState", _startState);
  f("begin", _begin);
}

void AutoControlledGates::OnFirstFrame() {
  _started = true;
  JumpToStart();
}

void AutoControlledGates::StartOpened() {
  _startState = State::Opened;
  // Before the first frame it's enough to store the state, because OnFirstFrame() applies it.
  if (!_started) return;
  _mover.Kill();
  JumpToStart();
}

void AutoControlledGates::JumpToStart() {
  if (_gates) _gates->SetLocalPosition((_startState == State::Closed ? _down : _up)->LocalPosition());
}

void AutoControlledGates::MoveTo(const Transform& target) {
  constexpr float UnitsPerSecond = 1, Shortest = 0.001f;
  if (!_gates) return;
  _mover.Kill();
  // Measured from where the part is now, so turning back halfway takes less time: 1.5 units left
  // take 1.5 seconds.
  const float way = Distance(_gates->LocalPosition(), target.LocalPosition());
  if (way < Shortest) return;
  SoundManager::PlaySfx(Tf().Position(), _begin);
  _mover = Tweens::MoveLocal(*_gates, target.LocalPosition(), way / UnitsPerSecond).Ease(Ease::OutBack);
}
