/*
 * Reports the hero's free mastery points, or 0 until masteries are unlocked, and watches the
 * number of free points for changes.
 */
#include "game/ui/windows/masteries/ui_masteries_button_alert.hpp"

#include "engine/data/types.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/ui/windows/hud/hud_windows.hpp"

REGISTER_TYPE(UIMasteriesButtonAlert);

int UIMasteriesButtonAlert::Count() const {
  return HudWindows::MasteriesUnlocked() ? MasteryPoints::OfHero().FreePoints.Value() : 0;
}

void UIMasteriesButtonAlert::Subscribe() { Watch(MasteryPoints::OfHero().FreePoints.ValueChanged); }
