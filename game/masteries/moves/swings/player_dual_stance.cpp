/*
 * Replaces attacks with moves in which two weapons strike together, taking the moves for an attack
 * kind in turn. TrySwap() writes the next move into the attack's start, called by TryDoubleHeavy()
 * for heavy attacks and by OnAttackStarting() for the others. Once the attack has played,
 * OnAttackPlayed() advances the chain and starts coroutines that scale its root motion, slow its
 * wind-up and end the chain after a pause. Version numbers and a count of plays tell an older
 * coroutine that a newer attack has taken over.
 */
#include "game/masteries/moves/swings/player_dual_stance.hpp"

#include "game/animation/character_animator.hpp"
#include "game/animation/clip_time.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/masteries/moves/swings/player_charged_swing.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerDualStance);

namespace {
constexpr Name DualRootMotion = "dual-stance", DualWindUp = "dual-wind-up";
}

void PlayerDualStance::OnFirstFrame() {
  PlayerAttacker& attacker = _player->Attacker();
  attacker.HeavyActions().Moves(HeavyMove::DoubleHeavy).Set(this, &PlayerDualStance::TryDoubleHeavy);
  attacker.AttackStarting.Add(HandlerPlace::Swap, this, &PlayerDualStance::OnAttackStarting);
  attacker.AttackPlayed.Add(this, &PlayerDualStance::OnAttackPlayed);
}

bool PlayerDualStance::HoldsBladesPair() const {
  const PlayerHands hands = _player->Equipment().ActiveHands();
  return IsDualStancePair(hands) && DualStanceFamilyOf(hands.Right.Get()) == DualStanceFamily::Blades;
}

DualAttacks PlayerDualStance::AttacksOf(const Learned& learned, PlayerAttackKind kind, const PlayerHands& hands,
                                        bool chargesBlades) const {
  if (!IsDualStancePair(hands)) return {};
  const WeaponData& right = *hands.Right;
  // Of the masteries, the other kinds depend on BladeDance alone, not on DualStance.
  if (kind != PlayerAttackKind::Heavy) return learned.BladeDance ? _tables->DanceOf(&right, kind) : DualAttacks();
  if (!learned.DualStance) return {};

  const bool holds = learned.ChargedSwing && chargesBlades;
  // The weapon's own moves win, but an empty list for this kind falls through to the shared
  // tables.
  if (const auto own = right.DualStanceMoves(); own && !own->AttacksOf(kind, holds).empty())
    return own->AttacksOf(kind, holds);
  const DualStanceFamily family = DualStanceFamilyOf(&right);
  if (family != DualStanceFamily::Blades) return _tables->HeaviesOf(family);
  if (holds) return right.IsCurvedBlade() ? _tables->CurvedHeavies() : _tables->SpearHeavies();
  return right.IsDagger() ? _tables->DaggerHeavies() : _tables->SwordHeavies();
}

void PlayerDualStance::OnAttackStarting(PlayerAttackStart& start) {
  if (start.IsCancelled || start.IsCounterAttack || start.IsExhausted) return;
  if (start.Kind != PlayerAttackKind::Heavy) TrySwap(start, false);
}

bool PlayerDualStance::TryDoubleHeavy(PlayerAttackStart& start) {
  // ChargesBlades() is true only if TryWait() has already recorded a hold for this same start.
  if (start.IsCounterAttack || !TrySwap(start, _chargedSwing->ChargesBlades(start))) return false;
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  if (warfare && warfare->ScissorStrike->IsActive())
    start.ExtraTags = start.ExtraTags | AnimationTags::Tag::ShieldBreak;
  return true;
}

bool PlayerDualStance::TrySwap(PlayerAttackStart& start, bool chargesBlades) {
  PlayerEquipment& equipment = _player->Equipment();
  const DualAttacks moves = AttacksOf(Learned::Now(), start.Kind, equipment.ActiveHands(), chargesBlades);
  if (moves.empty()) return false;

  // A charged swing takes the first move. Otherwise the turn wraps around: turn 4 with 3 moves
  // gives index 1. The turn advances only once the attack plays, so one that is cancelled before
  // that doesn't use up a move.
  const int turn = chargesBlades ? 0 : _chains[size_t(start.Kind)].Turn;
  const DualAttack& move = moves[size_t(turn) % moves.size()];
  start.Weapon = equipment.ActiveRightArmSlot()->Instance().As<Weapon>();
  start.Hand = WeaponData::Hand::Right;
  start.Animation = move.State;
  start.ExitTime = move.ExitTime;
  start.TransitionToSelf = true;
  start.IsDoubleStrike = true;
  start.ExtraTags = start.ExtraTags | move.Tags;

  _dualAttack = &start;
  _playing = move;
  _isChained = !chargesBlades;
  return true;
}

