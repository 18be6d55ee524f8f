// An axe that flies: it sticks by its edge, in flesh, shields and soft ground, and bounces off everything else.
#pragma once
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/powers/amazons/amazons_throw.hpp"
#include "game/mechanics/powers/amazons/axe_shape.hpp"

class IEquipmentSlot;
class ProjEx_Stuckable;

// Added to the projectile's object. The projectile itself flies and deals the damage; once it has stopped, this
// component moves the axe.
class ThrownAxe : public Component, public IStuckInBody {
 public:
  static constexpr float MaxSink = 0.6f;  // metres that the axe moves on to a shield's surface, or towards a bone
  // An edge that misses a shield by up to MaxRimSlide metres is moved onto it, RimMargin metres inside its rim.
  static constexpr float MaxRimSlide = 0.15f, RimMargin = 0.02f;
  static constexpr float GroundSlope = 0.6f;  // the smallest normal.Y of ground on which the axe doesn't slide
  static constexpr float SlideFriction = 2, RestSpeed = 0.5f, MaxFallTime = 4;

  struct Aim {
    Vec3 Point;
    Ref<AI> Target;    // may be null
    LayerMask Ground;  // on which it can come to lie
  };
  static ThrownAxe& Launch(::Projectile& projectile, const Transform& model, UM_AmazonSagarides_AmazonsThrow& power,
                           const Aim& aim);

  enum class State { Flying, Stuck, Falling, Lying };
  State Now() const { return _state; }
  Vec3 Center() const { return Tf().ToWorld(_projectile->SpinCenter); }
  const AxeShape& Shape() const { return _shape; }

  void OnFrame() override;
  void OnLateFrame() override;

 private:
  struct Impact {
    HitInfo Hit;
    Vec3 Velocity;
    bool WithEdge = false;
    Vec3 Way(Vec3 fallback) const {
      constexpr float StandingSquared = 1e-6f;
      return LengthSquared(Velocity) > StandingSquared ? Normalized(Velocity) : fallback;
    }
  };
  void Begin(::Projectile& projectile, const Transform& model, UM_AmazonSagarides_AmazonsThrow& power, const Aim& aim);
  float SpinFor(const Aim& aim, Vec3 axis, Vec3 velocity) const;
  void OnHit(const HitInfo& hit);
  void Settle(const Impact& impact);
  void IgnoreTheStruck(const HitInfo& hit);

  bool TryStick(const Impact& impact);
  static bool CanTakeTheBlade(const HitInfo& hit);
  static std::optional<HitInfo> TryFindShield(const Impact& impact);
  bool TryStickInShield(const Impact& impact, const HitInfo& caught);
  void StickInBody(CharacterBase& body, Vec3 point);
  void StickInGround(const Impact& impact);
  void HoldOnTo(Transform& part, CharacterBase& body);
  void LetGo();

  void Bounce(const Impact& impact);
  void StartFall(Vec3 velocity, Vec3 spin);
  void Fall(float seconds);
  void Slide(const CastHit& slope, float seconds);
  void Lie(const CastHit& ground);
  void MoveBy(Vec3 way) { Tf().SetPosition(Tf().Position() + way); }

  Ptr<UM_AmazonSagarides_AmazonsThrow> _power;
  Ref<::Projectile> _projectile;
  Ref<ProjEx_Stuckable> _stuckable;
  AxeShape _shape;
  LayerMask _ground;
  State _state = State::Flying;
  std::optional<Impact> _impact;  // the hit of this frame, if there was one
  Subscription _shieldWatch;

  Vec3 _fallVelocity, _fallSpin;  // the spin's direction is its axis, its length radians a second
  float _fallTime = 0;
};
