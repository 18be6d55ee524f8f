// A floor that falls into a pit, and a piece of the wall that pushes in whoever has stayed beside it.
#pragma once
#include "game/dungeons/traps/moving/dungeon_thrust_trap.hpp"
#include "game/props/floor_pit_trap.hpp"

class RigidBody;

// The pit stays open, and the wall pushes again each time that the plate is pressed.
class DungeonTrapWallPit : public DungeonThrustTrap, public IFloorPitTrap {
 public:
  bool IsActive() const { return _isActive; }
  void SetActive(bool active);  // once switched off, its plate is stuck for good

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  bool IsArmed() const override { return _isActive; }
  void OnTriggered() override;

  std::vector<Ref<RigidBody>> _ragdoll;  // the pieces of the floor
  bool _isActive = true;
};
