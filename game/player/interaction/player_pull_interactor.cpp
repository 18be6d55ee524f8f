#include "game/player/interaction/player_pull_interactor.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerPullInteractor);
REGISTER_TYPE(IPullIntractable);

void PlayerPullInteractor::Describe(Fields& f) {
  f("player", _player, Fill::Parent);
  f("body", _body, Fill::Parent);
  f("mirrorForward", _mirrorForward, Fill::Required);
}

void PlayerPullInteractor::OnCreated() { _player->Mover().Dropping.Add(this, &PlayerPullInteractor::Drop); }

PlayerInteractor& PlayerPullInteractor::Interactor() const { return _player->Interactor(); }
Task<bool> PlayerPullInteractor::FreeHands() { return _player->Equipment().FreeHands(HandsKey); }
void PlayerPullInteractor::ReturnHands() { _player->Equipment().ReturnHands(HandsKey); }

void PlayerPullInteractor::SetCurrentMovable(Ref<IPullIntractable> movable) {
  if (const auto before = std::exchange(_currentMovable, movable)) before->Detach(*this);
  PlayerMover& mover = _player->Mover();
  if (!movable) {
    mover.Pulling.TryDeactivate(HandsKey);
    mover.MovementDeactivator.TryDeactivate(HandsKey);
    return;
  }
  mover.Pulling.Activate(HandsKey);
  mover.MovementDeactivator.Activate(HandsKey);  // the thing moves him, not the root motion of his animation
  movable->Attach(*this);
}

void PlayerPullInteractor::Drop() {
  if (_currentMovable) _currentMovable->Release(*this);
  if (_currentMovable.Id()) LetGoAtOnce();
}

void PlayerPullInteractor::LetGoAtOnce() {
  SetCurrentMovable(nullptr);
  ReturnHands();
}

void PlayerPullInteractor::OnFrame() {
  if (!_currentMovable.Id()) {
    _mirrorForward->SetLocalPosition(Lerp(_mirrorForward->LocalPosition(), Vec3::Zero, float(Time::Delta())));
    return;
  }
  if (_currentMovable) _currentMovable->Move(*this);
  if (!_currentMovable.Id()) return;  // it has made him let go
  if (!_currentMovable || _player->Animator()->IsNot("pull")) LetGoAtOnce();
}
