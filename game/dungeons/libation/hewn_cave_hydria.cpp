/*
 * Follows a jar as it is carried, dropped, spilled and returned to its spring. OnFrame compares
 * the hero's hands with the last known state, and OnCarriedChanged then applies or removes the
 * slowdown and the listening for blows, so nobody has to report a pickup or a drop. _isCarried can
 * therefore lag behind IsInHisHands until the next frame.
 */
#include "game/dungeons/libation/hewn_cave_hydria.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/render/renderer.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"

REGISTER_TYPE(HewnCaveHydria);

namespace {
constexpr Name SpeedKey = "hewncave-hydria";
constexpr float CarrySpeed = 0.8f;
}  // namespace

void HewnCaveHydria::Bind(Transform& home, Ref<Transform> spring) {
  _home = &home;
  _spring = spring;
}

bool HewnCaveHydria::IsInHisHands() const {
  return Facade::Player && CarryOverheadIntractable::CarriedBy(*Facade::Player) == _carry;
}

void HewnCaveHydria::OnFrame() {
  // No id means that Bind hasn't set a home yet. An id whose object is gone means that the home
  // was destroyed, which is handled below.
  if (!_home.Id()) return;
  if (!_home) {  // the hero carried it until its room was unloaded; a new one comes with the room
    Object().Destroy();
    return;
  }
  const bool hasDied = Facade::Player && !Facade::Player->Health()->IsAlive();
  // Must come before the comparison: Spill does nothing once _isCarried has been cleared.
  if (hasDied) Spill();  // he may have died without a blow, for example by drowning
  if (const bool isCarried = IsInHisHands(); isCarried != _isCarried) OnCarriedChanged(isCarried);
  if (IsLost()) ReturnToSpring(0.5).Detach();
}

bool HewnCaveHydria::IsLost() const {
  // With the spring at height 10 and _lostBelow at 4, a jar that lies lower than 6 is lost.
  return !_isCarried && !_isAway && _spring && Tf().Position().Y < _spring->Position().Y - _lostBelow;
}

void HewnCaveHydria::OnCarriedChanged(bool isCarried) {
  _isCarried = isCarried;
  _carrierHit = {};
  if (!isCarried) {
    Unslow();
    GoHome();
    return;
  }
  Player& hero = *Facade::Player;
  hero.Mover().MaxSpeedScaler.Set(SpeedKey, CarrySpeed);
  _carrierHit = hero.Health()->DamageTaken.Subscribe(this, &HewnCaveHydria::OnCarrierHit);
}

// Also runs when the jar is destroyed, so that the hero doesn't stay slow if it vanishes from his
// hands.
void HewnCaveHydria::Unslow() {
  if (Facade::Player) Facade::Player->Mover().MaxSpeedScaler.Remove(SpeedKey);
}

void HewnCaveHydria::OnCarrierHit(const DamageTakenEventArgs& hit) {
  if (hit.Damage > 0) Spill();
}

void HewnCaveHydria::Spill() {
  constexpr double spillSeconds = 3, refillSeconds = 3;
  // After a drop, _isCarried stays set until the next OnFrame, so _isAway has to stop a second
  // blow from spilling the jar again.
  if (!_isCarried || _isAway) return;
  ForceDrop();
  Effects::Play(_spill, {Tf().Position(), {}}, spillSeconds);
  Spilled.RaiseLogged();
  ReturnToSpring(refillSeconds).Detach();
}

void HewnCaveHydria::ForceDrop() {
  if (IsInHisHands()) CarryOverheadIntractable::LetGo(*Facade::Player);
}

// Tries the regular release first, and forces the jar out of his hands if that fails or throws.
// The result is true in both cases, since he did carry it.
Task<bool> HewnCaveHydria::PutDown(Ref<Player> hero) {
  if (!hero || CarryOverheadIntractable::CarriedBy(*hero) != _carry) co_return false;
  _carrierHit = {};  // it is poured already, so a blow spills nothing more
  bool isDown = false;
  try {
    isDown = co_await CarryOverheadIntractable::Release(hero);
  } catch (const std::exception& error) { Log::Exception(error, this); }
  if (!isDown) ForceDrop();
  co_return true;
}

Task<> HewnCaveHydria::ReturnToSpring(double delay) {
  if (std::exchange(_isAway, true)) co_return;
  // Runs even if a wait throws; otherwise the jar would count as away for good and could never
  // return again.
  const Finally back{[&] { _isAway = false; }};
  co_await Wait::NextFrame(this);
  GoHome();
  HoldStill();
  SetVisible(false);
  co_await Wait::Seconds(delay, this);
  if (_spring) {
    HoldStill();
    Tf().SetPose(_spring->Position(), _spring->Rotation());
  }
  SetVisible(true);
}

void HewnCaveHydria::GoHome() {
  if (_home && Tf().Parent() != _home.Get()) Tf().SetParent(_home.Get());
}

void HewnCaveHydria::HoldStill() {
  RigidBody& body = _carry->Body();
  body.SetVelocity({});
  // Keeps the jar from falling while its colliders are disabled.
  body.SetKinematic(true);
}

void HewnCaveHydria::SetVisible(bool isVisible) {
  constexpr bool AlsoInactive = true;
  for (const auto& drawn : FindAllBelow<Renderer>(AlsoInactive)) drawn->SetEnabled(isVisible);
  for (const auto& collider : FindAllBelow<Collider>(AlsoInactive)) collider->SetEnabled(isVisible);
  _carry->SetCanInteract(isVisible);
}

void HewnCaveHydria::Describe(Fields& f) {
  f("carry", _carry, Fill::Self);
  f("spill", _spill);
  f("lostBelow", _lostBelow);
}
