// Past weeks whose rewards the hero hasn't received by mail yet.
#pragma once
#include "game/core/items_container.hpp"

struct PendingDungeonFloor : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Stars{this, "Stars"};
  ObservableProperty<int> ClaimedTiers{this, "ClaimedTiers"};  // a bit mask, one bit for each tier

  int Floor() const { return ParseInt(Key()).value_or(0); }
};
using PendingDungeonFloors = AutoExpandItemsContainer<PendingDungeonFloor>;  // keyed by the number of the floor

struct PendingDungeonWeek : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<std::string> Dungeon{this, "Dungeon"};  // its Guid
  ObservableProperty<int> Cycle{this, "Cycle"};
  PendingDungeonFloors Floors{this, "Floors"};
};

struct PendingDungeonWeeks : AutoExpandItemsContainer<PendingDungeonWeek> {
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
  static std::string KeyOf(std::string_view dungeon, int cycle) { return fmt::format("{}-{}", dungeon, cycle); }
};
