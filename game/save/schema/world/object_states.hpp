// States in the save tree, keyed by the Guid of an object or item, or by a name.
#pragma once
#include "game/core/items_container.hpp"

// Whether an object was opened, raised, killed or switched; or, with another T, a value with more detail.
template <class T = bool> struct ObjectState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<T> State{this, "State"};
};
template <class T = bool> using ObjectStates = AutoExpandItemsContainer<ObjectState<T>>;
using FloatStates = ObjectStates<float>;

// States that are cleared each day.
struct DailyObjectStates : ObjectStates<> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<DateTime> LastUpdatedAt{this, "LastUpdatedAt"};

  void ResetIfExpired(DateTime now);  // a clock that was set back resets nothing
};

// Something that grows again after it was harvested.
struct TimerObjectState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> FireTimeV3{this, "FireTimeV3"};          // unused; kept for older saves
  ObservableProperty<DateTime> HarvestedUntil{this, "HarvestedUntil"};  // Utc
};
using TimerObjectStates = AutoExpandItemsContainer<TimerObjectState>;

// A place where the hero may put a ladder.
struct PlaceLadderInteractableCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> CurrentPlacedLadder{this, "CurrentPlacedLadder"};
};
using PlaceLadderInteractableCacheCollection = AutoExpandItemsContainer<PlaceLadderInteractableCache>;
