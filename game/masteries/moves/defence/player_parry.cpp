#include "game/masteries/moves/defence/player_parry.hpp"

#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerParry);

namespace {
using Hand = WeaponData::Hand;

AnimationData CuttingIn(Name state, float exitTime) {
  return {.Animation = state,
          .LockLayer = true,
          .CrossFade = 0.1f,
          .ExitFixedTimeOffset = exitTime,
          .IgnoreLocked = true,
          .TransitionToSelf = true};
}

Task<> HitStop(CharacterAnimator& animator, float seconds) {
  animator.SpeedScaler.Set("parry", 0);
  Finally resume{[&] { animator.SpeedScaler.Remove("parry"); }};
  co_await Wait::Seconds(seconds, &animator);
}
}  // namespace

void PlayerParry::OnFirstFrame() {
  PlayerHeavyActions& actions = _player->Attacker().HeavyActions();
  actions.Moves(HeavyMove::Parry).Set(this, &PlayerParry::TryParry);
  actions.RiposteParries.Set(this, &PlayerParry::TryParryRiposte);

  _player->Health()->DamageValidation.Add(DamageValidationId::Parry, this, &PlayerParry::GuardParriedStrike);
  _player->RiposteIncoming.Add(this, [this](IncomingRiposte& riposte) { _incomingRiposte = &riposte; });
  for (const Ref<ADot>& dot : _player->AllDots())
    dot->Validate.Add(this, [this, dot](ADot::ValidationArgs& start) {
      if (!_guards.IsEmpty() && IsGuardedFrom(DamageOrigin::RootOf(dot->Damager()))) start.CanStart = false;
    });
}

bool PlayerParry::TryParry(PlayerAttackStart& start) {
  const auto window = Window();
  const auto hand = ParryingHand();
  if (!window || !hand) return false;
  const auto strike = IncomingStrike(*window, false, true);
  if (!strike || !Parry(*strike->Attacker, *hand, strike->TimeToHit)) return false;
  start.Cancel();
  return true;
}

bool PlayerParry::TryParryRiposte(bool isParryPress) {
  const Ptr<IncomingRiposte> riposte = std::exchange(_incomingRiposte, nullptr);
  if (!isParryPress || !riposte || !riposte->CanBeParried()) return false;
  const Ref<AI> attacker = riposte->Attacker.As<AI>();
  if (!attacker || !CanParry(*attacker)) return false;

  const auto window = Window(), timeToHit = TryGetTimeToHit(*attacker);
  const auto hand = ParryingHand();
  if (!window || !hand || !timeToHit || *timeToHit > *window) return false;
  // Set before Parry() changes the hero's animation state: the riposte notices the change at once, and then reads
  // IsParried.
  riposte->IsParried = true;
  return riposte->IsParried = Parry(*attacker, *hand, *timeToHit);
}

std::optional<float> PlayerParry::Window() const {
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  if (!warfare || !warfare->Parry->IsActive()) return std::nullopt;
  return warfare->ParryWindow(_player->Equipment().IsDual() && Parries(Hand::Right) && Parries(Hand::Left));
}

bool PlayerParry::Parries(Hand hand) const {
  PlayerEquipment& equipment = _player->Equipment();
  const IEquipmentSlot* slot = hand == Hand::Right ? equipment.ActiveRightArmSlot() : equipment.ActiveLeftArmSlot();
  const auto blade = slot ? slot->Instance().As<MeleeWeapon>() : nullptr;
  return blade && blade->Data() && !blade->Data()->IsShield() && !blade->Data()->IsRanged();
}

std::optional<Hand> PlayerParry::ParryingHand() const {
  for (Hand hand : {Hand::Right, Hand::Left})
    if (Parries(hand)) return hand;
  return std::nullopt;
}

bool PlayerParry::CanParry(const AI& enemy) { return enemy.CanBeParried() && !enemy.IsBoss(); }

std::optional<PlayerParry::Incoming> PlayerParry::IncomingStrike(float window, bool fromAnySide,
                                                                 bool parriableOnly) const {
  Incoming soonest{nullptr, window};
  for (const Ref<AI>& enemy : AI::Instances()) {
    if (!enemy || (parriableOnly && !CanParry(*enemy)) || !IsFacingEachOther(*enemy, fromAnySide)) continue;
    if (const auto time = TryGetTimeToHit(*enemy); time && *time <= soonest.TimeToHit) soonest = {enemy, *time};
  }
  return soonest.Attacker ? std::optional(soonest) : std::nullopt;
}

