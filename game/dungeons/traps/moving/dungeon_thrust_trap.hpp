// A trap that thrusts something out of a floor or wall when its plate is pressed, and draws it back. It is ready again
// after a pause, once the plate is free.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AudioEffect;
class PressurePlate;
class Sequence;

class DungeonThrustTrap : public Component {
 public:
  bool IsTriggered() const { return _isTriggered; }
  void TriggerTrap();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual bool IsArmed() const = 0;
  virtual void OnTriggered() {}  // the plate has gone down, and nothing is out yet
  virtual void OnOut() {}
  PressurePlate& Plate() const { return *_plate; }

 private:
  struct Part {
    Ref<Transform> Trap;
    Ref<Transform> Closed, Opened;  // where it rests, and how far it comes out
    void Describe(Fields& f);
  };
  Task<> Run();
  Sequence Thrust();

  Ref<PressurePlate> _plate;
  std::vector<Part> _parts;
  Ptr<AudioEffect> _triggeredSfx, _activatedSfx;
  float _triggeredDelay = 0.5f;  // seconds, like the durations below
  float _openDuration = 0.2f, _stayDuration = 1, _closeDuration = 1;
  float _cooldownDuration = 3;
  bool _isTriggered = false;
};
