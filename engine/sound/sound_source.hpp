// Plays sounds where its object is.
//
// Its clocks run in real time with and without a sound card, also while the game is paused, so that rules may go by
// them. When its object is switched off or destroyed, it falls silent.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "engine/sound/mixer.hpp"
#include "engine/sound/sound_clip.hpp"

enum class SoundRolloff : uint8_t {
  Natural,  // half as loud at twice the distance
  Linear,
};

class SoundSource : public Component {
 public:
  Ptr<SoundClip> Clip;
  Ptr<MixerGroup> Output;
  float Volume = 1, Pitch = 1;
  int Priority = 128;  // 0 is the most important; where there are too many sounds, the others aren't heard
  bool Loop = false, PlayOnWake = true;
  bool Echoes = true;  // among the walls around

  float SpatialShare = 1;                   // 0: heard everywhere alike
  float MinDistance = 2, MaxDistance = 60;  // up to the first it is at its loudest, from the second on it is silent
  SoundRolloff Rolloff = SoundRolloff::Natural;

  void Play(float delay = 0);                            // from its start, or from the time that was set
  void PlayOver(Ptr<SoundClip> clip, float volume = 1);  // once, besides what else it plays
  void Stop();                                           // all of it
  bool IsPlaying() const { return !_voices.empty(); }

  // Where it is in its clip.
  double Time() const;  // in seconds
  void SetTime(double seconds);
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
    double Time;  // below 0 until it begins
    float Volume;
    bool IsMain;
    uint64_t Begun;  // in which frame
  };
  const Voice* Main() const;
  void Begin(Ptr<SoundClip> clip, double time, float volume, bool isMain);
  void Advance(double seconds);
  float GainAt(float distance) const;

  std::vector<Voice> _voices;
  double _start = 0;  // of the next play
  bool _isListed = false;
};
