/*
 * Plays a loop between the Starts and Ends of an effect. The sound arrives asynchronously, so each
 * start, end and Dispose raises _version, and a waiting OnStarts compares its own number
 * afterwards to learn whether its sound is still wanted.
 */
#include "game/combat/over_time/dot_loop_sound.hpp"

#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/custom_audio_source_3d.hpp"
#include "game/combat/over_time/dot.hpp"

namespace {
Tween FadeVolume(CustomAudioSource3D& source, float from, float to) {
  // A fade that is still running would otherwise go on writing its own volume alongside the new
  // one.
  Tweens::KillAll(&source);
  source.Source().Volume = from;
  return Tweens::Value(&source, from, to, DotLoopSound::FadeDuration,
                       [&source](float volume) { source.Source().Volume = volume; });
}

// The tween must be killed before the source is handed back: otherwise it would fade the next sound that gets the
// source.
void Silence(Ref<CustomAudioSource3D> source) {
  if (!source) return;
  Tweens::KillAll(source.Get());
  source->Dispose();
}
}  // namespace

DotLoopSound::DotLoopSound(ADot& dot, Play play, const Entity* whole)
    : Entity(whole), _dot(&dot), _play(std::move(play)) {
  _starts = dot.Starts.Subscribe(this, [this](ADot::StartArgs) { return OnStarts(); });
  _ends = dot.Ends.Subscribe(this, [this](const ADot::EndArgs&) { OnEnds(); });
}

void DotLoopSound::Dispose() {
  _starts = nullptr;
  _ends = nullptr;
  ++_version;
  Silence(std::exchange(_source, nullptr));
}

Task<> DotLoopSound::OnStarts() {
  const int version = ++_version;
  Silence(std::exchange(_source, nullptr));
  if (!_play) co_return;
  const Ref<CustomAudioSource3D> source = co_await _play();
  if (!source) co_return;
  // The sound isn't in _source yet, so no other method could end it if the effect stopped or
  // restarted meanwhile.
  if (!Alive() || version != _version || !_dot || !_dot->IsActive()) {
    Silence(source);
    co_return;
  }
  _source = source;
  // The volume that the source came with is read as the goal before FadeVolume sets it to 0.
  FadeVolume(*source, 0, source->Source().Volume);
}

void DotLoopSound::OnEnds() {
  ++_version;
  // Emptying _source leaves the old sound to its fade: a start within that half second gets its
  // own source and doesn't cut this one off.
  if (auto source = std::exchange(_source, nullptr))
    FadeVolume(*source, source->Source().Volume, 0).OnDone(source.Get(), &CustomAudioSource3D::Dispose);
}
