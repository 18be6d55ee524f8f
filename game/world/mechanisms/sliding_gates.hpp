// Gates that slide between two points: by the saved flag of something else, or as far as plates are pressed.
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
  float SlideTo(float share);  // by a frame's way; 0 is down and 1 up. Gives the metres that are left

 private:
  float _moveSpeed = 1;
  Ref<Transform> _gate, _positionDown, _positionUp;
};

// Up while the flag under its GUID is on.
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
