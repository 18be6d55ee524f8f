// On the hero: whatever stands between him and the camera, a giant or a wall, his outline shines through it.
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/player/player.hpp"

class SeenThroughThings : public Component {
 public:
  void OnEnabled() override {
    Render::PassesWanted.Add(this, &SeenThroughThings::AddPasses);
    Render::CameraEnded.Add(this, &SeenThroughThings::Unmark);
  }
  void OnDisabled() override {
    Render::PassesWanted.Remove(this);
    Render::CameraEnded.Remove(this);
  }
  void Describe(Fields& f) override { f("look", _look, Fill::Required); }

 private:
  static constexpr uint32_t Marked = 1u << 14;  // a rendering layer that nothing else has
  static constexpr float CloseView = 9;         // at an anvil or in a menu nobody looks for him

  void AddPasses(Camera& camera, std::vector<OverridePass>& passes) {
    const auto hero = FindAbove<Player>();
    if (!camera.IsMain || !hero || Distance(camera.Tf().Position(), Tf().Position()) < CloseView) return;
    CollectFigureRenderers(hero->Object(), _figure);
    for (const auto& part : _figure) part->RenderingLayers |= Marked;
    OverridePass pass{.RenderingLayers = Marked, .Look = _look.Get()};
    // Before all other passes: what glows in front of him must not cover him either.
    for (const int hidden : {1, 0}) {
      pass.ShaderPass = hidden;
      passes.insert(passes.begin(), pass);
    }
  }

  // What he wears now may lie on the ground in the next frame, or be copied.
  void Unmark(Camera&) {
    for (const auto& part : _figure)
      if (part) part->RenderingLayers &= ~Marked;
    _figure.clear();
  }

  Ptr<Material> _look;
  std::vector<Ref<Renderer>> _figure;
};
REGISTER_TYPE(SeenThroughThings);
