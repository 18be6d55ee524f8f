/*
 * Varies objects that already exist, by random blend weights, visibility, materials, scale and
 * heading.
 */
#include "game/enemies/controller/tools/random_looks.hpp"

#include "engine/render/skinned_renderer.hpp"

namespace {
constexpr int FullWeight = 100, FullCircleDegrees = 360;
}

void RandomLooks::Shapes(const Renderers& renderers, FunctionRef<bool(int shape, int count)> keeps) {
  for (const Ref<Renderer> renderer : renderers) {
    const Ref<SkinnedRenderer> skin = renderer.As<SkinnedRenderer>();
    if (!skin || !skin->Shape()) continue;
    const int count = int(skin->Shape()->BlendShapes.size());
    // Int() excludes its upper bound, so the + 1 lets a weight reach 100.
    for (int shape = 0; shape < count; ++shape)
      if (!keeps || !keeps(shape, count)) skin->SetBlend(shape, float(Random::Int(0, FullWeight + 1)));
  }
}

void RandomLooks::Accessories(std::span<const Ref<SceneObject>> objects) {
  for (const Ref<SceneObject> object : objects)
    if (object) object->SetActive(Random::Value() > 0.5f);
}

int RandomLooks::Skin(const Renderers& renderers, std::span<const Ptr<Material>> materials) {
  if (materials.empty()) return -1;
  // Drawn once, before the loop, so that all parts of a body get the same skin.
  const int drawn = Random::Int(0, int(materials.size()));
  for (const Ref<Renderer> renderer : renderers) {
    if (!renderer) continue;
    MaterialList slots = renderer->Materials();  // further slots, such as that of the eyes, stay as they are
    if (slots.empty()) {
      renderer->SetMaterial(materials[size_t(drawn)]);
      continue;
    }
    // Changes only the local list; the renderer gets it from SetMaterials() below.
    slots[0] = materials[size_t(drawn)];
    renderer->SetMaterials(std::move(slots));
  }
  return drawn;
}

void RandomLooks::Size(Transform& body, RangedFloat factor) {
  // One factor for all axes keeps the proportions. Repeated calls add up: 1.1 twice makes 1.21.
  body.SetLocalScale(body.LocalScale() * factor.GetRandom());
}

void RandomLooks::Heading(Transform& body) {
  // Replaces the whole local rotation, so an earlier tilt is lost. Gives whole degrees from 0 to
  // 359.
  body.SetLocalRotation(Quat::AngleAxis(float(Random::Int(0, FullCircleDegrees)), Vec3::Up));
}
