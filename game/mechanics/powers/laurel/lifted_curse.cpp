// The lifted curse: whoever wears all of the general's things is no longer cursed by them.
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/powers/heirlooms/skeleton_curse.hpp"

namespace {
class UM_BlackLaurel_LiftedCurse : public HoplitePower<class LiftedCurseTracker> {
 public:
  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line("black-laurel-lifted-curse")}; }
};

// Lifts the curse while the whole set is worn. It needn't refresh the hero's stats: they are computed again after each
// change of his powers.
class LiftedCurseTracker : public HopliteMechanicTracker {
  void Begin() override {
    UniqueMechanicBossSkeleton::SetCurseLifted(&Player(), true);
    OnEnd([this] { UniqueMechanicBossSkeleton::SetCurseLifted(&Player(), false); });
  }
};
}  // namespace
REGISTER_TYPE(UM_BlackLaurel_LiftedCurse);
