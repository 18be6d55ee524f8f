// Finds the enemies around the hero, and chooses his target.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/table.hpp"
#include "engine/math/vector.hpp"

class Health;
class InteractableIndicator;
class Player;
class SphereCollider;
class WeaponData;
struct PlayerHands;

// Belongs on the object of its trigger sphere.
class PlayerTargetFinder : public Component {
 public:
  enum class LockStates : uint8_t { AutoLock, Locked, Disabled };

  bool AutoLockTarget = true, LockTarget = false;  // to change them use SetLock: it raises LockStateChanged
  Event<PlayerTargetFinder&> LockStateChanged;
  Hooks<bool(Collider&)> PreferredTargets;  // return true for a target to prefer over the nearest

  ::Player& Player() const { return *_player; }
  Ref<Health> CurrentTarget() const { return _currentTarget; }
  Ref<Collider> CurrentTargetCollider() const { return _currentTargetCollider; }
  Ref<InteractableIndicator> CurrentIndicator() const { return _currentIndicator; }
  const std::vector<Ref<Collider>>& DetectedTargets() const { return _colliders; }
  LockStates LockState() const;

  void SetLock(bool autoLock, bool locked);
  void ToggleAutoLock();
  void ForceLockTarget() { SetLock(true, LockTarget); }
  void ForceUnlockTarget();
  // Locks the nearest target in this direction on the screen, seen from the locked target, or from the hero if none is
  // locked. If no target is there, the lock ends.
  void SelectLockedTarget(Vec2 direction);
  void SetCurrentTarget(Ref<Health> closest, Ref<Collider> closestCollider);

  // How far the hero looks for targets (player_target_radius.cpp).
  struct FarSkills {  // SpearThrow: whether he has learned it; the others: whether they are in a slot
    bool SpearThrow = false, KnifeThrow = false, LeapStrike = false, ShieldThrow = false;
  };
  float RadiusFor(const PlayerHands& hands, FarSkills skills) const;
  void UpdateRadius() { _isRadiusStale = true; }  // at the next OnFrame
  void Restore();

  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  void WatchSkills();
  void UpdateRadiusFor(const PlayerHands& hands);
  void AutoFindClosestTarget();
  Ref<Collider> ClosestToMouse() const;
  Ref<Collider> Preferred() const;
  void RemoveDeadTargets();
  void RemoveInteractable(Ref<Collider> other);
  void FollowTarget();

  Ref<SphereCollider> _collider;
  Ref<::Player> _player;
  float _swordRadius = 4, _spearRadius = 5, _bowRadius = 10, _knifeThrowRadius = 10, _leapStrikeRadius = 10;
  float _mouseAimRadius = 3;  // how far from the mouse's ray a target may be
  Ptr<Template> _detectedIndicatorTemplate, _selectedIndicatorTemplate;
  Ref<Transform> _targetPosition;  // glides to the target: the camera keeps it in view

  Ref<Health> _currentTarget;
  Ref<Collider> _currentTargetCollider;
  std::vector<Ref<Collider>> _colliders;
  Table<Ref<Collider>, Ref<InteractableIndicator>> _indicators;
  Ref<InteractableIndicator> _currentIndicator;
  Vec3 _focus;                                // where `_targetPosition` is put in each frame
  Ref<WeaponData> _radiusRight, _radiusLeft;  // what he held when the radius was set
  bool _isRadiusStale = true;
};
