/*
 * Turns each call of Attack into one blow: a kick, a dance of two weapons, or a swing of one
 * weapon or fist. Each kind passes through Begin, which locks the animation and raises
 * _isAttacking. From then on animation events drive the blow: attack events open a weapon's swing,
 * and hit events deal the damage, once for each strike. The state of a swing is a shared Swinging,
 * used by the routine Swing, its event handlers and ReleaseAtExitTime. The last of these may free
 * the fighter before the animation ends, so a new blow can begin while the old one fades.
 */
#include "game/enemies/humanoids/ally_melee_attack.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/masteries/warfare/dual_stance_tables.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attack_start.hpp"

namespace {
constexpr Name AttackEvents[]{"attack", "attack-left", "attack-right"};
constexpr Name HitEvents[]{"hit", "Hit", "hit-left", "hit-right"};
constexpr Name RightAttackEvents[]{"attack", "attack-right"}, RightHitEvents[]{"hit", "Hit", "hit-right"};
constexpr Name LeftAttackEvents[]{"attack-left"}, LeftHitEvents[]{"hit-left"};
constexpr float AttackWindowSeconds = 1, TurnToTargetSeconds = 0.25f;

Ref<WeaponData> DefinitionOf(Ref<Weapon> weapon) { return weapon ? weapon->Data() : nullptr; }
}  // namespace

AllyMeleeAttack::AllyMeleeAttack(const Entity* whole, Setup setup) : Entity(whole), _setup(std::move(setup)) {
  // Damages that the attacker already has are kept. The fists' own are filled in just where there
  // are none.
  if (!_setup.UnarmedWeapon || !_setup.Attacker->Damages.empty()) return;
  const std::span<const DamagePair> fists = _setup.UnarmedWeapon->BaseDamage();
  _setup.Attacker->Damages.assign(fists.begin(), fists.end());
}

std::optional<LayerMask> AllyMeleeAttack::TargetLayers() const {
  // Asked anew at each hit, so a change of sides counts from the next hit on.
  return _setup.Owner->Faction() == Faction::Humans ? _setup.AllyLayers : std::nullopt;
}

void AllyMeleeAttack::Attack(Ref<SceneObject> target) {
  const Ref<CharacterBase> foe = target ? target->Find<CharacterBase>() : nullptr;
  if (foe && ShouldKick(*foe, _setup.Owner->Object(), Random::Value())) {
    Kick().Detach();
    return;
  }
  const Ref<WeaponData> right = DefinitionOf(WeaponIn(Hand::Right)), left = DefinitionOf(WeaponIn(Hand::Left));
  // A kick has returned before this, so it doesn't use up a turn, and the hands or dances go on in
  // their order.
  const Move move = Pick(_setup.DualTables, right, left, HoldsTwo(), _turn++);
  if (move.Dance)
    Dance(*move.Dance);
  else
    SwingOne(move.Leading);
}

// A dance needs two weapons of the same family and a table with moves for it. With three moves,
// turn 4 gives move 1. Otherwise two weapons take turns, right on even turns and left on odd ones,
// and a single weapon leads with the right hand.
AllyMeleeAttack::Move AllyMeleeAttack::Pick(Ref<DualStanceTables> tables, Ref<WeaponData> right, Ref<WeaponData> left,
                                            bool isDual, int turn) {
  const DualStanceFamily family = DualStanceFamilyOf(right.Get());
  const bool isPair = isDual && family != DualStanceFamily::None && family == DualStanceFamilyOf(left.Get());
  const DualAttacks dance = tables && isPair ? tables->DanceOf(right.Get(), PlayerAttackKind::Combo) : DualAttacks();
  if (!dance.empty()) return {Hand::Right, &dance[size_t(turn) % dance.size()]};
  return {isDual && turn % 2 == 1 ? Hand::Left : Hand::Right, nullptr};
}

bool AllyMeleeAttack::ShouldKick(const CharacterBase& target, const SceneObject& attacker, float roll) {
  const Ref<IEquipment> equipment = target.Find<IEquipment>();
  // The roll comes from the caller, so the outcome depends on the arguments alone. A roll of 0.25
  // or more means no kick.
  if (roll >= KickChance || !equipment || !equipment->IsShielded()) return false;
  if (!target.Animator() || target.Animator()->IsNot("blocking")) return false;
  const Vec3 offset = Flat(attacker.Tf().Position() - target.Tf().Position());
  // The sign of the product is enough, so the offset needs no normalizing. An attacker one step
  // ahead of the target gives a positive value and may kick; one behind gives a negative value, as
  // the shield doesn't face him.
  return Length(offset) <= KickReach && Dot(target.Tf().Forward(), offset) > 0;
}

