/*
 * Turns the wheel and keeps its rumble going for as long as it is enabled. Two sound sources swap
 * roles in a loop, one fading in while the other fades out; disabling ends the loop and fades
 * both.
 */
#include "game/world/traversal/elevator_wheel.hpp"

#include "engine/sound/sound_clip.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/world/dressing/scene_helpers.hpp"

REGISTER_TYPE(ElevatorWheel);

namespace {
constexpr double RumbleFade = 1;
}

void ElevatorWheel::SetSide(float side) {
  _side = side;
  _rotator->Scale = side;
}

void ElevatorWheel::OnEnabled() {
  _rotator->SetEnabled(true);
  PlaySfx().Detach();
}

void ElevatorWheel::OnDisabled() {
  ++_runs;
  if (_rotator) _rotator->SetEnabled(false);
  Fade(_audiSource1, 0);
  Fade(_audiSource2, 0);
}

Task<> ElevatorWheel::PlaySfx() {
  const int run = _runs;
  Ref<SoundSource> source = _audiSource1, other = _audiSource2;
  for (; run == _runs && source && _loopSoundSfx; std::swap(source, other)) {
    _loopSoundSfx->Play(*source);
    source->Loop = true;
    source->Volume = 0;
    Fade(other, 0);
    Fade(source, 1);
    // The next source starts one second before this clip ends, after 9 s for a clip of 10 s. Clips
    // under 2 s still wait 1 s, so the loop can't run without a pause.
    co_await Wait::Seconds(std::max<double>(source->Clip->Length() - RumbleFade, RumbleFade), this);
  }
}

void ElevatorWheel::Fade(Ref<SoundSource> source, float volume) {
  if (!source) return;
  // An older fade would keep writing to the same volume. The new one starts from the current
  // volume, so there is no jump.
  Tweens::KillAll(source.Get());
  Tweens::Value(source.Get(), source->Volume, volume, RumbleFade, [source](float now) { source->Volume = now; });
}

void ElevatorWheel::Describe(Fields& f) {
  f("rotator", _rotator, Fill::Self);
  f("source1", _audiSource1);
  f("source2", _audiSource2);
  f("loopSfx", _loopSoundSfx);
  f("startSfx", _startSfx);
  f("stopSfx", _stopSfx);
}
