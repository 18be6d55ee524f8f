// What the objects of the world remember for the hero, each under its Guid.
#pragma once
#include "game/core/items_container.hpp"

// Whether it was opened, raised, killed or switched; or a value that says more.
template <class T = bool> struct ObjectState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<T> State{this, "State"};
};
template <class T = bool> using ObjectStates = AutoExpandItemsContainer<ObjectState<T>>;
using FloatStates = ObjectStates<float>;

// Forgotten with each new day.
struct DailyObjectStates : ObjectStates<> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  ObservableProperty<DateTime> LastUpdatedAt{this, "LastUpdatedAt"};

  void ResetIfExpired(DateTime now);  // a clock that was set back resets nothing
};

// What grows again after the harvest.
struct TimerObjectState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<DateTime> FireTimeV3{this, "FireTimeV3"};          // kept for older saves
  ObservableProperty<DateTime> HarvestedUntil{this, "HarvestedUntil"};  // Utc
};
using TimerObjectStates = AutoExpandItemsContainer<TimerObjectState>;

// A place where the hero may put a ladder.
struct PlaceLadderInteractableCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> CurrentPlacedLadder{this, "CurrentPlacedLadder"};
};
using PlaceLadderInteractableCacheCollection = AutoExpandItemsContainer<PlaceLadderInteractableCache>;
