// The hero's attributes.
#pragma once
#include "game/core/properties_container.hpp"

struct StatPoints : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Points{this, "Points"};
  ObservableProperty<int> TempPointsToAdd{this, "TempPointsToAdd", 0, SkipStorageAll};  // chosen, not applied yet

  // Adds the choice that isn't applied yet without changing either number: 12 points with 3 chosen
  // show as 15. When the choice is applied, TempPointsToAdd must go back to 0, or the preview
  // counts it twice.
  int TotalPointsForPreview() const { return Points + TempPointsToAdd; }
};

struct Stats : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> FreePoints{this, "FreePoints"};
  StatPoints Vitality{this, "Vitality"}, Endurance{this, "Endurance"}, Strength{this, "Strength"},
      Dexterity{this, "Dexterity"}, Intelligence{this, "Intelligence"};
};
