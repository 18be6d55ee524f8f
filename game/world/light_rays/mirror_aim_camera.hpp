// Helps the player to aim a mirror: when the reflected ray comes close to its target, the camera shows the target too,
// and the hero moves more slowly.
#pragma once
#include "engine/camera/target_group.hpp"
#include "engine/camera/virtual_camera.hpp"

class MovableABDollyIntractable;
class ReflectingSurface;

class MirrorAimCamera : public Component {
 public:
  Ref<Transform> AimTarget;  // what the reflected ray should hit

  float SideSpeed() const;  // of the hero around the mirror

  // How much the target counts in the view: 0 for a ray that is `hintAngle` off, 1 for one that is `fullAngle` off.
  static float AimWeight(bool isLit, Vec3 reflected, Vec3 toTarget, float hintAngle, float fullAngle);
  // How far the ray passes from the target, as seen from above.
  static float MissDistance(Vec3 origin, Vec3 direction, Vec3 target);
  // The speed at which the hero has to walk around the mirror so that the end of the ray moves at `raySpeed`, but at
  // most `sideSpeed`.
  static float AimSideSpeed(float sideSpeed, float raySpeed, float heroDistance, float targetDistance);

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Frame(Transform& hero);
  void PlaceAimProxy(Vec3 hero, TargetGroup::Member& aimMember) const;

  Ref<MovableABDollyIntractable> _movable;
  Ref<ReflectingSurface> _surface;
  Ref<VirtualCamera> _camera;
  Ref<GroupFraming> _framing;
  float _hintAngle = 30, _fullAngle = 5;
  float _weightChangeSpeed = 1.5f, _maxPullBack = 80;
  float _sideSpeed = 0.8f;
  // Limits the speed of the ray's end to its distance from the target divided by these seconds, but never to less than
  // _aimMinRaySpeed.
  float _aimApproachTime = 1;
  float _aimMinRaySpeed = 1;
  float _playerRadius = 1, _mirrorRadius = 1, _aimTargetRadius = 0.75f;

  Ref<TargetGroup> _group;
  Ref<Transform> _aimProxy;  // stands for the target in the group
};
