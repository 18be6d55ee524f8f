/*
 * Turns a heavy attack into a charge, an optional hold and a release whose damage depends on how
 * long the button was held. TryArm() rewrites the attack's start and keeps the swing in `_armed`;
 * once that attack plays, OnAttackPlayed() hands it to ChargeAndRelease(), a coroutine that runs
 * the stages in order and cleans up when it ends. The stages share one Swing, which records the
 * button's state and the charge reached. With two blades, TryWait() may first defer the press
 * until WaitForBladesChoice() has settled whether it is a tap or a hold.
 */
#include "game/masteries/moves/swings/player_charged_swing.hpp"

#include "game/animation/character_animator.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/moves/swings/charge_ring.hpp"
#include "game/masteries/moves/swings/player_dual_stance.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerChargedSwing);

namespace {
constexpr Name ReleaseRootMotion = "charged-swing-release";
constexpr Name ChargeSpeed = "charge-speed";  // the animator's parameter for the speed of all three states
}  // namespace

void PlayerChargedSwing::OnFirstFrame() {
  PlayerHeavyActions& actions = _player->Attacker().HeavyActions();
  actions.Moves(HeavyMove::ChargedSwingWait).Set(this, &PlayerChargedSwing::TryWait);
  actions.Moves(HeavyMove::ChargedSwingArm).Set(this, &PlayerChargedSwing::TryArm);
  _player->Attacker().AttackPlayed.Add(this, &PlayerChargedSwing::OnAttackPlayed);
}

bool PlayerChargedSwing::IsHeld() const { return _player->Input().IsHeavyHeld(); }
double PlayerChargedSwing::PressedAt() const { return _player->Input().HeavyPressedAt; }
bool PlayerChargedSwing::IsInputLive() const { return Time::Scale() > 0 && _player->Input().IsGameplayEnabled(); }

bool PlayerChargedSwing::Continues(const PlayerAttackStart& start) const {
  return _continuing && _continuing->Start.Get() == &start;
}

// Which swing a press becomes.

bool PlayerChargedSwing::CanCharge(const PlayerAttackStart& start) {
  if (start.IsCancelled || start.IsExhausted || start.IsCounterAttack || start.Kind != PlayerAttackKind::Heavy)
    return false;
  return start.Weapon && DualStanceFamilyOf(start.Weapon->Data().Get()) != DualStanceFamily::None;
}

const PlayerChargedSwing::Parts* PlayerChargedSwing::TryGetPairParts(Name dualHeavy) const {
  const auto parts = std::ranges::find(_pairParts, dualHeavy, &Parts::Heavy);
  return parts == _pairParts.end() ? nullptr : &*parts;
}

std::span<const PlayerChargedSwing::Parts> PlayerChargedSwing::PartsOf(const WeaponData* weapon) const {
  if (DualStanceFamilyOf(weapon) == DualStanceFamily::None) return {};
  if (weapon->IsShield()) return _shieldParts;
  if (weapon->IsSpear() || weapon->IsDagger()) return _spearParts;
  return weapon->IsSword() ? _swordParts : _maceParts;
}

// Needs the attack as it stands before TryArm() replaces its animation. Pair attacks are looked up
// by their exact name; for a single weapon the mirroring is undone first, so that one table entry
// serves both hands.
Ptr<PlayerChargedSwing::Swing> PlayerChargedSwing::SwingFor(const Learned& learned, PlayerAttackStart& start) const {
  if (!learned.ChargedSwing || !CanCharge(start)) return nullptr;
  const Parts* parts = TryGetPairParts(start.Animation);
  const bool isPair = parts != nullptr;
  if (!isPair) {
    const Name heavy = MirroredState::Undone(start.Animation);
    const WeaponData& weapon = *start.Weapon->Data();
    const std::span<const Parts> known = PartsOf(&weapon);
    if (known.empty() || Contains(_noCharge, heavy)) return nullptr;

    // If no charged swing is meant for this attack, the attack's place in the weapon's chain decides which one is used.
    const auto named = std::ranges::find(known, heavy, &Parts::Heavy);
    const auto chain = weapon.AttackAnimations(start.Hand, WeaponData::AttackType::Heavy);
    const auto place = std::ranges::find(chain, start.Animation);
    // An entry with this name wins. Otherwise the place in the chain wraps around the table: for
    // the fourth heavy attack and two entries, 3 % 2 = 1 gives the second entry.
    if (named != known.end())
      parts = &*named;
    else if (place != chain.end())
      parts = &known[size_t(place - chain.begin()) % known.size()];
    else
      return nullptr;
  }

  const auto swing = Make<Swing>();
  swing->Start = &start;
  swing->Parts = *parts;
  // The exit time already set for the dual attack replaces the one in the table.
  if (isPair && start.ExitTime) swing->Parts.ReleaseExitTime = *start.ExitTime;
  swing->Tap = TapOf(start.Animation, *parts);
  // Pair parts are never mirrored, whichever hand the start names; AddStates() follows the same
  // rule.
  swing->IsMirrored = !isPair && start.Hand == WeaponData::Hand::Left;
  return swing;
}

