/*
 * Serves as the way in and the way back. If the hero comes from outside, the gates start open and
 * OnFrame shuts them behind him. Later, Validate asks whether he wants to leave, and a yes unlocks
 * the gates and starts LeaveDungeon, which exits once he has passed them.
 */
#include "game/dungeons/launcher/dungeon_entrance_door.hpp"

#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/launcher/passing_gates.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonEntranceDoor);

static Task<> LeaveDungeon() {
  if (co_await PassingGates::PassDuringRun()) co_await Facade::DungeonMode->Exit(RunEndReason::LeftEarly);
}

void DungeonEntranceDoor::OnCreated() {
  _gates->SetName(LocString("Master", "Leave Dungeon"));
  _gates->InteractionValidators().Add(this);
}

void DungeonEntranceDoor::OnFirstFrame() {
  if (_arrival >= 0) return;
  _gates->ShowOpened();
  _standsOpen = true;
}

void DungeonEntranceDoor::OnFrame() {
  if (!_standsOpen || !Facade::Player) return;
  // The distance counts along the way in: a hero 1 m outside gives -1, so the gates stay open
  // until he is 1.5 m inside.
  if (Dot(Facade::Player->Tf().Position() - Tf().Position(), IntoTheRoom()) < ClearOfTheGates) return;
  _standsOpen = false;
  _gates->Close().Detach();
}

Vec3 DungeonEntranceDoor::IntoTheRoom() const {
  const Vec3 forward = Normalized(Flat(Tf().Forward()));
  const Ref<Transform> inside = _gates ? _gates->PushPoint() : nullptr;  // where the hero pushes the gates to leave
  // The forward axis may point either way, so it is flipped if the push point lies behind it.
  return inside && Dot(forward, inside->Position() - Tf().Position()) < 0 ? -forward : forward;
}

Pose DungeonEntranceDoor::Arrival() const {
  const Vec3 in = IntoTheRoom();
  return {Tf().Position() + in * _arrival, Quat::Look(in)};
}

Task<GatesValidationState> DungeonEntranceDoor::Validate(Ref<PlayerInteractor>) {
  if (!co_await DungeonLeaveConfirmation::AskAsync(DungeonLeaveWay::Gate)) co_return GatesValidationState::Locking;
  // Not awaited: the gates need this answer before the hero can pass them.
  LeaveDungeon().Detach();
  co_return GatesValidationState::Unlocked;
}

void DungeonEntranceDoor::Describe(Fields& f) {
  f("gates", _gates, Fill::Self);
  f("passage", _passage);
  f("arrival", _arrival);
}
