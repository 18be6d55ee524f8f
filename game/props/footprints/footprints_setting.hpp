// Whose footprints the player wants to see.
#pragma once
#include "game/save/schema/settings/settings.hpp"

struct FootprintsSetting {
  FootprintsSetting() = delete;

  static inline Event<> Changed;

  static FootprintsLevel Level();  // All, until Observe is called
  static bool Hero() { return Level() != FootprintsLevel::Off; }
  static bool Enemies() { return Level() == FootprintsLevel::All; }

  static void Observe(ObservableProperty<FootprintsLevel>& level);
  // Sets the level that goes with the graphics mode, unless that was done before.
  static void TakeFromModeOnce(Settings& settings, FootprintsLevel ofMode);
};
