// Tells when the weapons in the hero's hands may have changed.
#pragma once
#include <vector>

#include "engine/core/event.hpp"

class Player;

namespace WeaponHands {
// When a weapon is equipped or removed, the set is switched, or a slot is blocked or freed, and often several times for
// one change: whoever hears it reads the hands again. It ends with the subscriptions. There are none before the hero's
// equipment has its slots, which is in his first frame.
[[nodiscard]] std::vector<Subscription> Watch(Ref<Player> player, const Callback<void()>& changed);
}  // namespace WeaponHands
