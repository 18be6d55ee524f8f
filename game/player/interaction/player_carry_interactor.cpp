#include "game/player/interaction/player_carry_interactor.hpp"

#include "engine/animation/state_flag.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerCarryInteractor);

namespace {
constexpr Name CarryKey = "carry-overhead", CarryFlag = "carry";
}

void PlayerCarryInteractor::Describe(Fields& f) {
  f("player", _player, Fill::Parent);
  f("anchor", _anchor, Fill::Required);
}

void PlayerCarryInteractor::OnCreated() {
  _player->Animator()->TransitionStarted.Add(this, &PlayerCarryInteractor::OnTransitionStarted);
  _player->Mover().Dropping.Add(this, &PlayerCarryInteractor::Drop);
}

void PlayerCarryInteractor::SetCurrentMovable(Ref<ICarryIntractable> movable) {
  // `before` still has its id if the thing was destroyed in his hands: he gets his weapons back even then.
  if (const auto before = std::exchange(_movable, movable); before.Id()) {
    if (before) before->Drop();
    _player->Mover().Carrying.TryDeactivate(CarryKey);
    _player->Equipment().ReturnHands(CarryKey);
  }
  if (!movable) return;
  movable->Grab(*_anchor);
  _player->Mover().Carrying.Activate(CarryKey);
  for (auto* slot : _player->Equipment().HeroWeaponSlots()) slot->Deactivator.Activate(CarryKey);
}

void PlayerCarryInteractor::OnFrame() {
  if (!_movable.Id()) return;
  if (!_movable || _player->Animator()->IsNot(CarryFlag) || !_movable->Body().IsKinematic()) Drop();
}

// The state flag "carry" stays set until the fade is over, which would be too late when he is hit or rolls.
void PlayerCarryInteractor::OnTransitionStarted(const Ptr<ITransitionResult>& transition) {
  const Animator& animator = _player->Animator()->Animator();
  if (!_movable || transition->AnimationData().Layer != 0 || !animator.InTransition(0)) return;
  const auto& flags = StateFlag::AllFlagStates();
  const auto entered = flags.find(animator.Next(0).FullPath);
  if (entered == flags.end() || entered->second->FlagName() != CarryFlag) Drop();
}
