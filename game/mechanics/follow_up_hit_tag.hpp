// Marks a hit that a mechanic deals in addition to the hero's own blows: he doesn't recoil if it is blocked, and it
// doesn't trigger powers that react to his hits.
#pragma once
#include "engine/core/ref.hpp"

class UniqueMechanic;

struct FollowUpHitTag {
  Ref<const UniqueMechanic> Source;  // null if no mechanic dealt the hit
};
