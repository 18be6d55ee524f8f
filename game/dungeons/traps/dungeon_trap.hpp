// A plate that opens a pit under whoever steps on it. At most one of them opens in each block.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/props/floor_pit_trap.hpp"

class AudioEffect;
class PressurePlate;
class RigidBody;

class DungeonTrap : public Component, public IFloorPitTrap {
 public:
  bool IsTriggered() const { return _isTriggered; }
  void TriggerTrap();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::vector<Ref<DungeonTrap>> OtherTrapsOfBlock() const;
  void Disarm();  // its plate can no longer be pressed down
  void ShowOpened(bool opened);
  Task<> SwingHatch(Ref<RigidBody> part, Ref<Transform> opened);

  Ref<PressurePlate> _plate;
  std::vector<Ref<SceneObject>> _deactivateOnTriggered, _activateOnTriggered;
  Ptr<AudioEffect> _triggeredSfx, _activatedSfx;
  std::vector<Ref<RigidBody>> _trapParts;         // the halves of the hatch
  std::vector<Ref<Transform>> _partsOpenedState;  // how far each of them swings
  bool _isTriggered = false;
};
