// The dark edge of the screen, which breathes with the hero while he is exhausted.
#include "engine/data/types.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

// Copies the player's exhaustion to the screen in the late part of the frame: its weight becomes
// the alpha of the group, and its edge colour and edge alpha become the tint of the image. Without
// a player the weight counts as zero.
class ScreenSpaceExhaustion : public Component {
 public:
  void OnFirstFrame() override {
    _cg->SetAlpha(0);
    _canvas->SetEnabled(false);
  }

  void OnLateFrame() override {
    constexpr float Unseen = 0.001f;
    const float weight = Facade::Player ? Facade::Player->Exhaustion().ScreenWeight() : 0;
    _canvas->SetEnabled(weight > Unseen);
    // Besides saving work, this return protects the lines below, which use the player without
    // checking that there is one.
    if (weight <= Unseen) return;
    const PlayerExhaustion& exhaustion = Facade::Player->Exhaustion();
    _image->SetTint(exhaustion.ScreenEdgeColor.WithAlpha(exhaustion.ScreenEdgeAlpha()));
    _cg->SetAlpha(weight);
  }

  void Describe(Fields& f) override {
    f("canvas", _canvas, Fill::Self);
    f("cg", _cg, Fill::Self);
    f("image", _image, Fill::Child);
  }

 private:
  Ref<UiCanvas> _canvas;
  Ref<UiGroup> _cg;
  Ref<UiGraphic> _image;
};
REGISTER_TYPE(ScreenSpaceExhaustion);
