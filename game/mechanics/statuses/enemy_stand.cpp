#include "game/mechanics/statuses/enemy_stand.hpp"

#include "game/mechanics/enemies/enemy_reactions.hpp"

namespace {
constexpr Name StandStates[] = {"Neutral Idle",
                                "Harpy_CombatIdle",
                                "HalfSpider_CombatIdle",
                                "AttackIdle1",
                                "AttackIdle",
                                "AlertIdle",
                                "MushIdle",
                                "BIdle",
                                "Fly Idle",
                                "Idle",
                                "Idle1",
                                "Idle-Relaxed",
                                "Satyr_Male_Idle",
                                "Harpy_Idle",
                                "HalfSpider_Male_Idle"};
constexpr Name EmergenceStates[] = {"Appear", "ComesAlive"};
constexpr Name EmptyUpperBody = "None";
constexpr int UpperBody = 1;
}  // namespace

bool EnemyStand::Begin(Ref<AI> enemy, Name key, Name pose, bool evenLying) {
  return key && CanStand(enemy, evenLying) && Of<EnemyStand>(*enemy).Add(key, pose);
}

void EnemyStand::End(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyStand> stand = On<EnemyStand>(enemy)) stand->Remove(key);
}

void EnemyStand::Recoil(Ref<AI> enemy, Name key, Name state, float holdFor) {
  if (HoldsPose(enemy, key) && EnemyReactions::HasState(enemy, state))
    On<EnemyStand>(enemy)->RecoilAfterTheBlow(key, state, holdFor).Detach();
}

bool EnemyStand::HoldsPose(Ref<AI> enemy, Name key) {
  const Ref<EnemyStand> stand = On<EnemyStand>(enemy);
  return stand && stand->_poses.Has(key);
}

bool EnemyStand::IsStanding(Ref<AI> enemy) {
  const Ref<EnemyStand> stand = On<EnemyStand>(enemy);
  return stand && stand->Count() > 0;
}

bool EnemyStand::IsEmerging(Ref<AI> enemy) {
  if (!enemy) return false;
  if (enemy->IsEmerging()) return true;
  CharacterAnimator& animator = *enemy->Animator();
  return animator.IsLayerLocked() &&
         std::ranges::find(EmergenceStates, animator.GetCurrentAnimation()) != std::end(EmergenceStates);
}

bool EnemyStand::CanBeHeld(Ref<AI> enemy, bool evenLying) {
  return EnemyReactions::CanReact(enemy, evenLying) && enemy->Enabled() && !enemy->IsDormant() &&
         !enemy->HitReactionImmunity.IsActive() && !IsEmerging(enemy);
}

bool EnemyStand::CanStand(Ref<AI> enemy, bool evenLying) {
  return CanBeHeld(enemy, evenLying) && !enemy->IsBlockStunned();
}

Name EnemyStand::StandStateOf(const Animator& animator) {
  auto known = std::ranges::find_if(StandStates, [&](Name state) { return animator.HasState(0, state); });
  return known == std::end(StandStates) ? Name() : *known;
}

bool EnemyStand::Add(Name key, Name pose) {
  if (!_idle) _idle = StandStateOf(Body().Animator());
  const Name before = Count() > 0 ? _stand : Name();
  if (!EnemyStatus::Add(key)) return false;

  if (EnemyReactions::HasState(_ai, pose)) _poses[key] = pose;
  _stand = HeldState();
  _leaving = {};
  const bool isReacting = _stand == before && Body().IsLayerLocked();  // to a blow: the pose comes back by itself
  if (!Shows(_stand) && !isReacting) PlayStand();
  LowerArms();
  return true;
}

void EnemyStand::Remove(Name key) {
  if (!Holds(key)) return;
  _poses.Remove(key);
  const Name before = std::exchange(_stand, HeldState());
  EnemyStatus::Remove(key);
  if (Count() == 0) {
    _leaving = before;
    LeavePose();
  } else if (_stand != before && CanPlay() && Shows(before)) {
    PlayStand(PoseCrossFade);
  }
}

void EnemyStand::Hold(AI& enemy, bool isHeld) {
  enemy.AttackBlocker.Set(this, isHeld);
  HoldMovement(enemy.MoverDisabler, isHeld);
  HoldMovement(enemy.MovementDeactivator, isHeld);
}

void EnemyStand::Ended() {
  _poses.Clear();
  _stand = _idle;
  _leaving = {};
}

Name EnemyStand::HeldState() const {
  for (const auto& [key, pose] : _poses) return pose;
  return _idle;
}

bool EnemyStand::CanPlay() const {
  return IsEnemyAlive() && _ai->Enabled() && !_ai->FinisherHold.IsActive() && !_ai->IsKnockedDown() &&
         !_ai->IsFrozenOrPetrified();
}

void EnemyStand::OnFrame() {
  if (_leaving) LeavePose();
  if (!GoesOn() || !CanPlay()) return;
  const bool isOnItsWay = _standPlay && !_standPlay->IsDisposed();
  if (!isOnItsWay && !Shows(_stand) && !Body().IsLayerLocked()) PlayStand();
}

void EnemyStand::PlayStand(float crossFade) {
  if (!_stand || !CanPlay()) return;
  const auto play =
      Body().Play({.Animation = _stand, .CrossFade = crossFade, .IgnoreLocked = true, .TransitionToSelf = true});
  _standPlay = play->EntranceSuccess() ? play : nullptr;
}

void EnemyStand::LowerArms() const {
  const Animator& animator = Body().Animator();
  if (animator.LayerCount() > UpperBody && animator.HasState(UpperBody, EmptyUpperBody))
    Body().Play({.Animation = EmptyUpperBody, .CrossFade = StandCrossFade, .IgnoreLocked = true}, UpperBody);
}

void EnemyStand::LeavePose() {
  if (IsEnemyAlive() && !CanPlay()) return;  // tried again in the next frame
  const Name pose = std::exchange(_leaving, {});
  if (pose && pose != _idle && _idle && CanPlay() && Shows(pose))
    Body().Play({.Animation = _idle, .CrossFade = PoseCrossFade, .IgnoreLocked = true, .TransitionToSelf = true});
}

Task<> EnemyStand::RecoilAfterTheBlow(Name key, Name state, float holdFor) {
  co_await Wait::NextFrame(this);  // in that frame the blow's own reaction begins
  co_await Wait::FrameEnd(this);
  if (!_poses.Has(key) || !CanPlay()) co_return;
  const auto recoil = Body().Play({.Animation = state,
                                   .LockLayer = true,
                                   .CrossFade = StandCrossFade,
                                   .IgnoreLocked = true,
                                   .TransitionToSelf = true});
  if (!recoil->EntranceSuccess()) co_return;

  _standPlay = nullptr;
  co_await recoil->WaitForTime(holdFor);
  if (Alive() && Count() > 0 && CanPlay() && Shows(state)) PlayStand(PoseCrossFade);
}
