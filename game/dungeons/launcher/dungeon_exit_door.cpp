/*
 * Takes the hero onward at the end of a stage. Validate unlocks without a question and starts
 * LoadNextLevel, which waits until he has passed the gates and then leaves the choice between next
 * stage and exit to the launcher.
 */
#include "game/dungeons/launcher/dungeon_exit_door.hpp"

#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/launcher/passing_gates.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonExitDoor);

Task<> DungeonExitDoor::LoadNextLevel() {
  if (co_await PassingGates::PassDuringRun()) co_await Facade::DungeonMode->EnterNextStageOrExit();
}

Task<GatesValidationState> DungeonExitDoor::Validate(Ref<PlayerInteractor>) {
  // Detached, because the passing it waits for can't happen before this call has unlocked the
  // gates.
  LoadNextLevel().Detach();
  co_return GatesValidationState::Unlocked;
}

void DungeonExitDoor::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.HasExitDoor = true;
  block.ExitDoorPosition = place.LocalPosition;
}

void DungeonExitDoor::Describe(Fields& f) {
  f("gates", _gates, Fill::Self);
  f("passage", _passage);
}
