// Where the hero comes back to.
#pragma once
#include "game/core/properties_container.hpp"

// The entrance of the dungeon that was entered last, since the start of the game.
struct LastDungeonEntrance : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> IsValid{this, "IsValid"};
  ObservableProperty<Vec3> Position{this, "Position"};
};

// The same for a hero who is still in the dungeon when the game is saved.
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
