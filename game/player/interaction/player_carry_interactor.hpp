// Holds what the hero carries over his head, and drops it when he does anything else.
#pragma once
#include "engine/scene/scene_object.hpp"

class ITransitionResult;
class Player;
class RigidBody;

// Only the carry interactor calls these.
class ICarryIntractable {
 public:
  virtual ~ICarryIntractable() = default;
  virtual void Grab(Transform& anchor) = 0;
  virtual void Drop() = 0;
  virtual RigidBody& Body() const = 0;
};

class PlayerCarryInteractor : public Component {
 public:
  Transform& Anchor() const { return *_anchor; }
  Ref<ICarryIntractable> CurrentMovable() const { return _movable; }
  void SetCurrentMovable(Ref<ICarryIntractable> movable);  // the one before falls; his weapons are away meanwhile
  void Drop() { SetCurrentMovable(nullptr); }

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnTransitionStarted(const Ptr<ITransitionResult>& transition);

  Ref<Player> _player;
  Ref<Transform> _anchor;
  Ref<ICarryIntractable> _movable;
};
