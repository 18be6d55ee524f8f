/*
 * Plays its effect through the static calls of SoundManager, at the component's own position or,
 * with _twoD set, without one. While the component is disabled, nothing plays.
 */
#include "game/audio/audio_effect_player.hpp"

#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(AudioEffectPlayer);

void AudioEffectPlayer::Describe(Fields& f) {
  f("fx", _fx, Fill::Required);
  f("playOnEnable", _playOnEnable);
  f("twoD", _twoD);
}

void AudioEffectPlayer::OnEnabled() {
  if (_playOnEnable) Play();
}

void AudioEffectPlayer::Play() { PlayConcrete(_fx); }

void AudioEffectPlayer::PlayConcrete(Ref<AudioEffect> sfx) {
  if (!Enabled()) return;
  if (_twoD)
    SoundManager::PlaySfx2D(sfx);
  else
    SoundManager::PlaySfx(Tf().Position(), sfx);
}
