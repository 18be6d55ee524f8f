/*
 * Fills one part for each enabled renderer that has a shape: a skinned one is baked into the
 * part's own mesh, a rigid one lends its mesh. The parts are a pool, and the size of _shown is the
 * index of the next one to use. Parts that a capture doesn't need are switched off, not destroyed.
 */
#include "game/animation/hero_mesh_copy.hpp"

#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/scene.hpp"
#include "game/effects/figure_renderers.hpp"

Ref<SceneObject> HeroMeshCopy::Capture(Ref<SceneObject> hero, const Ptr<Material>& material,
                                       std::string_view skippedRenderer) {
  if (!hero) return nullptr;
  if (!_root || _root->Dying()) Create(*hero->InScene());

  CollectFigureRenderers(*hero, _sources);
  std::erase_if(_sources, [&](Ref<Renderer> renderer) {
    const bool isSkipped = !skippedRenderer.empty() && renderer->Object().Name == skippedRenderer;
    // If the copy hangs below the character, its own parts would otherwise be copied as well.
    return isSkipped || !renderer->Enabled() || renderer->Tf().IsUnder(_root->Tf());
  });
  // Has to be emptied before the first Copy, since NextPart counts by it.
  _shown.clear();
  for (const auto source : _sources) Copy(*source, material);
  _sources.clear();

  // After a capture with five parts, one with three switches off those at 3 and 4.
  for (size_t i = _shown.size(); i < _parts.size(); ++i) _parts[i].Renderer->Object().SetActive(false);
  _root->SetActive(true);
  return _root;
}

void HeroMeshCopy::Create(Scene& scene) {
  // The old parts belonged to a root that is gone or dying, so they can't be reused.
  _parts.clear();
  _root = &(_parent ? *_parent->Object().InScene() : scene).Create(_name, _parent.Get());
}

void HeroMeshCopy::Copy(const Renderer& source, const Ptr<Material>& material) {
  if (const auto* skinned = As<const SkinnedRenderer>(&source); skinned && skinned->Shape()) {
    Part& part = NextPart();
    skinned->Bake(*part.Baked);  // with its scale in the world, so the copy needs none
    Place(part, part.Baked, source, Vec3::One, material);
  } else if (const auto* rigid = As<const MeshRenderer>(&source); rigid && rigid->Shape()) {
    Place(NextPart(), rigid->Shape(), source, source.Tf().Scale(), material);
  }
}

HeroMeshCopy::Part& HeroMeshCopy::NextPart() {
  // Doesn't claim the part: that happens when Place adds it to _shown, so each call needs its
  // Place before the next.
  if (_shown.size() < _parts.size()) return _parts[_shown.size()];
  auto& renderer = _root->InScene()->Create("part", &_root->Tf()).Add<MeshRenderer>();
  renderer.Shadows = ShadowCasting::Off;
  renderer.ReceivesShadows = renderer.LightProbes = renderer.ReflectionProbes = false;
  return _parts.emplace_back(&renderer, Assets::Create<Mesh>(_name));
}

void HeroMeshCopy::Place(Part& part, const Ptr<Mesh>& mesh, const Renderer& source, Vec3 scale,
                         const Ptr<Material>& material) {
  MeshRenderer& renderer = *part.Renderer;
  renderer.Tf().SetPose(source.Tf().Position(), source.Tf().Rotation());
  renderer.Tf().SetLocalScale(scale);
  renderer.Object().SetLayer(source.Object().Layer());
  renderer.SetShape(mesh);
  const MaterialList& materials = renderer.Materials();
  // Comparing the first material is enough, because all entries of a part's list are set to the
  // same one.
  if (materials.empty() || materials.size() != mesh->SubMeshes.size() || materials.front() != material)
    renderer.SetMaterials(MaterialList(mesh->SubMeshes.size(), material));
  renderer.Object().SetActive(true);
  _shown.push_back(&renderer);
}

// Keeps the objects and meshes; the next capture switches the root on again.
void HeroMeshCopy::Hide() {
  if (_root) _root->SetActive(false);
}

void HeroMeshCopy::Dispose() {
  _parts.clear();
  _shown.clear();
  // The root is cleared first, so a second call, such as the destructor's, finds nothing to
  // destroy.
  if (const Ref<SceneObject> root = std::exchange(_root, nullptr)) root->Destroy();
}
