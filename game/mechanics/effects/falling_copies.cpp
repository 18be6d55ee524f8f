/*
 * Builds a new object from the meshes of another one, which is only read. PartsOf() picks the
 * renderers and their shapes, AddPart() makes a plain mesh in the same place for each, and Model()
 * gathers them under one root and measures a box around them. Drop() gives such a model a
 * collider, a body and a velocity, and sets when it is destroyed.
 */
#include "game/mechanics/effects/falling_copies.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/random.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/layers.hpp"
#include "engine/scene/scene.hpp"

namespace {
constexpr std::string_view Layer = "interactable-non-collide", Suffix = " (falling copy)";
constexpr float MinColliderSize = 0.05f;

struct Part {
  Ref<Renderer> Source;
  Ptr<Mesh> Shape;

  // The square of the box's diagonal is enough for comparing, and the sign of a mirrored scale
  // drops out: a box of 1 x 2 x 2 at scale 0.5 gives 0.25 + 1 + 1 = 2.25.
  float WorldSize() const { return LengthSquared(Shape->Box().Size() * Source->Tf().Scale()); }
};

bool RidesOn(const Renderer& renderer, const Component& source) {
  // The source itself is not asked, so a stuck thing can still be copied when it is the source.
  for (const Transform* at = &renderer.Tf(); at && at != &source.Tf(); at = at->Parent())
    if (at->Find<IStuckInBody>()) return true;
  return false;
}

// A skinned mesh is baked in the renderer's own scale, since the copy gets the same scale.
Ptr<Mesh> ShapeOf(const Renderer& renderer) {
  if (const auto* skinned = As<const SkinnedRenderer>(&renderer); skinned && skinned->Shape()) {
    const auto baked = Assets::Create<Mesh>(skinned->Shape()->AssetName() + std::string(Suffix));
    skinned->Bake(*baked, true);
    return baked;
  }
  const auto* plain = As<const MeshRenderer>(&renderer);
  // A plain mesh is shared with the source, not copied. Other kinds of renderer give null and are
  // left out.
  return plain ? plain->Shape() : nullptr;
}

std::vector<Part> PartsOf(const Component& source) {
  std::vector<Part> parts;
  for (const auto renderer : source.FindAllBelow<Renderer>()) {
    if (!renderer->Enabled() || RidesOn(*renderer, source)) continue;
    if (auto shape = ShapeOf(*renderer)) parts.push_back({renderer, std::move(shape)});
  }
  return parts;
}

Vec3 DividedBy(Vec3 scale, Vec3 by) {
  // Dividing by the root's scale cancels it, so that the part keeps its size in the world: 2 below
  // a root of 0.5 becomes 4. Where the root's scale is zero, the value stays as it is.
  auto divided = [](float a, float b) { return b == 0 ? a : a / b; };
  return {divided(scale.X, by.X), divided(scale.Y, by.Y), divided(scale.Z, by.Z)};
}

MeshRenderer& AddPart(SceneObject& root, const Part& part) {
  const Transform& from = part.Source->Tf();
  auto& copy = root.InScene()->Create(from.Object().Name, &root.Tf()).Add<MeshRenderer>();
  copy.Tf().SetPose(from.Position(), from.Rotation());
  copy.Tf().SetLocalScale(DividedBy(from.Scale(), root.Tf().Scale()));
  copy.SetShape(part.Shape);
  copy.SetMaterials(part.Source->Materials());
  return copy;
}
}  // namespace

FallingCopies::Copy FallingCopies::Model(Ref<Component> source, std::string name, Turned turned) {
  if (!source) return {};
  const std::vector<Part> parts = PartsOf(*source);
  // The search for the largest part needs at least one.
  if (parts.empty()) return {};
  const Part& largest = *std::ranges::max_element(parts, {}, &Part::WorldSize);
  const Transform& like = turned == Turned::LikeLargestPart ? largest.Source->Tf() : source->Tf();

  SceneObject& root = source->Object().InScene()->Create(std::move(name));
  root.Tf().SetPose(source->Tf().Position(), like.Rotation());
  Bounds box = Bounds::Nothing();
  for (const Part& part : parts) {
    const MeshRenderer& copy = AddPart(root, part);
    box = box.With(Inverse(root.Tf().ToWorldMatrix()) * copy.Tf().ToWorldMatrix() * part.Shape->Box());
  }
  return {&root, box};
}

Vec3 FallingCopies::VelocityOf(const FallingCopyThrow& toss, Vec3 outward) {
  constexpr float Least = 0.0001f;
  // With the default speeds, (3, 5, 4) is flattened to a length of 5 and gives (1.5, 3, 2). An
  // almost vertical direction has no usable heading and is replaced by forward.
  const Vec3 level = Flat(outward);
  const Vec3 out = LengthSquared(level) > Least ? Normalized(level) : Vec3::Forward;
  return out * toss.OutSpeed + Vec3::Up * toss.UpSpeed;
}

Ref<SceneObject> FallingCopies::Drop(Ref<Component> source, double lifetime, const FallingCopyThrow& toss,
                                     Vec3 outward) {
  if (!source || lifetime <= 0) return nullptr;
  const Copy copy = Model(source, source->Object().Name + std::string(Suffix), Turned::LikeLargestPart);
  if (!copy.Root) return nullptr;
  // Comes after Model(), when the parts exist. If there is no such layer, the copy keeps the one
  // it has.
  if (const int layer = Layers::Index(Layer); layer >= 0) copy.Root->SetLayer(layer, true);

  auto& hull = copy.Root->Add<BoxCollider>();
  const Vec3 size = copy.Box.Size();
  hull.SetCenter(copy.Box.Center());
  // A flat mesh still gets a box with some thickness: 0.4 x 0 x 0.4 becomes 0.4 x 0.05 x 0.4.
  hull.SetSize(
      {std::max(size.X, MinColliderSize), std::max(size.Y, MinColliderSize), std::max(size.Z, MinColliderSize)});
  auto& body = copy.Root->Add<RigidBody>();
  body.SetVelocity(VelocityOf(toss, outward));
  body.SetAngularVelocity(Random::OnSphere() * toss.Spin);
  copy.Root->Destroy(lifetime);
  return copy.Root;
}
