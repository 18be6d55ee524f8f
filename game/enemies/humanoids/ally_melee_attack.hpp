// The blows of characters who fight with the hero's own moves: a kick at a raised shield, an attack with two weapons at
// once, a swing of one weapon, or a punch.
#pragma once
#include <array>
#include <optional>

#include "game/combat/weapons/weapon_data.hpp"
#include "game/enemies/framework/ai.hpp"

class DualStanceTables;
class MeleeAttacker;
struct DualAttack;

// A member of the controller, whose attack state calls Attack and then waits while IsAttacking.
class AllyMeleeAttack : public Entity {
 public:
  using Hand = WeaponData::Hand;
  static constexpr float KickChance = 0.25f, KickReach = 1.5f;
  static constexpr Name KickState = "Armed-Attack-Kick-L1";

  struct Setup {
    Ref<AI> Owner;
    Ref<MeleeAttacker> Attacker;  // finds whom a weapon hits, and deals kicks and fists itself
    Ref<WeaponData> UnarmedWeapon;
    Ref<DualStanceTables> DualTables;
    std::optional<LayerMask> AllyLayers;  // if set, what he hits while on the hero's side; by default his foes
    Callback<void()> Shout;
  };
  AllyMeleeAttack(const Entity* whole, Setup setup);

  void Attack(Ref<SceneObject> target);
  bool IsAttacking() const { return _isAttacking; }
  Hand LastHand = Hand::Right;
  std::optional<LayerMask> TargetLayers() const;

  struct Move {
    Hand Leading;
    const DualAttack* Dance;  // null: one weapon strikes
  };
  static Move Pick(Ref<DualStanceTables> tables, Ref<WeaponData> right, Ref<WeaponData> left, bool isDual, int turn);
  static bool ShouldKick(const CharacterBase& target, const SceneObject& attacker, float roll);
  static AnimationTags TagsOf(Ref<Weapon> weapon, Name animation, AnimationTags::Tag extraTags);

 private:
  struct Strike {  // of one weapon, or of a fist
    Ref<::Weapon> Weapon;
    std::span<const Name> AttackEvents, HitEvents;
    bool HasStarted = false, HasHit = false;
  };
  struct Swinging : Shared {
    Name Animation;
    float ExitTime = 0;
    AnimationTags::Tag ExtraTags = AnimationTags::Tag::None;
    std::vector<Strike> Strikes;
    Ptr<ITransitionResult> Transition;
    bool IsOver = false;
  };

  void Dance(const DualAttack& move);
  void SwingOne(Hand hand);
  Task<> Swing(Ptr<Swinging> swing, Hand hand);
  void StartSwing(Swinging& swing, Strike& strike);
  void Hit(Swinging& swing, Strike& strike);
  Task<> ReleaseAtExitTime(Ptr<Swinging> swing);
  Task<> Kick();
  Ptr<ITransitionResult> Begin(Name animation, Hand hand);
  void HitWith(Ref<Weapon> weapon);

  Ref<Weapon> WeaponIn(Hand hand) const;
  Ref<Weapon> NextWeapon(Hand& hand) const;
  bool HoldsTwo() const;

  Setup _setup;
  int _turn = 0, _unarmedAnimationIndex = -1;
  bool _isAttacking = false;
};
