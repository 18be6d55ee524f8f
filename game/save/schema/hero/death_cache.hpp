// The gold that a hero lost by dying.
#pragma once
#include "game/core/encrypted_property.hpp"

struct RestoreGoldCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  EncryptedProperty_Decimal Amount{this, "Amount"};
  ObservableProperty<Vec3> Position{this, "Position"};
  ObservableProperty<bool> PositionUnknown{this, "PositionUnknown"};
};

struct DeathCache : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  RestoreGoldCache CurrentGoldToRestore{this, "CurrentGoldToRestore"};
  // The previous loss, kept so that the current one can be undone.
  RestoreGoldCache PreviousGoldToRestore{this, "PreviousGoldToRestore", SkipStorageAll};
};
