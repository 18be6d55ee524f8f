// A sound that loops for as long as an effect runs, and fades at both ends.
#pragma once
#include "engine/core/core.hpp"

class ADot;
class CustomAudioSource3D;

class DotLoopSound : public Entity {
 public:
  static constexpr float FadeDuration = 0.5f;
  using Play = Callback<Task<Ref<CustomAudioSource3D>>()>;  // starts the sound, looped

  DotLoopSound(ADot& dot, Play play, const Entity* whole = nullptr);
  void Dispose();  // ends the sound at once, for good

 private:
  Task<> OnStarts();
  void OnEnds();

  Ref<ADot> _dot;
  Play _play;
  Subscription _starts, _ends;
  Ref<CustomAudioSource3D> _source;
  int _version = 0;  // changes at each start and end: a sound that was loaded for an older version is dropped
};
