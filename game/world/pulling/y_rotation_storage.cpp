/*
 * Stores a single angle, the local one around Y, under the object's Guid, in either the persistent
 * or the runtime states of the current character. OnFirstFrame applies it if the flag is set.
 */
#include "game/world/pulling/y_rotation_storage.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(YRotationStorage);

ObservableProperty<float>& YRotationStorage::FloatState() const {
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  return (Persistent() ? progress.FloatStates : progress.RuntimeFloatStates)[Guid()].State;
}

void YRotationStorage::SaveRotation() {
  FloatState() = _target->LocalRotation().ToEuler().Y;
  Flag() = true;
}

void YRotationStorage::OnFirstFrame() {
  if (!Flag()) return;
  // X and Z keep their present values, since they aren't saved.
  const Vec3 angles = _target->LocalRotation().ToEuler();
  _target->SetLocalRotation(Quat::Euler(angles.X, FloatState(), angles.Z));
}

void YRotationStorage::Describe(Fields& f) {
  DescribeFlag(f);
  f("target", _target, Fill::Required);
}
