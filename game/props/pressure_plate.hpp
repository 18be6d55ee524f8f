// A plate in the floor that sinks under a weight. As a trap it drops away a little after it was pressed.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/core/ranged_float.hpp"
#include "game/props/floor_pit_trap.hpp"

class AudioEffect;
class RigidBody;
class SliderJoint;

// Belongs on the object of the body that sinks, or above it.
class PressurePlate : public Component, public IFloorPitTrap {
 public:
  static constexpr float LimitTolerance = 0.005f;  // metres above its lowest point at which it counts as pressed
  static constexpr double PlayerPressSeconds = 0.5;

  // Briefly presses the plate that the body belongs to, since character controllers have no weight. Returns null if the
  // body belongs to no plate.
  static Ref<PressurePlate> Press(RigidBody& body);

  bool OpenWhenActivated = false;  // true for a trap
  RangedFloat OpenHatchDelay{0.5f, 2};

  Event<PressurePlate&> StateChanged;  // raised before Activated and Deactivated
  Event<> Activated, Deactivated;

  bool IsTriggered() const { return _minimumReached; }  // still true for a while after the weight has gone
  bool WasPressedByPlayer() const { return Time::Now() - _playerPressedAt <= PlayerPressSeconds; }
  void NotePlayerPress() { _playerPressedAt = Time::Now(); }
  void Freeze();  // nobody can press it down any more
  Ref<SliderJoint> Joint() const { return _joint; }
  Ref<SceneObject> HatchPlate() const { return _pressurePlate; }

  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void SetTriggered(bool isPressed);
  Task<> OpenHatch(float delay);

  Ref<SliderJoint> _joint;
  float _deactivationDelay = 1;
  Ref<SceneObject> _groundCollider, _pressurePlate, _openedHatches;  // when open, the first two are off, the third on
  Ptr<AudioEffect> _toggleSfx;

  bool _minimumReached = false;
  double _activatedAt = 0, _weighedAt = -Infinity, _playerPressedAt = -Infinity;
};
