// Describes a bow whose arrows turn on their target. They do so by themselves: it lies in their template.
#include "game/mechanics/unique_mechanic.hpp"

class UM_HomingMissiles : public UniqueMechanic {
 public:
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("UM Homing Missiles Description Title"), Line("UM Homing Missiles Description Desc")};
  }
};
REGISTER_TYPE(UM_HomingMissiles);
