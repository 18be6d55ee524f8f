/*
 * Counts the users of a running power and undoes its changes when the last one leaves. Join()
 * takes the mechanic and the hero from the first user only. Each Enter() makes a change and
 * registers its reversal in the same step, under the same key.
 */
#include "game/mechanics/mechanic_tracker.hpp"

#include "engine/scene/component_life.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"

bool MechanicTracker::Join(Ptr<UniqueMechanic> mechanic, ::Player& player) {
  if (++_users > 1) return false;
  _mechanic = std::move(mechanic);
  _player = &player;
  return true;
}

void MechanicTracker::Leave() {
  // A tracker that is already ending, for instance together with the hero, isn't destroyed a
  // second time.
  if (--_users <= 0 && !IsEnded()) ComponentLife::Destroy(*this);
}

void MechanicTracker::Own(SceneObject& made) {
  OnEnd([owned = Ref<SceneObject>(&made)] {
    if (owned) owned->Destroy();
  });
}

void MechanicTracker::Enter(ActivationStack& switched) {
  switched.Activate(this);
  OnEnd([this, &switched] { switched.TryDeactivate(this); });
}

void MechanicTracker::Enter(ExtraValuesCollection& values, float value) {
  values.Set(this, value);
  OnEnd([this, &values] { values.Remove(this); });
}

void MechanicTracker::Enter(MechanicScaler& scaler, float factor) {
  scaler.Set(_mechanic, factor);
  OnEnd([this, &scaler] { scaler.Remove(_mechanic); });
}
