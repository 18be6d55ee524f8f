// On the hero: tells the shaders where he is, so that leaves open between him and the camera, and so does a rock or a
// building that hides him.
#include "engine/data/types.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/world/views/hides_from_camera.hpp"

class ClearSight : public Component {
 public:
  void OnLateFrame() override {
    const Vec3 at = Tf().Position();
    Render::SetGlobal(Place, Vec4{at.X, at.Y, at.Z, _radius});
    _opening =
        MoveTowards(_opening, IsHidden(at + Vec3::Up * OverHead) ? _radius : 0, _openingSpeed * float(Time::Delta()));
    Render::SetGlobal(Opening, _opening);
  }
  void OnDisabled() override {
    Render::SetGlobal(Place, Vec4{});
    Render::SetGlobal(Opening, _opening = 0);
  }
  void Describe(Fields& f) override {
    f("radius", _radius);
    f("openingSpeed", _openingSpeed);
  }

 private:
  static constexpr Name Place = "_ClearSight", Opening = "_ClearSightInScenery";
  static constexpr float OverHead = 2.2f;  // rocks are slimmer than what is solid of them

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

  float _radius = 2.4f;  // of the opening, in metres where he stands
  float _openingSpeed = 12, _opening = 0;
};
REGISTER_TYPE(ClearSight);
