// How giants strike: chains of blows, in which a weapon and the volumes of the body hit together.
#pragma once
#include "game/combat/damage/animation_tags.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/controller/tools/strikes.hpp"

class ImpulseSource;
class ParticleSystem;

// The weapon and the hit volumes of a giant, and how often it attacks. A member of its controller.
struct HeavyArms {
  ::Attackers Attackers;  // chosen by the integer of a blow's event
  Ref<MeleeWeapon> Weapon;
  Ref<ImpulseSource> CameraShaker;
  std::vector<Ref<ParticleSystem>> GroundHitParticles;  // each object is named after the integer of its blow
  RangedFloat AttackRate{2, 5};                         // seconds from one attack to the next
  float MinAttackCooldown = 0;                          // least length of the next pause, after a full chain

  void Describe(Fields& f);
  void TakeUp(SceneObject& giant) const;  // initialises the weapon, which no slot holds
  float NextPause();
  bool ShakeGround(const AnimationEvent& blow) const;  // returns whether it raised dust too
};

// Each time this state is entered, Choose() begins a chain of blows or a single blow.
class EnemyController::ComboAttack : public MeleeAttack {
 public:
  ComboAttack(HeavyArms& arms, Name hitEvent) : _arms(arms), _hitEvent(hitEvent) {}
  void Enter(StateBase* lastState) override;

 protected:
  using Tag = AnimationTags::Tag;
  struct Combo {
    AnimationList Blows;  // the first one or more of them are played
    Tag Throws = Tag::None;
    float Overlap = 0;  // ExitFixedTimeOffset of each blow except the last, see AnimationData
    float LastOverlap = 0;
    float NextFade = AnimationData::DefaultCrossFade;  // into every blow except the first
  };

  virtual void Choose() = 0;  // must call Begin; called again in the next update if the animator refused a single blow
  void Begin(const Combo& combo) { Play(combo).Detach(); }
  void Begin(Name blow, Tag throws, float turnSeconds) { Play(blow, throws, turnSeconds).Detach(); }

  virtual int Length(int most) const { return Random::Int(0, most) + 1; }
  int LengthWhenHurt(int most) const;  // longer below 60 % of its health, and again below 40 %
  virtual float OverlapAfter(const Combo& combo, int blow, int count) const {
    return blow + 1 < count ? combo.Overlap : combo.LastOverlap;
  }
  virtual float TurnSeconds() const { return QuickTurnSeconds; }
  virtual void OnBlow(int /*index*/) {}  // called when a blow begins

 private:
  StateBase* Act() override;
  Task<> Play(Combo combo);
  Task<> Play(Name blow, Tag throws, float turnSeconds);
  Ptr<ITransitionResult> Strike(const AnimationData& request, Tag throws, float turnSeconds);
  void Hit(int id, const AnimationTags& tags);

  HeavyArms& _arms;
  const Name _hitEvent;
  int _visit = 0;  // counts how often the state was entered: an old chain of blows must not end a new visit
  bool _isStriking = false, _exit = false;
  MeleeAttacker::HitSet _struck;
};

// Stands in front of the target until it may strike again.
class EnemyController::ComboBattle : public TimedBattle {
 public:
  explicit ComboBattle(HeavyArms& arms) : TimedBattle({}), _arms(arms) {}

 protected:
  StateBase* Fight(float distance) override;

 private:
  float NextPause() override { return _arms.NextPause(); }
  HeavyArms& _arms;
};
