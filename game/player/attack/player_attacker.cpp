// What becomes of a press: it is refused, kept for later, or announced and played.
#include "game/player/attack/player_attacker.hpp"

#include "game/animation/unlock.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/player/attack/attack_swing.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_mana.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(PlayerAttacker);

namespace {
constexpr double PressLockSeconds = 0.25;  // so that one nervous double press isn't two attacks
constexpr double BattleSeconds = 8;
constexpr double ManaWarningSeconds = 0.5;
// Applies to attacks out of a run, a dodge or a block, unless a handler has set ExitTime.
constexpr float SpecialExitTime = 0.2f;
}  // namespace

void PlayerAttacker::OnFirstFrame() {
  Health::S_Death.Add(this, &PlayerAttacker::OnAnyDeath);
  // The stamina price is cached, so a change of gear, stats or equipment sets has to drop it.
  _player->Equipment().GearVersion().ValueChanged.Add(this, [this](const auto&) { ResetStaminaPrice(); });
  _player->Stats().Applied.Add(this, &PlayerAttacker::ResetStaminaPrice);
  _player->EquipmentSets().Changed.Add(this, &PlayerAttacker::ResetStaminaPrice);
  FollowEquipment().Detach();
}

Task<> PlayerAttacker::FollowEquipment() {
  // The slots are read only after the equipment is initialized, so the subscriptions below can't
  // be made directly in OnFirstFrame.
  co_await Wait::Until(this, [this] { return _player->Equipment().IsInitialized(); });
  for (Ref<Weapon> fist : {_leftHandUnarmed, _rightHandUnarmed}) fist->Initialize(fist->Data(), Object(), nullptr);
  for (PlayerEquipment::Slot* slot : _player->Equipment().HeroWeaponSlots()) {
    // A waiting press already names its weapon, so a change in a weapon slot forgets the press
    // along with the price.
    slot->ActiveSelfChanged.Add(this, &PlayerAttacker::ResetCached);
    slot->EquippedItemChanged.Add(this, [this](IEquipmentSlot&) { ResetCached(); });
    slot->ItemContentChanged.Add(this, [this](IEquipmentSlot&) { ResetCached(); });
  }
}

void PlayerAttacker::OnFrame() {
  // A shot that has been released but couldn't be loosed yet is tried again in each frame, and the
  // bow isn't lowered meanwhile.
  if (_isShotWaiting)
    ShootRanged();
  else if (IsAiming() && !_player->Input().IsHeavyHeld())
    LowerBow();
  if (_buffered) RetryBufferedPress();
}

// Plays the waiting press as soon as the body is free, or a dodge allows its attack.
void PlayerAttacker::RetryBufferedPress() {
  // With a CachedLifetime of 1, a press made at 10.0 is still played at 10.9 but dropped at 11.0.
  if (!IsFresh(*_buffered)) {
    _buffered.reset();
    return;
  }

  CharacterAnimator& animator = Animator();
  const bool cutsIn = _buffered->IsSpecial && (animator.Is("roll-attack-allowed") || animator.Is("dodge-interrupt"));
  if (animator.IsLocked() && !cutsIn) return;
  // Attack() checks the lock again, so a special press that cuts into a dodge would only be put
  // back to wait without this.
  animator.SetLocked(false);
  animator.Animator().SetInteger("roll-attack-allowed", 0);
  animator.Animator().SetInteger("dodge-interrupt", 0);
  // Emptied before the call, because ChoosePress would otherwise reuse the old weapon and
  // animation. IsSpecial and IsAfterDodge are handed over explicitly, since the dodge or run that
  // earned them may be over by now.
  const Press press = *std::exchange(_buffered, std::nullopt);
  GiveHandBack(press);  // but not its step, so that a press late in the first blow plays the second
  Attack(press.AttackType, press.IsSpecial, press.IsAfterDodge, press.ForcedHand);
}

