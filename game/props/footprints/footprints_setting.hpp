// Whose footprints the player wants to see.
#pragma once
#include "game/save/schema/settings/settings.hpp"

struct FootprintsSetting {
  FootprintsSetting() = delete;

  static inline Event<> Changed;

  static FootprintsLevel Level();  // all, until a setting is observed
  static bool Hero() { return Level() != FootprintsLevel::Off; }
  static bool Enemies() { return Level() == FootprintsLevel::All; }

  static void Observe(ObservableProperty<FootprintsLevel>& level);
  // Saves that are older than the setting get the level that goes with their graphics mode.
  static void TakeFromModeOnce(Settings& settings, FootprintsLevel ofMode);
};
