// The lifted curse: to whoever wears all that was the general's, his things do no more harm.
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/powers/heirlooms/skeleton_curse.hpp"

namespace {
class UM_BlackLaurel_LiftedCurse : public HoplitePower<class LiftedCurseTracker> {
 public:
  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line("black-laurel-lifted-curse")}; }
};

// The stats are applied anew after every change of the hero's powers, and ask for the curse then.
class LiftedCurseTracker : public HopliteMechanicTracker {
  void Begin() override {
    UniqueMechanicBossSkeleton::SetCurseLifted(&Player(), true);
    OnEnd([this] { UniqueMechanicBossSkeleton::SetCurseLifted(&Player(), false); });
  }
};
}  // namespace
REGISTER_TYPE(UM_BlackLaurel_LiftedCurse);
