// Locks that are open while a statue stands at its spot, or faces its target. A disabled lock is open too.
#pragma once
#include <vector>

#include "game/world/gates/gates_interaction_validator_base.hpp"

class AudioEffect;
class ParticleSystem;

class StatueGatesLock : public GatesInteractionValidatorBase {
 public:
  bool UnlockOnAnyImpact = false;  // whether the impact spots open the lock too

  GatesValidationState State() const final;
  void ClickOnlyAtSpot() { _impactSpots = {_spot}; }  // call it before OnCreated

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  explicit StatueGatesLock(LocString hint) : _hint(std::move(hint)) {}
  virtual bool IsAt(Vec3 spot) const = 0;

  Ref<Transform> _statue, _spot;
  std::vector<Ref<Transform>> _impactSpots;  // the statue clicks at each of these, even if the lock stays shut

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) final;

  LocString _hint;
  Ptr<AudioEffect> _unlockSfx;
  Ref<ParticleSystem> _unlockVfx;
  std::vector<bool> _isAtImpact;
  bool _isOpen = false;
};

class MoveStatueGatesLock : public StatueGatesLock {
 public:
  MoveStatueGatesLock() : StatueGatesLock({"Master", "Move The Statue"}) {}

  Transform& Move() const { return *_statue; }
  Transform& LockAt() const { return *_spot; }
  const std::vector<Ref<Transform>>& ImpactOnStayAt() const { return _impactSpots; }
  float ProjectedDistance(Vec3 p, Vec3 q) const;  // along the track

  void Describe(Fields& f) override;

 private:
  bool IsAt(Vec3 spot) const override;

  Ref<Transform> _from, _to;
};

class RotateStatueGatesLock : public StatueGatesLock {
 public:
  RotateStatueGatesLock() : StatueGatesLock({"Master", "Rotate The Statue"}) {}

  Transform& Forward() const { return *_statue; }
  Transform& LookAt() const { return *_spot; }
  const std::vector<Ref<Transform>>& ImpactOnLookAt() const { return _impactSpots; }

  void Describe(Fields& f) override;

 private:
  bool IsAt(Vec3 spot) const override;
};
