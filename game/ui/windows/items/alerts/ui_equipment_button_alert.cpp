// The number on the HUD's equipment button: the free stat points, and one more at the hero's level cap.
#include "engine/data/types.hpp"
#include "game/ui/windows/progression/ascension/ui_ascension_alert.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

class UIEquipmentButtonAlert : public UIAscensionAlert {
 public:
  int Count() const override { return StatInputs::Points().FreePoints + UIAscensionAlert::Count(); }

 private:
  void Subscribe() override {
    Watch(StatInputs::Points().FreePoints.ValueChanged);
    UIAscensionAlert::Subscribe();
  }
};
REGISTER_TYPE(UIEquipmentButtonAlert);