void PlayerDualStance::OnAttackPlayed(PlayerAttackStart& start) {
  if (_dualAttack.Get() != &start) return;
  _dualAttack = nullptr;
  ScaleRootMotion(start.Transition, _playing.RootMotionScale).Detach();
  SlowWindUp(start.Transition, _playing).Detach();
  if (!_isChained) return;

  AttackChain& chain = _chains[size_t(start.Kind)];
  // Turn picks the next move and can go back to 0; Played only grows, so it identifies the latest
  // attack of this kind.
  ++chain.Turn;
  ++chain.Played;
  // After a pause, these two kinds start with the first move again. Attacks out of a run or a dodge never do.
  if (start.Kind == PlayerAttackKind::Combo || start.Kind == PlayerAttackKind::Heavy)
    EndChainAfter(&start, chain.Played).Detach();
}

// If no other attack of this kind follows at once, the next one starts with the first move of the table again.
Task<> PlayerDualStance::EndChainAfter(Ptr<PlayerAttackStart> start, int played) {
  co_await start->Transition->WaitForExit();
  while (Alive() && (_chargedSwing->Continues(*start) || _chargedSwing->IsDeciding())) co_await Wait::NextFrame(this);
  // Gives an attack that follows directly one more frame to play and raise Played.
  co_await Wait::NextFrame(this);
  AttackChain& chain = _chains[size_t(start->Kind)];
  // If this was play 3 and another attack has followed, Played is 4 and the chain goes on.
  if (chain.Played == played) chain.Turn = 0;
}

Task<> PlayerDualStance::ScaleRootMotion(Ptr<ITransitionResult> transition, float scale) {
  const int version = ++_rootMotionVersion;
  _player->Mover().RootMotionScaler.Set(DualRootMotion, scale);
  co_await transition->WaitForExit();
  // A later attack sets its own scale under the same key, and an older call must not remove that.
  if (Alive() && version == _rootMotionVersion) _player->Mover().RootMotionScaler.Remove(DualRootMotion);
}

Task<> PlayerDualStance::SlowWindUp(Ptr<ITransitionResult> transition, DualAttack move) {
  // Raised first, so that an earlier call that is still waiting ends without removing the new
  // scale.
  const int version = ++_windUpVersion;
  CharacterAnimator& animator = *_player->Animator();
  animator.SpeedScaler.Remove(DualWindUp);
  if (move.WindUpScale <= 1 || move.WindUpEnd <= 0) co_return;

  // A WindUpScale of 1.25 gives a speed of 0.8, so the wind-up lasts 1.25 times as long.
  animator.SpeedScaler.Set(DualWindUp, 1 / move.WindUpScale);
  const Finally resume{[&] {
    if (version == _windUpVersion) _player->Animator()->SpeedScaler.Remove(DualWindUp);
  }};
  // If the same state is played again, its clip time is still that of the previous play until the fade begins.
  for (bool isEntered = false; version == _windUpVersion && !transition->IsDisposed(); co_await Wait::NextFrame(this)) {
    const auto time = NewestClipTime(animator.Animator(), move.State);
    if (!time) continue;
    // With a WindUpEnd of 0.3 and the previous play at 0.9, the wind-up would seem to be over at
    // once. A fade, or a time below the end, shows that the new play has begun.
    isEntered = isEntered || animator.Animator().InTransition(0) || *time < move.WindUpEnd;
    if (isEntered && *time >= move.WindUpEnd) co_return;
  }
}

// Goes by the masteries given in the grip, not by Learned::Now(). Tapped and held moves can come
// from the same table, so a state may be added more than once.
void PlayerDualStance::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  const Learned learned{.DualStance = grip.Learned.DualStance,
                        .BladeDance = grip.Learned.BladeDance,
                        .ChargedSwing = grip.Learned.ChargedSwing};
  for (size_t kind = 0; kind < Kinds; ++kind)
    for (const bool chargesBlades : {false, true})
      for (const DualAttack& move : AttacksOf(learned, PlayerAttackKind(kind), grip.Hands, chargesBlades))
        states.push_back(move.State);
}

void PlayerDualStance::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("chargedSwing", _chargedSwing, Fill::Self);
  f("tables", _tables, Fill::Required);
}
