/*
 * Relays the player's footprint level from one observed property to the listeners of Changed.
 * Level() asks the property at every call, so no copied value can go stale.
 */
#include "game/props/footprints/footprints_setting.hpp"

#include "engine/core/start_up.hpp"

namespace {
Ref<ObservableProperty<FootprintsLevel>> observedLevel;
Subscription levelChanges;
}  // namespace

START_UP(ResetStatics, [] {
  levelChanges = nullptr;
  observedLevel = nullptr;
  FootprintsSetting::Changed.Clear();
});

FootprintsLevel FootprintsSetting::Level() { return observedLevel ? observedLevel->Value() : FootprintsLevel::All; }

void FootprintsSetting::Observe(ObservableProperty<FootprintsLevel>& level) {
  observedLevel = &level;
  levelChanges = level.ValueChanged.Subscribe(&level, [](const auto&) { Changed.RaiseLogged(); });
  // Raised at once as well, because the newly observed property may already hold another level
  // than the one listeners last saw.
  Changed.RaiseLogged();
}

void FootprintsSetting::TakeFromModeOnce(Settings& settings, FootprintsLevel ofMode) {
  if (settings.FootprintsFromModeV1) return;
  settings.Footprints = ofMode;
  settings.FootprintsFromModeV1 = true;
}
