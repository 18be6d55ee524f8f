// On the hero: gives the shaders his position, so that leaves between him and the camera open up around him. Rocks and
// buildings that hide him do the same. All of them also open up around enemies that fight him.
#include "engine/data/types.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/services/facade.hpp"
#include "game/world/views/fights_hero.hpp"
#include "game/world/views/hides_from_camera.hpp"

class ClearSight : public Component {
 public:
  void OnLateFrame() override {
    const Vec3 at = Tf().Position();
    Render::SetGlobal(Place, Vec4{at.X, at.Y, at.Z, _radius});
    _opening = Opened(_opening, IsHidden(at + Vec3::Up * OverHead) ? _radius : _leastInScenery);
    Render::SetGlobal(Opening, _opening);
    ShowFoes();
  }
  void OnDisabled() override {
    Render::SetGlobal(Place, Vec4{});
    Render::SetGlobal(Opening, _opening = 0);
    _foes = {};
    Render::SetGlobalList(Foes, std::array<Vec4, MostFoes>{});
  }
  void Describe(Fields& f) override {
    f("radius", _radius);
    f("openingSpeed", _openingSpeed);
  }

 private:
  static constexpr Name Place = "_ClearSight", Opening = "_ClearSightInScenery", Foes = "_FoesInSight";
  // IsHidden checks a point this many metres above his feet, since rocks taper and their colliders don't.
  static constexpr float OverHead = 2.2f;
  static constexpr size_t MostFoes = 4;  // the length of the list in the shaders

  // An enemy keeps its index in the list while it fights, so that no opening jumps.
  struct Foe {
    Ref<AI> Who;
    Vec3 At;
    float Width = 0;  // the radius of its opening, in metres
  };

  static bool Opens(const Collider& thing) {
    const auto look = thing.Find<MeshRenderer>();
    return look && std::ranges::any_of(look->Materials(), [](const Ptr<Material>& material) {
             return material && (material->Shader == "scenery" || material->Shader == "boulder");
           });
  }
  static bool IsHidden(Vec3 place) {
    const auto camera = Camera::Main();
    return camera && HidesFromCamera(*camera, place, &Opens);
  }
  float Opened(float width, float wanted) const {
    return MoveTowards(width, wanted, _openingSpeed * float(Time::Delta()));
  }

  static bool FightsHim(const Ref<AI>& foe) { return foe && Facade::Player && FightsHero(*foe, *Facade::Player); }

  void ShowFoes() {
    std::array<Vec4, MostFoes> sights;
    if (const auto free = std::ranges::find(_foes, nullptr, &Foe::Who); free != _foes.end()) free->Who = NextFoe();
    for (size_t i = 0; i < MostFoes; ++i) {
      Foe& foe = _foes[i];
      const bool fights = FightsHim(foe.Who);
      const float height = fights && foe.Who->Controller() ? foe.Who->Controller()->Height() : 0;
      if (foe.Who) foe.At = foe.Who->Tf().Position();
      foe.Width = Opened(foe.Width, fights ? 0.4f + height / 2 : 0);
      if (!fights && foe.Width <= 0) foe.Who = nullptr;
      sights[i] = {foe.At.X, foe.At.Y, foe.At.Z, foe.Width};
    }
    Render::SetGlobalList(Foes, sights);
  }

  Ref<AI> NextFoe() const {
    for (const Ref<AI>& other : AI::Instances())
      if (FightsHim(other) && std::ranges::find(_foes, other, &Foe::Who) == _foes.end()) return other;
    return nullptr;
  }

  float _radius = 2.4f;  // of the opening, in metres where he stands
  // The opening in rocks and buildings that is always there, around his body. What hides him isn't always solid, such
  // as the roof of a gate, and then IsHidden doesn't notice it.
  float _leastInScenery = 1;
  float _openingSpeed = 12, _opening = 0;
  std::array<Foe, MostFoes> _foes;
};
REGISTER_TYPE(ClearSight);
