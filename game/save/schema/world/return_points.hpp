// Places to which the hero returns.
#pragma once
#include "game/core/properties_container.hpp"

// The entrance of the dungeon that the hero has entered. It is valid until he is back in the world, and isn't saved.
struct LastDungeonEntrance : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsValid{this, "IsValid"};
  ObservableProperty<Vec3> Position{this, "Position"};
};

// Where the hero returns to from the dungeon. It is saved, but a later launch doesn't use it: if the game was closed
// while he was inside, he starts at his fountain.
struct DungeonReturnPointCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsValid{this, "IsValid"};
  ObservableProperty<std::string> Dungeon{this, "Dungeon"};  // its Guid
  ObservableProperty<Vec3> Position{this, "Position"};
  ObservableProperty<float> Yaw{this, "Yaw"};  // in degrees
};

// The revive fountain that was activated last.
struct ActiveFountain : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<Guid> Fountain{this, "Fountain"};
  ObservableProperty<Vec3> Position{this, "Position"};
};

struct MiniTeleport : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> Placed{this, "Placed"};
  ObservableProperty<Vec3> Position{this, "Position"};
};
