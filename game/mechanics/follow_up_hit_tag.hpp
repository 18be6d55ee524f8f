// Marks a hit that a mechanic adds to a real blow: nobody recoils from it, and no other power answers it.
#pragma once
#include "engine/core/ref.hpp"

class UniqueMechanic;

struct FollowUpHitTag {
  Ref<const UniqueMechanic> Source;  // none if no mechanic stands behind it
};
