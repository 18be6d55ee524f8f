/*
 * Goes straight to the current hero's progress, so a container set with SetCache has no effect
 * here.
 */
#include "game/world/saved_state.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

ObjectState<>& SavedStateOf(const Guid& object, bool persistent) {
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  return (persistent ? progress.ObjectStates : progress.RuntimeObjectStates)[object];
}
