// Describes a bow whose arrows home in on their target. This class only adds the text: the arrows' template does the
// rest.
#include "game/mechanics/unique_mechanic.hpp"

class UM_HomingMissiles : public UniqueMechanic {
 public:
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("UM Homing Missiles Description Title"), Line("UM Homing Missiles Description Desc")};
  }
};
REGISTER_TYPE(UM_HomingMissiles);