PlayerChargedSwing::Tap PlayerChargedSwing::TapOf(Name heavy, const Parts& parts) const {
  const Name unmirrored = MirroredState::Undone(heavy);
  auto fits = [&](const Tap& tap) { return tap.Heavy == unmirrored && tap.Charge == parts.Charge; };
  const auto tap = std::ranges::find_if(_taps, fits);
  return tap == _taps.end() ? Tap{.Heavy = unmirrored, .Charge = parts.Charge} : *tap;
}

// A tap or a hold?

bool PlayerChargedSwing::TryWait(PlayerAttackStart& start) {
  const Learned learned = Learned::Now();
  if (!learned.DualStance || !learned.ChargedSwing || !_dualStance->HoldsBladesPair() || !CanCharge(start))
    return false;
  const BladesChoice choice = Choose(start);
  // Remembered so that ChargesBlades() is true for this start, which makes TryDoubleHeavy() take
  // the moves for a hold. The result is still false, as this press needn't wait any longer.
  if (choice == BladesChoice::Hold) _bladesHold = &start;
  return choice == BladesChoice::Wait;
}

PlayerChargedSwing::BladesChoice PlayerChargedSwing::TapOrHoldToThrow(PlayerAttackStart& start,
                                                                      const Learned& learned) {
  return SwingFor(learned, start) ? Choose(start) : BladesChoice::Tap;
}

PlayerChargedSwing::BladesChoice PlayerChargedSwing::Choose(PlayerAttackStart& start) {
  // The repeated press finds the answer stored by WaitForBladesChoice() and takes it out, so that
  // the next press is judged anew.
  if (_bladesChoice != BladesChoice::Wait) return std::exchange(_bladesChoice, BladesChoice::Wait);
  if (!IsHeld()) return BladesChoice::Tap;
  if (Time::Now() - PressedAt() >= _bladesTapWindow) return BladesChoice::Hold;
  start.Defer();
  WaitForBladesChoice(PressedAt(), start.IsAfterDodge).Detach();
  return BladesChoice::Wait;
}

// Waits until it is clear whether the press is a tap or a hold, and then repeats it. The choice is valid only for the
// repeated press.
Task<> PlayerChargedSwing::WaitForBladesChoice(double pressedAt, bool isAfterDodge) {
  ++_deciding;
  // Also runs when Attack() didn't lead to Choose() and the choice is still there; left in place,
  // it would decide a later press.
  const Finally decided{[&] {
    _bladesChoice = BladesChoice::Wait;
    --_deciding;
  }};
  BladesChoice choice = BladesChoice::Wait;
  while (choice == BladesChoice::Wait) {
    co_await Wait::NextFrame(this);
    if (!IsInputLive()) co_return;
    // A different press time means that the button was pressed again in the meantime, so the first
    // press was a tap.
    if (PressedAt() != pressedAt || !IsHeld())
      choice = BladesChoice::Tap;
    else if (Time::Now() - pressedAt >= _bladesTapWindow)
      choice = BladesChoice::Hold;
  }
  if (_player->Animator()->IsLocked() || !_player->Health()->IsAlive()) co_return;
  // Must be set before Attack(), so that Choose() finds it when the press is repeated.
  _bladesChoice = choice;
  _player->Attacker().Attack(WeaponData::AttackType::Heavy, std::nullopt, isAfterDodge);
}

// The swing.

bool PlayerChargedSwing::TryArm(PlayerAttackStart& start) {
  const Ptr<Swing> swing = SwingFor(Learned::Now(), start);
  if (!swing) return false;
  // Read before the animation is replaced below, so that the swing keeps the tags of the original
  // heavy attack.
  start.ExtraTags = start.ExtraTags | start.Weapon->Data()->TagsOf(start.Animation).Tags;
  SetChargeSpeed(IsHeld() ? 1 : swing->Tap.ChargeSpeed);
  start.Animation = MirroredState::Of(swing->Parts.Charge, swing->IsMirrored);
  start.TransitionToSelf = true;
  start.ExitTime = -Infinity;  // the next attack can't start during the charge
  _armed = swing;
  return true;
}

