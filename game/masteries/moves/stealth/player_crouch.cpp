/*
 * Decides on a timer whether the hero crouches, and keeps pace, animation and enemy senses in step
 * with that. OnUpdate gathers the unaware enemies, asks the rules in RogueMastery_Crouch and then
 * calls Crouch or StandUp, which both may be repeated without harm to the state. Between updates,
 * OnFrame reacts to sprinting and lost cover and blends the speed. The state is shared with
 * TargetFinder through its one Sneaker, and with the hiding spot, which must be refreshed before
 * its cover is read.
 */
#include "game/masteries/moves/stealth/player_crouch.hpp"

#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/stealth/player_hiding_spot.hpp"
#include "game/masteries/moves/stealth/player_silent_kill.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/movement/locomotion_states.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerCrouch);

using Rules = RogueMastery_Crouch;

void PlayerCrouch::OnCreated() {
  // Reacts to a holder at once; otherwise the change would wait for the next timed update.
  CrouchHolders.StateChanged.Add(this, [this](bool) {
    if (Running()) OnUpdate();
  });
}

void PlayerCrouch::OnFirstFrame() {
  _player->Mover().Stance = this;
  _player->OutgoingDamageValidation.Add(HandlerPlace::Multiply, this, &PlayerCrouch::StrengthenAmbush);
  // This event isn't bound to one victim, so TellOfAmbush itself has to sort out hits that aren't
  // the hero's.
  Health::S_DamageTaken.Add(this, &PlayerCrouch::TellOfAmbush);
}

void PlayerCrouch::OnEnabled() { UpdateManager::Register(this); }

void PlayerCrouch::OnDisabled() {
  UpdateManager::Unregister(this);
  // Without this, a disabled hero would remain the Sneaker and keep his list of unaware enemies.
  StandUp();
}

void PlayerCrouch::OnUpdate() {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  if (!rogue || !IsLearned(rogue->Crouch) || _player != Facade::Player || !_player->Health()->IsAlive()) {
    StandUp();
    return;
  }
  // Must be set before the search, because KeepsCrouched compares distances with it.
  _unawareEnemyRange = rogue->Crouch->UnawareEnemyRange();
  const bool isHunted = !FindUnawareEnemies();
  // A finisher can hold the crouch even though its victim, skipped by the search, no longer fills
  // the list.
  const bool finishes = Rules::HoldsThroughFinisher(_isCrouching, _execution->IsExecuting(), _silentKill->IsHushing());
  if (Rules::Crouches(true, _player->Mover().IsSprinting(), isHunted, finishes || !_unawareEnemies.empty(),
                      CrouchHolders.IsActive()))
    Crouch(*rogue->Crouch);
  else
    StandUp();
}

void PlayerCrouch::Crouch(const RogueMastery_Crouch& node) {
  _coverSpeedScale = node.SpeedScale();
  const float noticeLimit = _hidingSpot->Refresh(true);
  // On the change from standing, the pace starts at its target for the present cover. Later
  // updates leave it alone, so that SetPace can blend it. Refresh has to come first, since it
  // renews InCover.
  if (!_isCrouching) _speedScale = Rules::SpeedScaleIn(_hidingSpot->InCover(), _coverSpeedScale);
  _isCrouching = true;
  // Repeated at each update while he crouches, so that the notice limit follows him into and out
  // of hiding.
  TargetFinder::SetSneaker(&Object(), node.NoticeScale(), noticeLimit, node.RearNoticeRange());
}

void PlayerCrouch::StandUp() {
  _isCrouching = false;
  _unawareEnemies.clear();
  if (_hidingSpot) _hidingSpot->Refresh(false);
  // Clears the entry only if it is his own, so standing up can't remove another sneaker.
  if (TargetFinder::Sneaker == &Object()) TargetFinder::SetSneaker(nullptr);
}

// Sorts enemies into those that hunt the hero and those that don't. With a _hunterRange of 20, a
// hunter 25 away is passed over, while one at exactly 20 ends the search. The list is cleared
// again then, because unaware enemies may already have been added.
bool PlayerCrouch::FindUnawareEnemies() {
  _unawareEnemies.clear();
  for (const Ref<AI>& enemy : AI::Instances()) {
    if (!MasteryTargeting::IsEnemy(enemy) || IsBeingFinished(*enemy)) continue;
    if (!enemy->TargetFinder()->Hunts(&Object())) {
      if (KeepsCrouched(*enemy)) _unawareEnemies.push_back(enemy);
    } else if (Distance(enemy->Tf().Position(), Tf().Position()) <= _hunterRange) {
      _unawareEnemies.clear();
      return false;
    }
  }
  return true;
}

bool PlayerCrouch::IsBeingFinished(const AI& enemy) const {
  return Rules::IsBeingFinished(enemy.Animator() && enemy.Animator()->Is("fatal-hit"), _execution->IsPaired(enemy));
}

float PlayerCrouch::DistanceTo(const AI& enemy) const {
  return Rules::FlatDistanceOrHeight(enemy.Tf().Position() - Tf().Position());
}

