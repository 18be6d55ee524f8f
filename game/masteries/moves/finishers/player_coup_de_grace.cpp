/*
 * Lets the hero finish off an enemy lying on the ground with one heavy attack. TryCoupDeGrace()
 * finds the victim, starts the animation and cancels the ordinary attack; Finish() then holds the
 * victim still, while Approach() moves the hero beside him and Strike() lands the blow on the
 * animation's "hit" event. _isStriking spans that whole time and blocks both a second attempt and
 * the glow. Everything that Finish() holds is released when it ends, however it ends.
 */
#include "game/masteries/moves/finishers/player_coup_de_grace.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/physics/physics.hpp"
#include "game/animation/character_animator.hpp"
#include "game/animation/mirrored_state.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/finishers/precise_blow.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_hit_tags.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerCoupDeGrace);

namespace {
constexpr Name HoldKey = "coup-de-grace";
constexpr float SameSpot = 0.01f;

Vec3 ChestOf(const AI& enemy) {  // the point of the ground below the enemy's chest
  const Ref<SceneObject> chest = enemy.Animator()->Animator().Bone(HumanBone::Chest);
  const Vec3 place = enemy.Tf().Position();
  // The height comes from the enemy's own position, so a raised chest doesn't lift the spot.
  // Without a chest bone, that position stands in for the chest.
  return chest ? Vec3{chest->Tf().Position().X, place.Y, chest->Tf().Position().Z} : place;
}

// Where the hero stands for the blow, `distance` metres from the enemy's chest: at right angles to the body, on the
// side of `from`. If the enemy isn't stretched out, it is straight towards `from`.
Vec3 SpotBeside(const AI& lying, Vec3 from, float distance) {
  constexpr float Stretched = 0.3f;
  const Vec3 chest = ChestOf(lying), body = Flat(chest - lying.Tf().Position()), toHero = Flat(from - chest);
  // With the chest less than 0.3 from the enemy's origin, the body gives no clear direction. If
  // the hero also stands right on the chest, there is no direction at all and he stays where he
  // is.
  if (Length(body) < Stretched) return Length(toHero) > SameSpot ? chest + Normalized(toHero) * distance : from;
  const Vec3 side = Normalized(Cross(Vec3::Up, body));
  // The sign of the dot product picks the hero's side. For a body along +Z, `side` is +X; a hero
  // at X = -2 from the chest gives -2, so he is placed at -distance.
  return chest + side * (Dot(side, toHero) < 0 ? -distance : distance);
}

Ptr<RogueMastery_CoupDeGrace> CoupDeGraceNode() {  // null until it is learned
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  return rogue && IsLearned(rogue->CoupDeGrace) ? rogue->CoupDeGrace : nullptr;
}
}  // namespace

void PlayerCoupDeGrace::OnFirstFrame() {
  _player->Attacker().HeavyActions().Moves(HeavyMove::CoupDeGrace).Set(this, &PlayerCoupDeGrace::TryCoupDeGrace);
  // A share of 1 ignores the armour completely, but only for hits with this move's tag.
  _player->ArmourBypass["PlayerCoupDeGrace"] = [](const DamageValidationEventArgs& hit) {
    return hit.CustomData.Has<CoupDeGraceHitTag>() ? 1.f : 0.f;
  };
}

bool PlayerCoupDeGrace::IsLying(Name state, float normalizedTime, std::span<const LyingWindow> windows) {
  const auto window = std::ranges::find(windows, state, &LyingWindow::State);
  return window != windows.end() && window->From <= normalizedTime && normalizedTime <= window->To;
}

// Being knocked down isn't enough, since that may include falling or getting up; the animation
// must also be inside one of the windows.
bool PlayerCoupDeGrace::IsLyingEnemy(const AI& enemy) const {
  if (!MasteryTargeting::IsEnemy(&enemy) || !enemy.IsKnockedDown() || enemy.IsFrozenOrPetrified()) return false;
  const auto animator = enemy.Animator();
  return animator &&
         IsLying(animator->GetCurrentAnimation(), animator->Animator().Current(0).NormalizedTime, _lyingWindows);
}

