// For enemies with several hit volumes. The integer of an animation event ("0.7 hit 2") selects which of them strike.
#pragma once
#include <vector>

#include "engine/animation/animation_event.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

using Attackers = std::vector<Ref<MeleeAttacker>>;

namespace Strikes {
void ById(const Attackers& attackers, const AnimationEvent& event);  // all that have this id: none, one or several
void ByIndex(const Attackers& attackers, const AnimationEvent& event);

// Returns null for an empty entry, and for an index outside the list, which is logged as an error.
Ref<MeleeAttacker> At(const Attackers& attackers, int index);
}  // namespace Strikes
