// An upright capsule that walks: it is moved by code, slides along what is in its way and climbs steps.
//
// To others it is a collider like any other: triggers notice it, casts hit it, bodies bounce off it, other controllers
// stop at it. Colliders on its own object and below don't stop it.
#pragma once
#include "engine/physics/collider.hpp"

enum class MoveFlags : uint8_t { None = 0, Sides = 1, Above = 2, Below = 4 };  // where a move met something
constexpr MoveFlags operator|(MoveFlags a, MoveFlags b) { return MoveFlags(uint8_t(a) | uint8_t(b)); }
constexpr bool Has(MoveFlags flags, MoveFlags flag) { return (uint8_t(flags) & uint8_t(flag)) != 0; }

class Walk;

class CharacterController : public Collider {
 public:
  // Moves along the displacement as far as possible, without gravity or pushing. Then calls OnControllerHit on the
  // components of its object for everything that it ran into, until one of them disables or moves the controller.
  // Returns where the move met something, and always Below if the controller is grounded.
  MoveFlags Move(Vec3 displacement);

  bool IsGrounded() const { return _isGrounded; }  // at the end of the last move, whichever way that went
  Vec3 Velocity() const { return _velocity; }      // of the last move

  Vec3 Center() const { return _center; }
  float Radius() const { return _radius; }
  float Height() const { return _height; }                    // with both round ends
  float StepOffset() const { return _stepOffset; }            // the highest step that it climbs
  float SlopeLimit() const { return _slopeLimit; }            // in degrees, the steepest ground that it stands on
  float SkinWidth() const { return _skinWidth; }              // how far it stays away from other things
  float MinMoveDistance() const { return _minMoveDistance; }  // shorter moves only resolve overlaps and set IsGrounded
  void SetCenter(Vec3 center) {
    _center = center;
    Reshape();
  }
  void SetRadius(float radius) {
    _radius = radius;
    Reshape();
  }
  void SetHeight(float height) {
    _height = height;
    Reshape();
  }
  void SetStepOffset(float height) { _stepOffset = height; }

  void Describe(Fields& f) override;

 private:
  Solid MakeSolid(Vec3 scale) const override;
  Pose Standing() const override;
  void TellOf(const Walk& walk);

  Vec3 _center, _velocity;
  float _radius = 0.5f, _height = 2, _stepOffset = 0.3f, _slopeLimit = 45, _skinWidth = 0.01f, _minMoveDistance = 0;
  bool _isGrounded = false;
};