// A locked enemy is preferred, but if he isn't lying within reach, the nearest lying enemy in
// front is taken instead.
Ref<AI> PlayerCoupDeGrace::LyingTarget(float reach) const {
  auto isInReach = [&](const AI& enemy) {
    return IsLyingEnemy(enemy) && MasteryTargeting::InBodyReach(*_player, enemy, reach);
  };
  const Ref<AI> locked = MasteryTargeting::LockedEnemy(*_player);
  return locked && isInReach(*locked) ? locked : MasteryTargeting::NearestInFront(*_player, _frontDot, isInReach);
}

bool PlayerCoupDeGrace::FinishesQuietly(Ref<const WeaponData> weapon) {
  return RogueMasteryData::IsShortBlade(weapon.Get());
}

Name PlayerCoupDeGrace::StrikeOf(const WeaponData& weapon, WeaponData::Hand hand) const {
  // The two-handed blow is tested first and has no mirrored form, so the hand doesn't matter for
  // it.
  if (weapon.IsThoHandedOnly()) return _twoHandedBlow;
  return MirroredState::Of(PlayerExecution::FinishesWithBlows(&weapon) ? _blow : _stab, hand == WeaponData::Hand::Left);
}

// The tests and the start of the animation come before any change to the attack, so returning
// false leaves it intact for other moves.
bool PlayerCoupDeGrace::TryCoupDeGrace(PlayerAttackStart& start) {
  const auto node = _isStriking ? nullptr : CoupDeGraceNode();
  const auto weapon = start.Weapon.As<MeleeWeapon>();
  if (!node || !weapon || !FinishesWith(weapon->Data(), _player->Attacker().IsUnarmed(weapon))) return false;
  const Ref<AI> victim = LyingTarget(node->Reach);
  if (!victim) return false;
  const auto strike = _player->Animator()->Play({.Animation = StrikeOf(*weapon->Data(), start.Hand),
                                                 .LockLayer = true,
                                                 .CrossFade = _crossFade,
                                                 .ExitFixedTimeOffset = _exitTime,
                                                 .IgnoreLocked = true});
  // Only an animation that really started may cancel the attack; otherwise the hero would do
  // nothing at all.
  if (!strike->EntranceSuccess()) return false;
  _execution->Finishing.RaiseGuarded(*victim, start);
  start.Cancel();
  Blow blow{.Victim = victim, .Weapon = weapon, .DamageScale = start.DamageScale * node->DamageScale()};
  // The hush begins only now, when Finish() is certain to be called and to end it.
  if (FinishesQuietly(weapon->Data())) blow.Hush = _silentKill->Hush(victim);
  Finish(strike, std::move(blow)).Detach();
  return true;
}

Task<> PlayerCoupDeGrace::Finish(Ptr<ITransitionResult> strike, Blow blow) {
  _isStriking = true;
  // At speed 0 the victim stays in his lying pose and can't get up under the blow.
  blow.Victim->Animator()->SpeedScaler.Set(HoldKey, 0);
  const Ref<PlayerMover> mover = &_player->Mover();
  // The animation's own movement is switched off so that Approach() alone decides where the hero
  // ends up.
  mover->RootMotionScaler.Set(HoldKey, 0);
  const Ref<CharacterController> hero = &mover->Mover(), lying = blow.Victim->Controller();
  // Hero and victim may each be destroyed while this waits, so the collision pair is touched only
  // if both controllers still exist.
  auto passThrough = [&](bool isAllowed) {
    if (hero && lying) Physics::IgnorePair(*hero, *lying, isAllowed);
  };
  passThrough(true);
  const Finally release{[&] {
    if (blow.Hush) blow.Hush->TrySet();
    if (blow.Victim && blow.Victim->Animator()) blow.Victim->Animator()->SpeedScaler.Remove(HoldKey);
    if (mover) mover->RootMotionScaler.Remove(HoldKey);
    passThrough(false);
    _isStriking = false;
  }};

  // The wait for "hit" starts before the approach: the event could come while the hero is still
  // moving and would be missed if it were awaited only afterwards.
  const Task<bool> hit = strike->WaitForEvent("hit");
  co_await Approach(strike, blow.Victim);
  // The victim may have been destroyed or killed by something else in the meantime.
  if (co_await hit && blow.Victim && blow.Victim->Health()->IsAlive()) Strike(blow);
  // The holds stay in place a little after the blow, so the victim doesn't move again at the
  // instant of the strike.
  co_await Wait::Seconds(_holdAfterStrike, this);
}

