// A statue that opens the floor when it locks, and the room in which one of several statues is that one.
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

  SceneObject& Fx() const { return *_fx; }  // what gives it away
  RotateStatueGatesLock& RotateLock() const { return *_rotateLock; }
  MovableStatueLocker& StatueLocker() const { return *_statue; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnLocked();

  Ref<SceneObject> _fx;
  Ref<RotateStatueGatesLock> _rotateLock;
  Ref<MovableStatueLocker> _statue;
  std::vector<Ref<RigidBody>> _setDynamic;  // pieces of the floor
  std::vector<Ref<SceneObject>> _deactivate, _activate;
  Ptr<AudioEffect> _sfx;
};

// Each of the other statues becomes the copy of a model in the room, and is right when it faces as that does.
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
