// On the hero: if something hides him from the camera, a giant or a wall, his outline shines through it.
#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/world/views/hides_from_camera.hpp"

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
  void OnLateFrame() override {
    const auto camera = Camera::Main();
    if (camera && (IsHidden(*camera) || IsBossNear())) _hiddenUntil = Time::Now() + Lasting;
    Render::SetGlobal(SeenOver, Time::Now() < _hiddenUntil ? Grass : AMan);
  }
  void Describe(Fields& f) override { f("look", _look, Fill::Required); }

 private:
  static constexpr uint32_t Marked = 1u << 14;  // a rendering layer that nothing else uses
  static constexpr Name SeenOver = "_SeenOver";
  // The outline is only drawn over things that are at least this many metres in front of him.
  static constexpr float Grass = 0.6f, AMan = 3;
  static constexpr float ChestHeight = 1.3f;
  static constexpr double Lasting = 0.4;  // so that it doesn't flicker behind moving limbs

  // Whether something solid hides him. If nothing does, his outline still shows through a roof, but not through a man
  // close in front of him (see AMan), who hides little of him and must stay visible with his health bar.
  bool IsHidden(const Camera& camera) const {
    return HidesFromCamera(camera, Tf().Position() + Vec3::Up * ChestHeight,
                           [](const Collider& thing) { return !thing.FindAbove<Player>(); });
  }

  // A giant may have colliders only at his legs, so that IsHidden misses the rest of him.
  bool IsBossNear() const {
    constexpr float Metres = 8;
    return std::ranges::any_of(AI::Instances(), [&](const Ref<AI>& foe) {
      return Distance(foe->Tf().Position(), Tf().Position()) < Metres && foe->IsBoss();
    });
  }

  void AddPasses(Camera& camera, std::vector<OverridePass>& passes) {
    const auto hero = FindAbove<Player>();
    if (!camera.IsMain || !hero || WindowManager::ActiveWindows.Any()) return;  // menus and the anvil show him closely
    CollectFigureRenderers(hero->Object(), _figure);
    for (const auto& part : _figure) part->RenderingLayers |= Marked;
    OverridePass pass{.RenderingLayers = Marked, .Look = _look.Get()};
    // Before all other passes: otherwise his outline would be missing where something in front of him glows.
    for (const int hidden : {1, 0}) {
      pass.ShaderPass = hidden;
      passes.insert(passes.begin(), pass);
    }
  }

  // His equipment may be dropped or copied in the next frame, so the marks are removed at once.
  void Unmark(Camera&) {
    for (const auto& part : _figure)
      if (part) part->RenderingLayers &= ~Marked;
    _figure.clear();
  }

  Ptr<Material> _look;
  double _hiddenUntil = 0;
  std::vector<Ref<Renderer>> _figure;
};
REGISTER_TYPE(SeenThroughThings);
