/*
 * Finds the container at each call, so that a flag without a replacement container follows the
 * current hero when he changes.
 */
#include "game/world/saved_flag.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(IStateObject);
REGISTER_TYPE(IGuidable);
REGISTER_TYPE(SavedFlag);

ObjectStates<>& SavedFlag::Cache() const {
  return _cache ? *_cache : Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates;
}

ObjectStates<>& SavedFlag::RuntimeCache() const {
  return _runtimeCache ? *_runtimeCache : Facade::Storage->CurrentCharacterStorage().Progress.RuntimeObjectStates;
}

// Leaves out "persistent", so such an object keeps what its constructor or SetPersistent chose.
void SavedFlag::DescribeGuid(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("sharesGuid", _sharesGuid);
}

void SavedFlag::DescribeFlag(Fields& f) {
  DescribeGuid(f);
  f("persistent", _persistent);
}
