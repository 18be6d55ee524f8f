// The mark on the ground that shows where the hero aims his bow.
#pragma once
#include <optional>

#include "engine/scene/scene_object.hpp"

// AimStick and AimMouse show the mark. It is hidden a second after the last of these calls.
class AimReticle {
 public:
  static constexpr float Lifetime = 1, StickSpeed = 5, MaxDistance = 15;

  AimReticle(const Transform& hero, Ref<SceneObject> mark) : _hero(hero), _mark(mark) {}

  void AimStick(Vec2 stick);  // moves the mark over the ground
  void AimMouse(Vec3 worldPosition, Vec3 aimLookDirection);
  std::optional<Vec3> Update();  // call it once a frame; returns the direction that the hero has to face
  void Hide();
  // The vector from the hero to where a stick has moved the mark; nullopt while the mouse aims.
  std::optional<Vec3> Push() const { return _mouseAim ? std::nullopt : std::optional(_reticleLocalPosition); }

 private:
  void Show(bool byMouse);

  const Transform& _hero;
  Ref<SceneObject> _mark;  // may be null
  Vec3 _reticleLocalPosition, _mouseAimLookDirection;
  double _disableReticleAt = -Infinity;
  bool _mouseAim = false;
};
