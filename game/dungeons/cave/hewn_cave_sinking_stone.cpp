/*
 * Makes an armed stone shake, sink and rise again when the player steps on it. CollapseAsync runs
 * the whole cycle, about 5.9 seconds, and _busy makes it ignore further steps until then.
 */
#include "game/dungeons/cave/hewn_cave_sinking_stone.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(HewnCaveSinkingStone);

void HewnCaveSinkingStone::OnTriggerEnter(Collider& other) {
  // Only the character controller counts, so other colliders that the player carries don't set it
  // off.
  if (Armed && !_busy && As<CharacterController>(&other) && other.FindAbove<Player>()) CollapseAsync().Detach();
}

Task<> HewnCaveSinkingStone::CollapseAsync() {
  constexpr double ShakeSeconds = 0.8, SinkSeconds = 0.4, DownSeconds = 2.5, RiseSeconds = 1.2, RestSeconds = 1;
  constexpr double SplashSeconds = 4;
  constexpr float Depth = 1.6f;
  const Finally ready{[this] { _busy = false; }};
  _busy = true;
  SoundManager::PlaySfx(Tf().Position(), _crackSfx);
  if (_dust) _dust->Play();
  co_await Tweens::ShakePosition(Tf(), _shake, ShakeSeconds, {.Swings = 30, .FadesOut = false}).Done(this);

  // The shake doesn't fade out and may end off centre, so the stone is put back before it sinks.
  Tf().SetLocalPosition(_rest);
  SoundManager::PlaySfx(Tf().Position(), _sinkSfx);
  Effects::Play(_splash, {Tf().Position(), {}}, SplashSeconds);
  // Heights are measured from _rest, not from the current position, so repeated cycles don't let
  // the stone drift.
  co_await MoveTo(_rest.Y - Depth, SinkSeconds, Ease::InQuad);
  co_await Wait::Seconds(DownSeconds, this);
  co_await MoveTo(_rest.Y, RiseSeconds, Ease::OutCubic);
  co_await Wait::Seconds(RestSeconds, this);
}

Task<> HewnCaveSinkingStone::MoveTo(float height, double seconds, Ease ease) {
  co_await Tweens::MoveLocal(Tf(), {_rest.X, height, _rest.Z}, seconds).Ease(ease).Done(this);
}

void HewnCaveSinkingStone::Describe(Fields& f) {
  f("armed", Armed);
  f("dust", _dust);
  f("splash", _splash);
  f("crackSfx", _crackSfx);
  f("sinkSfx", _sinkSfx);
  f("shake", _shake);
}
