/*
 * Holds a set of clips with ranges for volume and pitch, and plays a random one on a source that
 * the caller provides. Play takes over the whole source, while PlayOneShot adds a sound to it.
 */
#include "game/audio/audio_effect.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/sound/sound_source.hpp"

REGISTER_TYPE(AudioEffect);

void AudioEffect::Describe(Fields& f) {
  f("clips", Clips);
  f("volume", Volume);
  f("pitch", Pitch);
  f("priority", Priority);
  f("delay", Delay);
  f("spamTimeThreshold", SpamTimeThreshold);
  f("randomSpamTimeThreshold", RandomSpamTimeThreshold);
  f("output", Output);
}

void AudioEffect::Validate(Checker& check) const {
  check.Expect(!Clips.empty(), "has no \"clips\"");
  check.Expect(Pitch.MinValue > 0 && Pitch.MaxValue > 0, "has a pitch of 0, at which nothing is heard");
  // Compared with a default-built effect, so a threshold that was written out but equals the
  // default passes.
  check.Expect(!RandomSpamTimeThreshold || SpamTimeThreshold == AudioEffect().SpamTimeThreshold,
               "has a \"spamTimeThreshold\" that the random one overrules: give that one, or null for it");
  check.Expect(bool(Output), "has no \"output\", so that no volume setting reaches it");
}

// Empty slots are skipped, and no clips give 0. Neither Pitch nor Delay is counted.
float AudioEffect::MaxDuration() const {
  double longest = 0;
  for (auto& clip : Clips)
    if (clip) longest = std::max(longest, clip->Length());
  return float(longest);
}

Ptr<SoundClip> AudioEffect::RandomClip() const {
  return Clips.empty() ? nullptr : Clips[size_t(Random::Int(0, int(Clips.size())))];
}

void AudioEffect::Play(SoundSource& source, float volumeScaler) const {
  source.Pitch = Pitch.GetRandom();
  source.Volume = Volume.GetRandom() * volumeScaler;
  source.Priority = Priority;
  source.Clip = RandomClip();
  source.Output = Output;
  source.Loop = false;
  // Without a delay range the sound starts at once.
  source.Play(Delay ? Delay->GetRandom() : 0);
}

// Leaves the source's clip, loop and volume alone and passes the volume with the call. The
// effect's own Pitch and Delay are not used.
void AudioEffect::PlayOneShot(SoundSource& source, float volumeScaler) const {
  source.Pitch = 1;
  source.Priority = Priority;
  source.Output = Output;
  Ptr<SoundClip> clip = RandomClip();
  source.PlayOver(std::move(clip), Volume.GetRandom() * volumeScaler);
}
