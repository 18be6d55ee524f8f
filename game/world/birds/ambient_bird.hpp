// One bird of a flock: it pecks and sings where it sits, flies where its flock sends it, flees, and can be killed.
#pragma once
#include <vector>

#include "engine/animation/animation_event.hpp"
#include "engine/physics/physics.hpp"
#include "engine/sound/sound_source.hpp"

class AmbientBirdController;
class Animator;
class BoxCollider;
class RigidBody;
class SphereCollider;

class AmbientBird : public Component, public AnimationReceiver {
 public:
  enum class Activity : uint8_t { Resting, Flying, Landing, Dead };
  Activity Doing() const { return _doing; }
  Event<> Revived;

  void SetController(AmbientBirdController& controller);

  // Orders to the bird. A new flight replaces the current one. A dead bird ignores all orders.
  void FlyToTarget(Vec3 point, Ref<SceneObject> target = nullptr);
  void FlyAway();  // to a place that its flock chooses
  void Flee();
  void CrowIsClose();
  void PauseBird();
  void UnPauseBird();
  void KillBird();
  void KillBirdWithForce(Vec3 force);

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override { _flight.Cancel(); }
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  bool OnAnimationEvent(Name function, const AnimationEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void OnGroundBehaviors();
  void Fidget();
  void Revive();
  void Level();
  float Scale() const;

  // The flight (ambient_bird_flight.cpp).
  Task<> Fly(Vec3 point, CancelToken flight);
  Task<> TakeOff(CancelToken flight);
  Task<> Cruise(Vec3 point, CancelToken flight);
  Task<> Approach(Vec3 point, CancelToken flight);
  Task<> Land(Vec3 point, CancelToken flight);
  auto NextUnpausedFrame(CancelToken flight) const {
    return Wait::Until(flight, [this] { return !_paused; });
  }
  Quat Steer(Vec3 towards, Quat from, float share, float force);
  void Probe(Triggers ground);
  void AbortFlyToTarget();

  float _speedScale = 1, _agitationLevel = 0.5f;
  bool _fleeCrows = true, _solidColliderOnLanding = true;
  std::vector<Ptr<SoundClip>> _songs, _flyAwaySounds;
  Ref<Animator> _animator;
  Ref<RigidBody> _body;
  Ref<BoxCollider> _birdCollider;  // a trigger while the bird is alive
  Ref<SphereCollider> _solidCollider;
  Ref<SoundSource> _voice;

  Ref<AmbientBirdController> _controller;
  Activity _doing = Activity::Resting;
  CancelSource _flight;
  Ref<SceneObject> _target;  // null for a point in the air
  Vec3 _targetPosition;
  Vec3 _livingCenter, _livingSize;  // of _birdCollider while the bird is alive
  bool _paused = false;
  float _originalAnimSpeed = 1;
  Vec3 _originalVelocity;
};
