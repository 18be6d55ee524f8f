// What the objects of the world remember for the hero, each under its Guid.
#pragma once
#include "game/core/items_container.hpp"

template <class T = bool> struct ObjectState : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<T> State{this, "State"};
};
template <class T = bool> using ObjectStates = AutoExpandItemsContainer<ObjectState<T>>;
using FloatStates = ObjectStates<float>;

struct DailyObjectStates : ObjectStates<> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
};

struct TimerObjectStates : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
struct PlaceLadderInteractableCacheCollection : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
};
