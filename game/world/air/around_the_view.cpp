// Keeps its object where the view is: snow, petals or fireflies need to fill only what is seen.
#include "engine/data/types.hpp"
#include "game/world/air/fog_volume.hpp"

class AroundTheView : public Component {
 public:
  void OnEnabled() override { OnLateFrame(); }
  void OnLateFrame() override {
    if (FogVolumeEvaluator::Instance) Tf().SetPosition(FogVolumeEvaluator::Instance->Tf().Position());
  }
};
REGISTER_TYPE(AroundTheView);