void PlayerChargedSwing::OnAttackPlayed(PlayerAttackStart& start) {
  if (_armed && _armed->Start.Get() == &start) ChargeAndRelease(std::exchange(_armed, nullptr)).Detach();
}

Task<> PlayerChargedSwing::ChargeAndRelease(Ptr<Swing> swing) {
  _continuing = swing;
  const Finally done{[&] {
    // A newer swing may have taken over `_continuing` by now, and its entry must stay.
    if (_continuing == swing) _continuing = nullptr;
    _ring->Hide();
    _player->Mover().RootMotionScaler.Remove(ReleaseRootMotion);
  }};
  // The charge counts from the press, so the time before the attack played is part of it.
  swing->PressedAt = PressedAt();
  swing->IsHeld = IsHeld();

  if (!co_await Charge(swing)) co_return;
  // Saved now, because Hold() may clear IsHeld when the button is let go, while the release speed
  // depends on how the charge ended.
  const bool heldToTop = swing->IsHeld;
  float crossFade = heldToTop ? _holdCrossFade : swing->Parts.TapCrossFade;
  if (heldToTop || swing->Tap.Pause > 0) {
    if (!co_await Hold(swing, crossFade)) co_return;
    crossFade = _holdCrossFade;
  }
  // Waiting for the exit keeps Continues() true and the root motion scale in place until the
  // release is over.
  co_await Release(*swing, crossFade, heldToTop ? 1 : swing->Tap.ReleaseSpeed)->WaitForExit();
}

Task<bool> PlayerChargedSwing::Charge(Ptr<Swing> swing) {
  const Name state = MirroredState::Of(swing->Parts.Charge, swing->IsMirrored);
  for (;; co_await Wait::NextFrame(this)) {
    if (!GoesOn(state)) co_return false;
    // Letting go turns the swing into a tap for good: IsHeld isn't set again, so a new press
    // doesn't resume the charge. What was gathered so far still counts in Release().
    if (swing->IsHeld && !IsHeld()) {
      swing->IsHeld = false;
      SetChargeSpeed(swing->Tap.ChargeSpeed);
      _ring->Hide();
    }
    if (swing->IsHeld) Gather(*swing);
    // The next state has to start its fade before this one ends. With the defaults and 0.08
    // seconds left, a tap moves on (limit 0.1), while a held button stays until 0.05.
    if (SecondsLeftIn(state) <= (swing->IsHeld ? _holdCrossFade : swing->Parts.TapCrossFade)) co_return true;
  }
}

Task<bool> PlayerChargedSwing::Hold(Ptr<Swing> swing, float crossFade) {
  const Name state = MirroredState::Of(swing->Parts.Hold, swing->IsMirrored);
  const auto hold = _player->Animator()->Play({.Animation = state,
                                               .LockLayer = true,
                                               .CrossFade = crossFade,
                                               .ExitFixedTimeOffset = -Infinity,
                                               .IgnoreLocked = true});
  if (!hold->EntranceSuccess()) co_return false;
  swing->Start->ContinueIn(hold, -Infinity);  // the attack isn't over, however long he holds the button
  // The pause is also the least time for a swing held to the top: with a Pause of 0.3 and the
  // button let go after 0.1 seconds, the release starts 0.2 seconds later.
  const double pauseEnds = Time::Now() + swing->Tap.Pause;
  for (;; co_await Wait::NextFrame(this)) {
    if (hold->IsDisposed() || !GoesOn(state)) co_return false;
    if (swing->IsHeld && IsHeld()) {
      Gather(*swing);
      continue;
    }
    if (Time::Now() >= pauseEnds) co_return true;
    swing->IsHeld = false;
    _ring->Hide();
  }
}

Ptr<ITransitionResult> PlayerChargedSwing::Release(Swing& swing, float crossFade, float speed) {
  _ring->Hide();
  PlayerAttackStart& start = *swing.Start;
  const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
  // Grows with the charge: if the mastery's scale is 2, half a charge gives 1.5. Without the
  // mastery's data the scale is 1.
  const float scale = Lerp(1, warfare ? warfare->ChargedSwing->DamageScale() : 1, swing.Charge);
  start.DamageScale *= scale;
  start.ChargeScale *= scale;
  if (swing.Charge >= 1) start.ExtraTags = start.ExtraTags | _fullChargeTags;

  SetChargeSpeed(speed);
  // The hold state may have locked the layer, so the release has to ignore the lock.
  const auto release = _player->Animator()->Play({.Animation = MirroredState::Of(swing.Parts.Release, swing.IsMirrored),
                                                  .LockLayer = true,
                                                  .CrossFade = crossFade,
                                                  .IgnoreLocked = true});
  if (!release->EntranceSuccess()) return release;
  // The table's time is meant for normal speed. At a speed of 1.5, 0.3 seconds of the state pass
  // in 0.2.
  start.ContinueIn(release, swing.Parts.ReleaseExitTime / speed);
  if (swing.Parts.ReleaseRootMotionScale > 0)
    _player->Mover().RootMotionScaler.Set(ReleaseRootMotion, swing.Parts.ReleaseRootMotionScale);
  return release;
}

