// Calls back when the weapons in the hero's hands may have changed.
#pragma once
#include <vector>

#include "engine/core/event.hpp"

class Player;

namespace WeaponHands {
// Calls `changed` when a weapon is equipped, removed, stowed or taken out again, or the set is switched, often several
// times for one change. The callback has to read the hands again. The calls end with the returned subscriptions. Call
// this only if PlayerEquipment::IsInitialized(): before that the hero has no slots, and nothing is watched.
[[nodiscard]] std::vector<Subscription> Watch(Ref<Player> player, const Callback<void()>& changed);
}  // namespace WeaponHands