// A press passes through checks, choice, announcement and playing. If the body is locked and the
// press is no counter, it isn't announced: start stays null, FalseEntranceResult takes the place
// of a transition, and the press goes into _buffered. Handlers hear of it only when it is tried
// again with the body free.
void PlayerAttacker::Attack(AttackType attackType, std::optional<bool> forcedSpecial, bool wasAfterDodge,
                            std::optional<Hand> forcedHand) {
  if (IsInAttackTransition() || !MasteryTargeting::IsAble(*_player) || !_player->Mover().IsEffectivelyGrounded())
    return;
  // With a bow a heavy press aims (AimRanged).
  if (attackType == AttackType::Heavy && _player->Equipment().IsBow()) return;

  // A new press of another kind replaces the waiting one.
  if (_buffered && !KeepsBufferedPress(attackType, forcedHand)) GiveStepBack(*std::exchange(_buffered, std::nullopt));

  PlayerExhaustion& exhaustion = _player->Exhaustion();
  const int price = GetWeaponStaminaPrice(SwingingWeapon(forcedHand));
  const bool isExhausted = exhaustion.IsExhaustedFor(price), isLastHit = exhaustion.IsLastUseFor(price);
  // Comes before the mana check, so a riposte isn't refused for want of the mana that an attack
  // needs. An exhausted hero's heavy press is passed as false.
  if (_heavyActions->RiposteParries.Any(attackType == AttackType::Heavy && !isExhausted)) {
    _buffered.reset();
    return;
  }
  if (!HasManaToAttack()) return;

  std::optional<Press> chosen = ChoosePress(attackType, forcedHand, isExhausted);
  if (!chosen) return;
  NoteCircumstances(*chosen, forcedSpecial, wasAfterDodge);

  // Handlers change only this copy. If the state can't be entered, the untouched choice is what
  // waits, so their changes aren't applied twice.
  Press press = *chosen;
  Ptr<PlayerAttackStart> start;
  if (press.IsCounterAttack || !Animator().IsLocked()) {
    start = RaiseAttackStarting(press);
    // A cancelled press uses up no step of the combo. It does use up the counter and free attack
    // windows, unless a handler has deferred it.
    if (start->IsCancelled) {
      GiveStepBack(press);
      _buffered.reset();
      if (!start->IsDeferred) _counterAttackAllowedUntilTime = _freeAttackAllowedUntilTime = 0;
      return;
    }
    if (start->Weapon) press.Weapon = start->Weapon;
    press.Animation = start->Animation;
    press.Hand = start->Hand;
    press.AttackType = start->AttackType;
    if (!press.Animation) return;  // a weapon without such a move
  }

  const Ptr<ITransitionResult> transition = start ? Animator().Play({.Animation = press.Animation,
                                                                     .LockLayer = true,
                                                                     .CrossFade = CrossFade,
                                                                     .IgnoreLocked = press.IsCounterAttack,
                                                                     .TransitionToSelf = start->TransitionToSelf})
                                                  : FalseEntranceResult::Instance();
  // Closed even if the state wasn't entered: a press that has to wait is no counter when it is
  // retried, unless a new window has opened by then.
  _counterAttackAllowedUntilTime = 0;
  if (!transition->EntranceSuccess()) {
    _buffered = chosen;
    return;
  }

  // Exhaustion sets in only once the state has been entered, so a press that merely waits doesn't
  // cause it.
  if (isExhausted) {
    exhaustion.Exhaust();
    exhaustion.PlayAttack(*transition);
  } else if (isLastHit) {
    exhaustion.PlayLastHit(*transition);
  }
  if (press.IsSpecial) {
    _player->Mover().StopSprint();
    // _last therefore records Light, and that is what KeepsBufferedPress and ChainOrEndCombo
    // compare the next press with.
    press.AttackType = AttackType::Light;
  }
  // Must be set before OnAttackEntered, as Swing::Begin tracks the state that it finds in start.
  start->Transition = transition;
  OnAttackEntered(press, start);
}

// Whether the hero has enough mana. If not, a message appears only when the press is quickly repeated, or if waiting
// won't help.
bool PlayerAttacker::HasManaToAttack() {
  const int price = GetWeaponManaPrice();
  if (_player->Mana().TotalAvailableMana() >= price) return true;

  const Mana& pool = _player->ManaPool();
  const bool isHopeless = pool.MaxValue() < price;
  // Each refusal that isn't hopeless records its time. Refused at 10.0, the hero gets no message;
  // again at 10.3, he gets one, as 0.3 is below 0.5; again at 11.0, none.
  if (!isHopeless && Time::Now() - std::exchange(_lastManaRefusalAt, Time::Now()) >= ManaWarningSeconds) return false;
  SoundManager::PlaySfx2D("sfx-locked").Detach();
  TellHero({"Master", "Not enough mana", price, isHopeless ? pool.MaxValue() : pool.Value()});
  return false;
}

// Pressing again while a press waits doesn't skip a step of the combo.
bool PlayerAttacker::KeepsBufferedPress(AttackType attackType, std::optional<Hand> forcedHand) const {
  auto isSameSort = [&](const Press& press) {
    return press.AttackType == attackType && press.ForcedHand == forcedHand;
  };
  // The waiting press must match the last one played as well, because otherwise it belongs to a
  // combo that is about to be replaced.
  if (!_buffered->Weapon || !isSameSort(*_buffered) || !isSameSort(_last)) return false;
  // Even an expired press is kept while the body is locked; ChoosePress then renews its time.
  return IsFresh(*_buffered) || (Animator().IsLocked() && Animator().IsNot("dodge-interrupt"));
}

