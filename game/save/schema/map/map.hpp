// The saved state of a hero's world map.
#pragma once
#include "game/core/items_container.hpp"
#include "game/save/schema/map/fog_of_war.hpp"

struct MapRegion : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsFound{this, "IsFound"};
};
using MapRegions = AutoExpandItemsContainer<MapRegion>;  // keyed by Guid

// A pin with a sentence or two that the player has put together from templates and words. All strings are names from
// the vocabulary of notes.
struct MapNote : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<float> X{this, "X"}, Z{this, "Z"};
  ObservableProperty<std::string> Icon{this, "Icon"}, Colour{this, "Colour"};
  ObservableProperty<std::string> Template1{this, "Template1"}, Word1{this, "Word1"};
  ObservableProperty<std::string> Template2{this, "Template2"}, Word2{this, "Word2"};
  ObservableProperty<DateTime> CreatedAt{this, "CreatedAt"};  // Utc

  bool HasSecondLine() const { return !Template2->empty() && !Word2->empty(); }
};

struct MapNotes : AutoExpandItemsContainer<MapNote> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  bool IsFull() const { return Count() > 49; }

  using AutoExpandItemsContainer::Create;
  MapNote& Create();  // adds an empty note under a new key
};

enum class MapContentTypes { Map, Regions };

struct Map : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<float> UiZoomMap{this, "UiZoomMap", 1}, UiZoomRegions{this, "UiZoomRegions", 1};  // from 0 to 1
  ObservableProperty<MapContentTypes> MapContentType{this, "MapContentType"};                          // what is shown
  ::FogOfWarV2 FogOfWarV2{this, "FogOfWarV2"};
  ::FogOfWarV3 FogOfWarV3{this, "FogOfWarV3"};
  ::MapRegions MapRegions{this, "MapRegions"};
  ::MapNotes MapNotes{this, "MapNotes"};
};
