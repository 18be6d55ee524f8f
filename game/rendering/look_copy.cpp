#include "game/rendering/look_copy.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/scene.hpp"

static Ptr<Mesh> ShapeOf(Renderer& renderer) {
  if (auto* skinned = As<SkinnedRenderer>(&renderer)) return skinned->Shape();
  auto* plain = As<MeshRenderer>(&renderer);
  return plain ? plain->Shape() : nullptr;
}

Bounds CopyLook(const SceneObject& model, SceneObject& to) {
  const Transform& root = model.Tf();
  Bounds bounds = Bounds::Nothing();
  for (auto original : model.FindAllBelow<Renderer>()) {
    const Ptr<Mesh> shape = ShapeOf(*original);
    if (!original->Enabled() || !shape) continue;
    SceneObject& part = to.InScene()->Create(original->Object().Name, &to.Tf());
    const Vec3 position = root.ToLocal(original->Tf().Position()), scale = original->Tf().Scale() / root.Scale();
    const Quat rotation = Inverse(root.Rotation()) * original->Tf().Rotation();
    part.Tf().SetLocalPose(position, rotation);
    part.Tf().SetLocalScale(scale);
    auto& copy = part.Add<MeshRenderer>();
    copy.SetShape(shape);
    copy.SetMaterials(original->Materials());
    copy.Shadows = ShadowCasting::Off;
    copy.ReceivesShadows = copy.LightProbes = false;
    bounds = bounds.With(copy.WorldBounds());
  }
  return bounds;
}
