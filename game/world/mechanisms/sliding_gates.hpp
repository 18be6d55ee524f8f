// Gates that slide between two points. They follow a saved flag, or open farther the more pressure plates are pressed.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class AudioEffect;
class PressurePlate;
class SoundSource;

class SlidingGate : public Component {
 public:
  void Describe(Fields& f) override;

 protected:
  float SlideTo(float share);  // moves for one frame; 0 is down, 1 is up. Returns the metres that are left

 private:
  float _moveSpeed = 1;
  Ref<Transform> _gate, _positionDown, _positionUp;
};

// A gate that slides to its "up" point when the flag with its GUID is set, and back when it is cleared.
class ObjectStateGate : public SlidingGate, public SavedFlag {
 public:
  void OnCreated() override;
  void OnFirstFrame() override { _state = Flag(); }
  void OnFrame() override { SlideTo(_state); }
  void Describe(Fields& f) override;

 private:
  Ptr<AudioEffect> _sfx;
  bool _state = false;
};

class PressurePlatePoweredGate : public SlidingGate {
 public:
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<SoundSource> _moveSound;
  std::vector<Ref<PressurePlate>> _plates;
};