bool PlayerParry::IsFacingEachOther(const AI& enemy, bool fromAnySide) const {
  if (!enemy.Running() || !enemy.Health()->IsAlive() || enemy.Faction() == Faction::Humans ||
      enemy.IsFrozenOrPetrified())
    return false;
  const Vec3 offset = Flat(enemy.Tf().Position() - Tf().Position()), direction = Normalized(offset);
  return LengthSquared(offset) <= _reach * _reach && (fromAnySide || Dot(direction, AttackDirection()) >= _frontDot) &&
         -Dot(direction, Normalized(Flat(enemy.Tf().Forward()))) >= _frontDot;
}

// The direction to the hero's target, since an attack would turn him there; without a target, where he looks.
Vec3 PlayerParry::AttackDirection() const {
  const Ref<Collider> target = _player->TargetFinder().CurrentTargetCollider();
  const Vec3 toTarget = target ? Flat(target->Tf().Position() - Tf().Position()) : Vec3::Zero;
  return Normalized(LengthSquared(toTarget) > 0.01f ? toTarget : Flat(Tf().Forward()));
}

bool PlayerParry::Parry(AI& attacker, Hand hand, float timeToHit) {
  const Name state = hand == Hand::Left ? _leftHandState : _rightHandState;
  if (!_player->Animator()->Play(CuttingIn(state, _exitTime))->EntranceSuccess()) return false;
  _player->Mover().RotateToTarget(&attacker.Tf());
  Clash(&attacker, timeToHit).Detach();
  return true;
}

Task<> PlayerParry::Clash(Ref<AI> attacker, float timeToHit) {
  Guard(*attacker, timeToHit + _guardAfterHit);
  co_await Wait::Seconds(timeToHit, this);
  if (!_player->Health()->IsAlive() || !attacker || !attacker->Health()->IsAlive()) co_return;

  const Vec3 point = Lerp(Tf().Position(), attacker->Tf().Position(), 0.5f) + Vec3::Up * _clashHeight;
  SoundManager::PlaySfx(_sound, point).Detach();
  SpawnSparks(point).Detach();
  DamagePopup::Spawn(point, LocString("Mastery", "Warfare-Parry-Name"), _popupColor);
  Stagger(*attacker);
  HitStop(*_player->Animator(), _hitStop).Detach();
  HitStop(*attacker->Animator(), _hitStop).Detach();
  Parried.RaiseLogged(*attacker);
}

Task<> PlayerParry::SpawnSparks(Vec3 point) {
  if (!_sparks.IsSet()) co_return;
  if (const auto sparks = co_await Assets::Spawn(_sparks.Key(), Place::At(point))) sparks->Destroy(_sparksLifetime);
}

void PlayerParry::Guard(AI& attacker, float seconds) {
  _guards.RemoveIf([](const Ref<AI>& enemy, double until) { return !enemy || until < Time::Now(); });
  double& until = _guards[&attacker];
  until = std::max(until, Time::Now() + seconds);
}

bool PlayerParry::IsGuardedFrom(Ref<SceneObject> source) const {
  const Ref<AI> enemy = source ? source->FindAbove<AI>() : nullptr;
  const double* until = enemy ? _guards.Find(enemy) : nullptr;
  return until && *until >= Time::Now();
}

void PlayerParry::GuardParriedStrike(DamageValidationEventArgs& hit) const {
  if (!IsGuardedFrom(hit.Owner) || (hit.Damager && hit.Damager->Find<Projectile>())) return;
  hit.ModifiedDamage = 0;
  hit.CustomData.Add(AttackParriedEventTag{});
}

void PlayerParry::StopStrike(const AI& attacker) {
  if (!attacker.Equipment()) return;
  for (const IEquipmentSlot* slot : attacker.Equipment()->WeaponSlots())
    if (const auto weapon = slot->Instance().As<Weapon>()) weapon->StopAttack();
}

void PlayerParry::Stagger(AI& attacker) const {
  if (attacker.IsBoss()) return;
  StopStrike(attacker);
  if (attacker.Animator()->Animator().HasState(0, _staggerState))
    attacker.Animator()->Play(CuttingIn(_staggerState, _staggerExitTime));
  else
    attacker.Flinch(&Object());
}

bool PlayerParry::IsStanceBroken(const AI& enemy) const {
  return enemy.Animator() && enemy.Animator()->Animator().Current(0).Is(_staggerState);
}

void PlayerParry::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("reach", _reach);
  f("frontDot", _frontDot);
  f("guardAfterHit", _guardAfterHit);
  f("leftHandState", _leftHandState);
  f("rightHandState", _rightHandState);
  f("exitTime", _exitTime);
  f("staggerState", _staggerState);
  f("staggerExitTime", _staggerExitTime);
  f("sound", _sound);
  f("sparks", _sparks);
  f("sparksLifetime", _sparksLifetime);
  f("clashHeight", _clashHeight);
  f("hitStop", _hitStop);
  f("popupColor", _popupColor);
}