// Whether the swing goes on. While a window is open, even a held button reads as released, so the attack is cancelled.
bool PlayerChargedSwing::GoesOn(Name state) {
  if (!_player->Health()->IsAlive() || _player->Animator()->GetCurrentAnimation() != state) return false;
  if (IsInputLive()) return true;
  _player->Attacker().CancelAttack();
  return false;
}

void PlayerChargedSwing::Gather(Swing& swing) {
  const float heldFor = float(Time::Now() - swing.PressedAt);
  const bool wasFull = swing.Charge >= 1;
  // With the default time of 2, a button held for 1 second gives 0.5; a time of 0 means full at
  // once.
  swing.Charge = _fullChargeTime > 0 ? Clamp01(heldFor / _fullChargeTime) : 1;
  _player->Stamina().DelayRegeneration();
  _ring->Show(swing.Charge, heldFor);
  // Only the step to a full charge flashes, not the frames after it.
  if (!wasFull && swing.Charge >= 1) _ring->Flash();
}

void PlayerChargedSwing::SetChargeSpeed(float speed) const {
  _player->Animator()->Animator().SetFloat(ChargeSpeed, speed);
}

float PlayerChargedSwing::SecondsLeftIn(Name state) const {
  const Animator& animator = _player->Animator()->Animator();
  // While the state is being faded in, it is the next one and not yet the current. If it is
  // neither, Infinity keeps Charge() from moving on.
  for (const StateInfo& playing : {animator.Current(0), animator.Next(0)})
    if (playing.Is(state)) return playing.Length * (1 - Clamp01(playing.NormalizedTime));
  return Infinity;
}

// Has to cover whatever SwingFor() can pick, so it uses the same lookups, PartsOf() and
// TryGetPairParts().
void PlayerChargedSwing::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  if (!grip.Learned.ChargedSwing) return;
  auto add = [&](const Parts& parts, bool isMirrored) {
    for (const Name state : {parts.Charge, parts.Hold, parts.Release})
      states.push_back(MirroredState::Of(state, isMirrored));
  };
  for (const auto& held : grip.Striking)
    for (const Parts& parts : PartsOf(held.Weapon.Get())) add(parts, held.Hand == WeaponData::Hand::Left);

  const Learned learned{.DualStance = grip.Learned.DualStance, .ChargedSwing = true};
  for (const bool chargesBlades : {false, true})
    for (const DualAttack& heavy : _dualStance->AttacksOf(learned, PlayerAttackKind::Heavy, grip.Hands, chargesBlades))
      if (const Parts* parts = TryGetPairParts(heavy.State)) add(*parts, false);
}

void ChargedSwingParts::Describe(Fields& f) {
  // Not required, because parts without it can still be picked by their place in the table.
  f("heavy", Heavy);
  f("charge", Charge, Fill::Required);
  f("hold", Hold, Fill::Required);
  f("release", Release, Fill::Required);
  f("tapCrossFade", TapCrossFade);
  f("releaseExitTime", ReleaseExitTime);
  f("releaseRootMotionScale", ReleaseRootMotionScale);
}

void ChargedSwingTap::Describe(Fields& f) {
  f("heavy", Heavy, Fill::Required);
  f("charge", Charge, Fill::Required);
  f("chargeSpeed", ChargeSpeed);
  f("releaseSpeed", ReleaseSpeed);
  f("pause", Pause);
}

void PlayerChargedSwing::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("dualStance", _dualStance, Fill::Self);
  f("ring", _ring, Fill::Required);
  f("holdCrossFade", _holdCrossFade);
  f("bladesTapWindow", _bladesTapWindow);
  f("fullChargeTime", _fullChargeTime);
  f("fullChargeTags", _fullChargeTags);
  // The order of the entries matters in these four tables, because SwingFor() may pick one by its
  // index.
  f("swordParts", _swordParts);
  f("maceParts", _maceParts);
  f("spearParts", _spearParts);
  f("shieldParts", _shieldParts);
  f("pairParts", _pairParts);
  f("noCharge", _noCharge);
  f("taps", _taps);
}
