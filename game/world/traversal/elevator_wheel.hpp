// A winding wheel: it turns and rumbles while it is enabled.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class Rotator;
class SoundSource;

class ElevatorWheel : public Component {
 public:
  float Side() const { return _side; }  // 1 forward, 0 still, below 0 back
  void SetSide(float side);
  const Ptr<AudioEffect>& StartSfx() const { return _startSfx; }
  const Ptr<AudioEffect>& StopSfx() const { return _stopSfx; }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Task<> PlaySfx();
  static void Fade(Ref<SoundSource> source, float volume);

  Ref<Rotator> _rotator;
  Ref<SoundSource> _audiSource1, _audiSource2;  // they take turns, so that the rumble has no seam
  Ptr<AudioEffect> _loopSoundSfx, _startSfx, _stopSfx;
  float _side = 1;
  int _runs = 0;  // counts the runs, so that the sound of an earlier run can notice that it is over
};
