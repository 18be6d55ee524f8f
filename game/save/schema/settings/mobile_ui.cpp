/*
 * Restores scales, positions and the stick's zone, but leaves MoveStickMode and SnapToButtons
 * alone.
 */
#include "game/save/schema/settings/mobile_ui.hpp"

void MobileUI::ResetLayout() {
  Scale.RestoreToDefaultValue();
  MoveStickZone.OffsetMin.RestoreToDefaultValue();
  MoveStickZone.OffsetMax.RestoreToDefaultValue();
  for (auto& control : Items()) control.Reset();
}