std::optional<PlayerAttacker::Press> PlayerAttacker::ChoosePress(AttackType attackType, std::optional<Hand> forcedHand,
                                                                 bool isExhausted) {
  // Pressing again while a press is kept renews its time and exhaustion but not its weapon or
  // animation, so no further turn or step is taken.
  Press press = _buffered.value_or(Press());
  press.IsExhausted = isExhausted;
  press.At = Time::Now();
  if (_buffered) return press;

  const WeaponInHand next = forcedHand ? WeaponInHand{*forcedHand, HandWeapon(*forcedHand)} : GetNextWeapon();
  if (!next.Weapon || !next.Weapon->Data()) return std::nullopt;
  press.Weapon = next.Weapon;
  press.Hand = next.Hand;
  press.AttackType = attackType;
  press.ForcedHand = forcedHand;
  // Lets Attack() find the body free a moment later, so that the press is played at once and
  // doesn't wait.
  if (Animator().Is("dodge-interrupt")) Animator().SetLocked(false);
  ChooseAnimation(press);
  return press;
}

// Works on what the hero is doing now, also for a press that has waited; only IsAfterDodge, once
// true, is carried over. IsExhausted must be set before, since it rules out both IsAfterDodge and
// IsSpecial, even against forcedSpecial.
void PlayerAttacker::NoteCircumstances(Press& press, std::optional<bool> forcedSpecial, bool wasAfterDodge) const {
  const bool isDodging = IsDashing() || Animator().Is("step-back") || Animator().Is("roll");
  press.IsCounterAttack = IsCounterWindowOpen();
  press.IsSprinting = IsRunningFast() || (IsDashing() && _dashAttackMapping == DashAttackMapping::RunAttack);
  press.IsAfterDodge = !press.IsExhausted && (isDodging || wasAfterDodge || press.IsAfterDodge);
  const bool wouldBeSpecial =
      press.AttackType == AttackType::Light && (isDodging || IsRunningFast() || press.IsCounterAttack);
  press.IsSpecial = !press.IsExhausted && forcedSpecial.value_or(wouldBeSpecial);
}

Ptr<PlayerAttackStart> PlayerAttacker::RaiseAttackStarting(const Press& press) {
  // Only the Choice part of the press is copied; ForcedHand, IsSpecial and At stay unknown to
  // handlers.
  auto start = Make<PlayerAttackStart>(_player, press);
  AttackStarting.RaiseLogged(*start);
  // Runs after the handlers and sees their changes, even if one of them has cancelled the attack.
  Guarded(this, [&] { _heavyActions->Decide(*start); });
  return start;
}

void PlayerAttacker::OnAttackEntered(const Press& press, const Ptr<PlayerAttackStart>& start) {
  // Read before the window is closed on the next line, as the swing needs the answer to skip its
  // payments.
  const bool isFree = HasFreeAttack();
  _freeAttackAllowedUntilTime = 0;
  _lockedUntil = Time::Now() + PressLockSeconds;
  _buffered.reset();
  _last = press;

  for (const IEquipmentSlot* slot : _player->Equipment().ArmourSlots())
    if (auto armour = slot->Data().As<ArmourData>())
      SoundManager::PlaySfx(armour->AdditionalAttackSound(), Tf().Position()).Detach();
  if (auto bow = press.Weapon.As<WeaponBow>()) bow->Draw();
  FaceTargetOrPointer();

  const float exitTime = start->ExitTime   ? *start->ExitTime
                         : press.IsSpecial ? SpecialExitTime
                                           : ExitTimeOf(*press.Weapon, press.Hand, press.AttackType);
  // Comes before AttackPlayed, so that Continuation is already set when a handler calls
  // ContinueIn.
  Swing::Begin(*this, press, *start, isFree, exitTime);
  AttackPlayed.RaiseLogged(*start);
}

// The blow lasts until another state replaces it. That state counts as one of his blows only if it is passed here too.
void PlayerAttacker::BeginBlow(const Ptr<ITransitionResult>& transition) {
  _blow = transition;
  // A commitment holds for one state only: when the attack continues in another, CommitToBlow has
  // to be called again.
  _isBlowSpent = _isBlowCommitted = false;
}

// True from the exit time of a blow without a successor, or from its cancelling, until another
// state replaces it.
bool PlayerAttacker::AllowBlendToRun() const { return _isBlowSpent && IsPlaying(*_blow); }

