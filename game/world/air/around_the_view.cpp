// Moves its object along with the view, so that snow, petals or fireflies need to fill only the part of the world that
// is seen.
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
