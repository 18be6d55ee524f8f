// Plays sounds at the position of its object.
//
// Playback advances in real time, even while the game is paused or if there is no sound card, so game rules may depend
// on it. All sounds stop when the object is switched off or destroyed.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "engine/sound/mixer.hpp"
#include "engine/sound/sound_clip.hpp"

enum class SoundRolloff : uint8_t {
  Natural,  // about half as loud at twice the distance, less near MaxDistance
  Linear,
};

class SoundSource : public Component {
 public:
  Ptr<SoundClip> Clip;
  Ptr<MixerGroup> Output;
  float Volume = 1, Pitch = 1;
  int Priority = 128;  // 0 is the most important; if there are too many sounds, the least important aren't heard
  bool Loop = false, PlayOnWake = true;
  bool Echoes = true;  // whether it gets the echo that AlPort adds

  float SpatialShare = 1;                   // 0: equally loud everywhere
  float MinDistance = 2, MaxDistance = 60;  // full volume up to MinDistance, silent from MaxDistance on
  SoundRolloff Rolloff = SoundRolloff::Natural;

  void Play(float delay = 0);                            // from the start of Clip; SetTime can change that
  void PlayOver(Ptr<SoundClip> clip, float volume = 1);  // plays a clip once, on top of the others
  void Stop();                                           // ends all sounds of this source
  bool IsPlaying() const { return !_voices.empty(); }

  // The position in Clip.
  double Time() const;           // in seconds
  void SetTime(double seconds);  // if Clip isn't playing, the next Play without a delay begins there
  int64_t Sample() const;
  void SetSample(int64_t sample);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  friend class SoundVoices;
  struct Voice {
    uint64_t Id;
    Ptr<SoundClip> Clip;
    double Time;  // below 0 during the delay before the start
    float Volume;
    bool IsMain;
    uint64_t Begun;  // in which frame
  };
  const Voice* Main() const;
  void Begin(Ptr<SoundClip> clip, double time, float volume, bool isMain);
  void Advance(double seconds);
  float GainAt(float distance) const;

  std::vector<Voice> _voices;
  double _start = 0;  // where in the clip the next Play begins
  bool _isListed = false;
};