float PlayerCrouch::NoticeReachOf(const AI& enemy) const {
  return Rules::NoticeReach(enemy.TargetFinder()->Range(), _hiddenEnemyMargin);
}

bool PlayerCrouch::KeepsCrouched(const AI& enemy) const {
  const float distance = DistanceTo(enemy);
  const bool isNear = distance <= NoticeReachOf(enemy), isInRange = distance <= _unawareEnemyRange;
  // The sight test runs only if the distances leave the answer open, which spares a check for the
  // other enemies.
  const bool isSeen = Rules::NeedsSight(isInRange, isNear) && MasteryTargeting::InSight(*_player, enemy);
  return Rules::KeepsCrouched(isSeen, isInRange, isNear);
}

// Tests the enemy's present state, since the list from the last update may still hold one who has
// begun to hunt the hero or is being finished.
bool PlayerCrouch::PointsAt(Ref<const AI> enemy) const {
  if (!MasteryTargeting::IsEnemy(enemy) || IsBeingFinished(*enemy)) return false;
  return Rules::PointsAt(_isCrouching, enemy->TargetFinder()->Hunts(&Object()), DistanceTo(*enemy),
                         Rules::ArrowReach(_unawareEnemyRange, NoticeReachOf(*enemy)));
}

// Loss of cover triggers a full update at once, while new cover is found by the next regular one.
// The last test is repeated because either branch may have made him stand up.
void PlayerCrouch::OnFrame() {
  if (!_isCrouching) return;
  if (_player->Mover().IsSprinting())
    StandUp();
  else if (_hidingSpot->InCover() && !_hidingSpot->Track(true))
    OnUpdate();
  if (_isCrouching) SetPace();
}

void PlayerCrouch::SetPace() {
  const float wanted = Rules::SpeedScaleIn(_hidingSpot->InCover(), _coverSpeedScale);
  // The full way between 1 and the cover scale takes the blend time. With a scale of 0.6, a time
  // of 0.3 and a frame of 0.03 s, the step is 0.1 * 0.4 = 0.04, so ten frames. The lower bound
  // prevents division by zero.
  const float step = float(Time::Delta()) / std::max(_coverSpeedBlendTime, 0.01f) * std::abs(1 - _coverSpeedScale);
  _speedScale = MoveTowards(_speedScale, wanted, step);
  Animator& animator = _player->Animator()->Animator();
  // The crouched run is slower than the standing one, so it must play faster to cover the same
  // ground: 4.5 / 3.11 is about 1.45 at full movement and a scale of 1.
  animator.SetFloat("crouch-speed", _runSpeed * animator.Float("movement-speed") * _speedScale / _crouchRunSpeed);
}

Name PlayerCrouch::CrouchedOf(Name standing) const {
  const auto found = std::ranges::find(_locomotions, standing, &Locomotion::Standing);
  return found != _locomotions.end() ? found->Crouched : Name();
}

// Lengthens the cross-fade only when changing between standing and crouched: 0.1 becomes 0.35, but
// 0.5 stays. The call remembers its answer, so a second call for the same change no longer
// lengthens it. A state without a crouched version is returned as it is.
Name PlayerCrouch::LocomotionOf(Name standing, float& crossFade) {
  const Name crouched = _isCrouching ? CrouchedOf(standing) : Name();
  if (bool(crouched) != _crouchedLocomotion) {
    _crouchedLocomotion = bool(crouched);
    crossFade = std::max(crossFade, _blendTime);
  }
  return crouched ? crouched : standing;
}

float PlayerCrouch::StepVolume() const {
  return Rules::StepVolume(_isCrouching, _hidingSpot->InCover(), _quietStepVolume);
}

float PlayerCrouch::BushRustleVolume() const {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  return rogue && rogue->HidingSpot ? rogue->HidingSpot->RustleVolumeWhen(_isCrouching) : 1;
}

void PlayerCrouch::AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const {
  if (grip.Learned.Crouch) states.push_back(CrouchedOf(LocomotionStates::LocomotionOf(grip.Hands, false)));
}

void PlayerCrouch::Locomotion::Describe(Fields& f) {
  f("standing", Standing);
  f("crouched", Crouched);
}

void PlayerCrouch::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("hidingSpot", _hidingSpot, Fill::Self);
  f("execution", _execution, Fill::Self);
  f("silentKill", _silentKill, Fill::Self);
  f("checkInterval", _checkInterval);
  f("hunterRange", _hunterRange);
  f("hiddenEnemyMargin", _hiddenEnemyMargin);
  f("blendTime", _blendTime);
  f("runSpeed", _runSpeed);
  f("crouchRunSpeed", _crouchRunSpeed);
  f("coverSpeedBlendTime", _coverSpeedBlendTime);
  f("quietStepVolume", _quietStepVolume);
  f("locomotions", _locomotions);
  f("ambushPopupColor", _ambushPopupColor);
}
