#include "engine/sound/mixer.hpp"
#include "game/audio/sound_manager.hpp"

void SoundManager::SoundChannel::Initialize(SourceKey muteId) {
  _volumeFieldName = Name(Group->AssetName() + "Volume");
  Muter.StateChanged.Add(this, [this, muteId](bool isMuted) { VolumeScalers.Set(muteId, isMuted ? 0 : 1); });
  VolumeScalers.ValuesChanged.Add(this, [this](ExtraValuesCollection& all) { SetVolumeLog(all.Multiplier()); });
}

// Uses the natural logarithm, so that the volume falls faster than the factor: a factor of 0.5 gives -13.9 dB.
void SoundManager::SoundChannel::SetVolumeLog(float linearValue) const {
  constexpr float Least = 0.001f;
  SoundMixer::Set(_volumeFieldName, 20 * std::log(std::max(linearValue, Least)));
}

Tween SoundManager::SoundChannel::Fade(SourceKey id, float value, double duration) {
  return VolumeScalers.CrossFade(id, value, duration, 1).On(Clock::Unscaled);
}
