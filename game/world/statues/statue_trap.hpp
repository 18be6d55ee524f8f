// A statue that opens the floor when it is locked in place, and the component that makes one of the statues in a room
// such a trap.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/props/floor_pit_trap.hpp"

class AudioEffect;
class MovableStatueLocker;
class RigidBody;
class RotateStatueGatesLock;
class SplitMix64;

class StatueTrap : public Component, public IFloorPitTrap {
 public:
  bool IsEnabled = true;

  SceneObject& Fx() const { return *_fx; }  // the effect that gives the trap away
  RotateStatueGatesLock& RotateLock() const { return *_rotateLock; }
  MovableStatueLocker& StatueLocker() const { return *_statue; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnLocked();

  Ref<SceneObject> _fx;
  Ref<RotateStatueGatesLock> _rotateLock;
  Ref<MovableStatueLocker> _statue;
  std::vector<Ref<RigidBody>> _setDynamic;  // what falls: the floor, and the statue on it
  std::vector<Ref<SceneObject>> _deactivate, _activate;
  Ptr<AudioEffect> _sfx;
};

// Makes one of the statues in a room a trap. Each of the others gets a small copy of one of the room's model statues,
// and has to face in the same direction as that model.
class StatueRotationTrapRandomizer : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  bool HasEnough() const { return !_traps.empty() && _sourceStatues.size() + 1 >= _traps.size(); }
  static void Arm(StatueTrap& trap, SplitMix64& rolls);
  static void Disarm(StatueTrap& trap, const Transform& model, SplitMix64& rolls);

  std::vector<Ref<StatueTrap>> _traps;
  std::vector<Ref<Transform>> _sourceStatues;
};
