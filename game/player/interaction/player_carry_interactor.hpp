// Holds what the hero carries over his head, and drops it when he does anything else.
#pragma once
#include "engine/scene/scene_object.hpp"

class ITransitionResult;
class Player;
class RigidBody;

// A thing that the hero can carry. Only PlayerCarryInteractor calls Grab and Drop.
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
  // Drops the previous thing. The hero's weapons are stowed until he drops this one.
  void SetCurrentMovable(Ref<ICarryIntractable> movable);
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