Task<> PlayerCoupDeGrace::Approach(Ptr<ITransitionResult> strike, Ref<AI> victim) {
  // The starting point stays fixed for the whole approach. It serves both the interpolation and
  // the choice of side, so the hero's own movement can't make him switch sides.
  const Vec3 from = Tf().Position();
  for (float time = 0; time < _approachTime && victim && !strike->IsDisposed();) {
    // The clamp makes the last step end exactly at the goal. With an approach time of 0.25 and
    // frames of 0.1, the times are 0.1, 0.2 and 0.25, the last being a fraction of 1.
    time = std::min(time + float(Time::Delta()), _approachTime);
    const Vec3 goal = SpotBeside(*victim, from, _strikeReach);
    // Move() takes a displacement, so the hero's current position is subtracted from the point he
    // should reach this frame.
    _player->Mover().Mover().Move(Flat(Lerp(from, goal, time / _approachTime) - Tf().Position()));

    const Vec3 toVictim = Flat(ChestOf(*victim) - Tf().Position());
    // Too close to the chest there is no direction to look in, so he keeps his rotation.
    if (Length(toVictim) > SameSpot) Tf().SetRotation(Quat::Look(toVictim));
    co_await Wait::NextFrame(this);
  }
}

void PlayerCoupDeGrace::Strike(const Blow& blow) const {
  if (!blow.Weapon || !blow.Victim->Controller()) return;
  // Health and position are read before the blow, which may destroy the victim; the sound and the
  // word still need them.
  const Ref<Health> health = blow.Victim->Health();
  const Vec3 place = blow.Victim->Tf().Position();
  PreciseBlow::Strike(*blow.Weapon, *blow.Victim, blow.DamageScale,
                      HitDataOf(*blow.Victim, PlayerSilentKill::Node(), blow.Hush.has_value()));
  SoundManager::PlaySfx(_crunch, place + Vec3::Up * _popupHeight).Detach();
  DamagePopup::SpawnWord(health, LocString("Mastery", "Rogue-CoupDeGrace-Name"), _popupColor);
  _player->CameraImpulse().Fire(_cameraShake);
}

Tags PlayerCoupDeGrace::HitDataOf(const AI& victim, Ref<const RogueMastery_SilentKill> silentKill, bool isQuiet) {
  Tags data{CoupDeGraceHitTag{}};
  // The tag names this victim's health, which ties the outright death to him.
  if (PlayerSilentKill::DiesOutright(&victim, silentKill)) data.Add(LethalForTag{victim.Health()});
  if (isQuiet) data.Add(QuietHitTag{});
  return data;
}

void PlayerCoupDeGrace::OnLateFrame() { _execution->Glow(*this, GlowTarget()); }

// Applies the same weapon and target tests as TryCoupDeGrace(), so the glow marks the enemy that
// an attack would pick now.
Ref<AI> PlayerCoupDeGrace::GlowTarget() const {
  const auto node = CoupDeGraceNode();
  if (!node || _isStriking || _execution->IsExecuting() || _player->Exhaustion().IsExhausted()) return nullptr;
  const auto weapon = _player->Attacker().NextWeapon().As<MeleeWeapon>();
  const bool finishes = weapon && FinishesWith(weapon->Data(), _player->Attacker().IsUnarmed(weapon));
  return finishes ? LyingTarget(node->Reach) : nullptr;
}

void PlayerCoupDeGrace::OnDisabled() {
  if (_execution) _execution->Glow(*this, nullptr);
}

void PlayerCoupDeGrace::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  if (!grip.Learned.CoupDeGrace) return;
  // StrikeOf() also chooses the state when the blow is played, so the names collected here match
  // it, mirrored ones included.
  for (const auto& held : grip.Striking)
    if (FinishesWith(held.Weapon, false)) states.push_back(StrikeOf(*held.Weapon, held.Hand));
}

void PlayerCoupDeGrace::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("execution", _execution, Fill::Self);
  f("silentKill", _silentKill, Fill::Self);
  f("frontDot", _frontDot);
  f("lyingWindows", _lyingWindows);
  f("stab", _stab);
  f("blow", _blow);
  f("twoHandedBlow", _twoHandedBlow);
  f("crossFade", _crossFade);
  f("exitTime", _exitTime);
  f("approachTime", _approachTime);
  f("strikeReach", _strikeReach);
  f("holdAfterStrike", _holdAfterStrike);
  f("crunch", _crunch);
  f("popupColor", _popupColor);
  f("popupHeight", _popupHeight);
  f("cameraShake", _cameraShake);
}
