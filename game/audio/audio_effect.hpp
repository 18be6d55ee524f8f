// A short sound as content describes it: clips to choose from, and how each play varies.
#pragma once
#include <optional>
#include <vector>

#include "engine/assets/asset.hpp"
#include "game/core/ranged_float.hpp"

class MixerGroup;
class SoundClip;
class SoundSource;

// Usually played by SoundManager::PlaySfx. In files:
//   {"$type": "AudioEffect", "$name": "AudioEffect-hit", "clips": ["clip-hit-1", "clip-hit-2"], "output": "mixer/FX"}
class AudioEffect : public Asset {
 public:
  static constexpr int DefaultPriority = 128;

  std::vector<Ptr<SoundClip>> Clips;
  RangedFloat Volume = 1, Pitch{0.95f, 1.05f};
  int Priority = DefaultPriority;  // smaller is more important
  std::optional<RangedFloat> Delay;
  Ptr<MixerGroup> Output;

  // For this many unscaled seconds after a play, the manager refuses to play the effect again. The random threshold
  // replaces the fixed one unless it is null.
  float SpamTimeThreshold = 0.05f;
  std::optional<RangedFloat> RandomSpamTimeThreshold = RangedFloat(0.05f);

  float MaxDuration() const;  // length of the longest clip, without pitch and delay

  // These play on a source of your own. Play replaces its current sound, PlayOneShot plays over it.
  void Play(SoundSource& source, float volumeScaler = 1) const;
  void PlayOneShot(SoundSource& source, float volumeScaler = 1) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ptr<SoundClip> RandomClip() const;
};