AnimationTags AllyMeleeAttack::TagsOf(Ref<Weapon> weapon, Name animation, AnimationTags::Tag extraTags) {
  const Ref<WeaponData> definition = DefinitionOf(weapon);
  AnimationTags tags = definition ? definition->TagsOf(animation) : AnimationTags{};
  tags.Tags = tags.Tags | extraTags;
  return tags;
}

Ref<Weapon> AllyMeleeAttack::WeaponIn(Hand hand) const {
  NpcEquipment& equipment = *_setup.Owner->Equipment();
  return (hand == Hand::Right ? equipment.RightArm() : equipment.LeftArm()).Model<Weapon>();
}

// Two shields count as two weapons too.
bool AllyMeleeAttack::HoldsTwo() const {
  NpcEquipment& equipment = *_setup.Owner->Equipment();
  const Ref<WeaponData> right = equipment.RightArm().Data().As<WeaponData>();
  // The last comparison keeps one shield that is found in both arms from counting as two.
  return equipment.IsDual() ||
         (equipment.IsShielded() && right && right->IsShield() && WeaponIn(Hand::Left) != WeaponIn(Hand::Right));
}

// May change the caller's hand. If that hand is empty and he isn't dual, the left is tried. A
// weapon without light attacks for the hand gives null, which means fists, and the hand goes back
// to the right.
Ref<Weapon> AllyMeleeAttack::NextWeapon(Hand& hand) const {
  if (!WeaponIn(hand) && !_setup.Owner->Equipment()->IsDual()) hand = Hand::Left;
  const Ref<Weapon> weapon = WeaponIn(hand);
  const Ref<WeaponData> definition = DefinitionOf(weapon);
  if (definition && !definition->AttackAnimations(hand, WeaponData::AttackType::Light).empty()) return weapon;
  hand = Hand::Right;
  return nullptr;
}

void AllyMeleeAttack::Dance(const DualAttack& move) {
  const Ptr<Swinging> swing = Make<Swinging>();
  swing->Animation = move.State;
  swing->ExitTime = move.ExitTime;
  swing->ExtraTags = move.Tags;
  // Each weapon listens to the events of its own side, so the two can strike at different moments
  // of one animation.
  swing->Strikes = {{WeaponIn(Hand::Right), RightAttackEvents, RightHitEvents},
                    {WeaponIn(Hand::Left), LeftAttackEvents, LeftHitEvents}};
  Swing(swing, Hand::Right).Detach();
}

void AllyMeleeAttack::SwingOne(Hand hand) {
  const Ptr<Swinging> swing = Make<Swinging>();
  const Ref<Weapon> weapon = NextWeapon(hand);
  if (weapon) {
    const WeaponData& definition = *weapon->Data();
    swing->Animation = weapon->GetNextAnimation(hand, WeaponData::AttackType::Light);
    swing->ExitTime =
        hand == Hand::Left ? definition.AnimationExitTimeLeftHand() : definition.AnimationExitTimeRightHand();
  } else {
    const Ref<WeaponData> fists = _setup.UnarmedWeapon;
    const WeaponData::Names punches = fists ? fists->RightHandAttackAnimations() : WeaponData::Names();
    // Nothing has been begun here, so _isAttacking stays false and nobody waits for a blow that
    // doesn't come.
    if (punches.empty()) return;
    // The index starts at -1, so the first punch is number 0. With three punches it runs 0, 1, 2,
    // 0.
    _unarmedAnimationIndex = (_unarmedAnimationIndex + 1) % int(punches.size());
    swing->Animation = punches[size_t(_unarmedAnimationIndex)];
    swing->ExitTime = fists->AnimationExitTimeRightHand();
  }
  // A single weapon or fist answers to the events of both sides, whichever the animation sends.
  // The flags of the Strike let the first of each kind count.
  swing->Strikes = {{weapon, AttackEvents, HitEvents}};
  Swing(swing, hand).Detach();
}

Ptr<ITransitionResult> AllyMeleeAttack::Begin(Name animation, Hand hand) {
  CharacterAnimator& animator = *_setup.Owner->Animator();
  const Ptr<ITransitionResult> blow = animator.Play({.Animation = animation, .LockLayer = true, .CrossFade = 0.1f});
  // A refused animation must leave before the flag below is set, or the caller would wait for a
  // blow that never began.
  if (!blow->EntranceSuccess()) return nullptr;
  animator.Play({.Layer = 1, .Animation = "None", .CrossFade = 0.02f});
  _isAttacking = true;
  LastHand = hand;
  if (_setup.Shout) _setup.Shout();
  _setup.Owner->RotateToTarget(TurnToTargetSeconds);
  return blow;
}

