// On the hero: tells the shader of leaves where he is, so that they open between him and the camera.
#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"
#include "engine/scene/scene_object.hpp"

class ClearSight : public Component {
 public:
  void OnLateFrame() override {
    const Vec3 at = Tf().Position();
    Render::SetGlobal(Property, Vec4{at.X, at.Y, at.Z, _radius});
  }
  void OnDisabled() override { Render::SetGlobal(Property, Vec4{}); }
  void Describe(Fields& f) override { f("radius", _radius); }

 private:
  static constexpr Name Property = "_ClearSight";
  float _radius = 2.4f;  // of the opening, in metres where he stands
};
REGISTER_TYPE(ClearSight);
