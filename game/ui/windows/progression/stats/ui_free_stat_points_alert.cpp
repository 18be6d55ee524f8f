// Counts the hero's free stat points for the badge above the attributes.
#include "engine/data/types.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

class UIFreeStatPointsAlert : public Component, public IAlertSource {
 public:
  int Count() const override { return StatInputs::Points().FreePoints; }

  void OnFirstFrame() override {
    StatInputs::Points().FreePoints.ValueChanged.Add(this, [this](auto&) { Updated.RaiseGuarded(); });
    Updated.RaiseGuarded();
  }
};
REGISTER_TYPE(UIFreeStatPointsAlert);