Task<> AllyMeleeAttack::Swing(Ptr<Swinging> swing, Hand hand) {
  const Ptr<ITransitionResult> blow = Begin(swing->Animation, hand);
  if (!blow) co_return;
  swing->Transition = blow;
  Swinging& held = *swing;  // the handlers are removed when it is destroyed
  // The handlers keep references to the elements of Strikes, so the list must not grow or shrink
  // from here on.
  for (Strike& strike : held.Strikes) {
    for (Name event : strike.AttackEvents)
      blow->SubscribeForEvent(event, &held, [this, &held, &strike] { StartSwing(held, strike); });
    for (Name event : strike.HitEvents)
      blow->SubscribeForEvent(event, &held, [this, &held, &strike] { Hit(held, strike); });
  }
  co_await blow->ExitSuccess();

  // If the blow was released at its exit time, the next one may have begun already: don't stop that.
  if (std::exchange(swing->IsOver, true)) co_return;
  // A blow that was cut short before its hit may have left a weapon's swing open.
  for (const Strike& strike : swing->Strikes)
    if (strike.Weapon) strike.Weapon->StopAttack();
  _isAttacking = false;
}

void AllyMeleeAttack::StartSwing(Swinging& swing, Strike& strike) {
  if (swing.IsOver || std::exchange(strike.HasStarted, true) || !strike.Weapon) return;
  strike.Weapon->StartAttack(AttackWindowSeconds, WeaponData::AttackType::Light, nullptr, {}, {},
                             TagsOf(strike.Weapon, swing.Animation, swing.ExtraTags));
}

void AllyMeleeAttack::Hit(Swinging& swing, Strike& strike) {
  if (swing.IsOver || std::exchange(strike.HasHit, true)) return;
  const Ptr<Swinging> held = &swing;  // keeps it alive: a blocked blow ends the routine that owns it
  // Opens the swing if the animation sent no attack event before its hit. Otherwise HasStarted
  // makes this do nothing.
  StartSwing(swing, strike);
  HitWith(strike.Weapon);
  if (strike.Weapon) strike.Weapon->StopAttack();
  // In a dance the first hit finds the other strike still open and releases nothing; the second
  // one does. A single weapon is released after its one hit.
  if (std::ranges::all_of(swing.Strikes, &Strike::HasHit)) ReleaseAtExitTime(held).Detach();
}

Task<> AllyMeleeAttack::ReleaseAtExitTime(Ptr<Swinging> swing) {
  if (!co_await swing->Transition->WaitForExitTime(swing->ExitTime)) co_return;
  // Has to be set before the lock is lifted: Swing reads it when the old animation ends, and must
  // then leave the flag and weapons of the next blow alone.
  swing->IsOver = true;
  _setup.Owner->Animator()->SetLocked(false);
  _isAttacking = false;
}

// Without a weapon the attacker itself hits. A weapon that is no MeleeWeapon deals nothing here.
void AllyMeleeAttack::HitWith(Ref<Weapon> weapon) {
  if (!weapon)
    _setup.Attacker->HitColliders({.TargetLayers = TargetLayers()});
  else if (const Ref<MeleeWeapon> blade = weapon.As<MeleeWeapon>())
    EnemyController::MeleeAttack::HitWith(*_setup.Attacker, *blade, TargetLayers());
}

Task<> AllyMeleeAttack::Kick() {
  const Ptr<ITransitionResult> kick = Begin(KickState, Hand::Left);
  if (!kick) co_return;
  // Listens to all events and picks out the hits by name. The flag lives in the handler, so each
  // kick starts with a fresh one and lands once. There is no early release: the fighter is busy
  // until the animation ends.
  kick->SubscribeForEvent(this, [this, hasHit = false](const AnimationEvent& event) mutable {
    if (!Contains(HitEvents, event.Text) || std::exchange(hasHit, true)) return;
    // Made at the moment of the hit, so it carries the direction he faces then, after any turn
    // towards the target.
    const Any tag = Make<KickAttackTag>(_setup.Owner->Tf().Forward());
    _setup.Attacker->HitColliders({.TargetLayers = TargetLayers(), .CustomData = tag});
  });
  co_await kick->ExitSuccess();
  _isAttacking = false;
}
