// Decides which skeletons one cast raises, and into which slots.
#pragma once
#include <span>
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class AI;
class Health;

class SkeletonPlan {
 public:
  struct Rising {
    int Slot = 0;
    bool FromCorpse = true;

    friend bool operator==(Rising, Rising) = default;
  };
  using Slots = std::vector<Ref<Health>>;  // the skeleton in each slot; slots beyond the end are empty

  static bool IsEmpty(const Slots& slots, int slot);
  // Plans to raise as many corpses as possible. If no corpse can be raised and `corpseless` is set, plans one skeleton
  // without a corpse.
  static std::vector<Rising> PlanRaise(const Slots& slots, std::span<const bool> open, int corpses, bool corpseless);

  static bool CanRaise(const AI& body);
  static bool HasPosition(const AI& body);
  static std::vector<Ref<AI>> GetCorpsesInRange(Vec3 hero);
};