// Called at the exit time of an attack.
void PlayerAttacker::ChainOrEndCombo() {
  if (!_buffered || !IsFresh(*_buffered)) {
    ResetWeaponAnimations();
    _isBlowSpent = true;
    return;
  }
  // Without this Attack() would find the body still locked by the present blow and keep the press
  // waiting.
  Unlock(Animator(), *_blow);
  if (_buffered->AttackType != _last.AttackType || _buffered->ForcedHand != _last.ForcedHand) {
    ResetWeaponAnimations();
    _buffered->ComboIndex = -1;  // so that Attack() begins a new combo
  }
  // The press is still in _buffered here, unlike in RetryBufferedPress. One of the same sort as
  // the last keeps its chosen weapon and animation; another sort is discarded inside Attack() and
  // chosen anew.
  Attack(_buffered->AttackType, std::nullopt, false, _buffered->ForcedHand);
}

// Starts no other state: the blade stops, the body is unlocked, and the blow counts as spent so
// that walking may replace it. A committed blow goes on, but the waiting press and the aiming have
// ended by then.
void PlayerAttacker::CancelAttack() {
  if (!_player->Exhaustion().CanBlockInterruptAttack()) return;
  _buffered.reset();
  if (IsAiming()) LowerBow();
  if (_isBlowCommitted || !IsPlaying(*_blow)) return;
  if (_last.Weapon) _last.Weapon->StopAttack();
  Unlock(Animator(), *_blow);
  ResetWeaponAnimations();
  _isBlowSpent = true;
}

void PlayerAttacker::ResetCached() {
  _buffered.reset();
  ResetStaminaPrice();
}

void PlayerAttacker::AllowCounterAttack() { _counterAttackAllowedUntilTime = Time::Now() + _counterAttackWindow; }

void PlayerAttacker::AllowFreeAttack(float duration) {
  // A shorter grant doesn't cut a longer one: with free attacks until 15, a call at 10 for 2
  // seconds leaves 15.
  _freeAttackAllowedUntilTime = std::max(_freeAttackAllowedUntilTime, Time::Now() + duration);
}

// Counts from the last press that was played, so refused and waiting presses don't prolong the
// battle. Before the first attack the time is -Infinity, which gives false.
bool PlayerAttacker::InBattle() const { return Time::Now() - _last.At < BattleSeconds; }

void PlayerAttacker::OnAnyDeath(const DamageTakenEventArgs& death) {
  // S_Death reports deaths whoever caused them, so those not owned by the hero are dropped here.
  if (EnemyKilled.IsEmpty() || death.Owner.Get() != &Object() || !death.Sender) return;
  // Victims without an AI and those of the Humans faction aren't reported as kills.
  if (auto enemy = death.Sender->Find<AI>(); enemy && enemy->Faction() != Faction::Humans)
    EnemyKilled.RaiseLogged({enemy, death});
}

CharacterAnimator& PlayerAttacker::Animator() const { return *_player->Animator(); }

bool PlayerAttacker::FaceTarget() const {
  const Ref<Collider> target = _player->TargetFinder().CurrentTargetCollider();
  if (target) _player->Mover().RotateToTarget(&target->Tf());
  return bool(target);
}

void PlayerAttacker::FaceTargetOrPointer() const {
  // The mouse decides the direction only if the target finder has no target.
  if (!FaceTarget()) _player->Mover().RotateToMouseForAttack(PlayerMover::AimingMode::CharacterPlane);
}

// An exhausted hero's attacks cost no stamina, but delay its regeneration.
void PlayerAttacker::Spend(int stamina, bool isExhausted) const {
  if (isExhausted)
    _player->Stamina().DelayRegeneration();
  else
    _player->Stamina().TakeDamage(stamina);
}

void PlayerAttacker::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("heavyActions", _heavyActions, Fill::Self);
  f("cameraImpulse", _cameraImpulse, Fill::Required);
  f("targetLayers", _targetLayers);
  f("environmentLayers", _environmentLayers);
  f("fallbackMeleeAttacker", _fallbackMeleeAttacker, Fill::Required);
  f("kickAttacker", _kickAttacker, Fill::Required);
  f("kickVoiceSfx", _kickVoiceSfx);
  f("kickImpactSfx", _kickImpactSfx);
  f("kickImpactPosition", _kickImpactPosition);
  f("leftHandUnarmed", _leftHandUnarmed, Fill::Required);
  f("rightHandUnarmed", _rightHandUnarmed, Fill::Required);
  f("reticle", _reticle, Fill::Required);
  f("counterAttackWindow", _counterAttackWindow);
  f("doubleStrikeReach", _doubleStrikeReach);
  f("dashAttackMapping", _dashAttackMapping);
  f("cachedLifetime", CachedLifetime);
}
