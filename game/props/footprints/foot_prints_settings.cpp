/*
 * Answers which surface a collider has, and binds the settings to their keys in the data.
 * SurfaceName turns a collider into a name, and SurfaceIndex or StepFxIndex turns the name into a
 * row. The two lists are separate, so ground can have prints without step effects of its own, or
 * the reverse. No name and an unknown name both end as -1, which a caller must check before using
 * it as an index.
 */
#include "game/props/footprints/foot_prints_settings.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/collider.hpp"
#include "engine/render/renderer.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"

REGISTER_TYPE(FootPrintsSettings);

namespace {
// The first match wins, so a second row with the same key has no effect.
template <class Row>
int IndexOfRow(const std::vector<Row>& rows, std::string Row::*key, std::optional<std::string_view> wanted) {
  const auto row = wanted ? std::ranges::find(rows, *wanted, key) : rows.end();
  return row == rows.end() ? -1 : int(row - rows.begin());
}
}  // namespace

Ptr<FootPrintsSettings> FootPrintsSettings::Load() { return Assets::Load<FootPrintsSettings>(Address).Result(); }

// Asks the materials first, then the provider, and takes FallbackSurface if there is no provider.
// A provider with an empty name is different: it gives no surface at all, and so no prints.
std::optional<std::string_view> FootPrintsSettings::SurfaceName(const Collider& ground) const {
  if (const auto surface = TryMaterialSurface(ground)) return surface;
  const auto provider = ground.Find<GroundMaterialProvider>();
  if (!provider) return FallbackSurface;
  const std::string_view name = provider->MaterialName();
  if (name.empty()) return std::nullopt;
  // Names with and without the prefix lead to the same row.
  return name.starts_with(SoundPrefix) ? name.substr(SoundPrefix.size()) : name;
}

std::optional<std::string_view> FootPrintsSettings::TryMaterialSurface(const Collider& ground) const {
  const auto renderer = ground.Find<Renderer>();
  if (!renderer) return std::nullopt;
  // Goes by the renderer's order: the first material with a row decides, whatever the later ones
  // are. Empty slots are passed over.
  for (const auto& material : renderer->Materials()) {
    const int row = material ? IndexOfRow(MaterialSurfaces, &MaterialSurface::Material, material->AssetName()) : -1;
    if (row >= 0) return MaterialSurfaces[size_t(row)].Surface;
  }
  return std::nullopt;
}

int FootPrintsSettings::SurfaceIndex(std::optional<std::string_view> surface) const {
  return IndexOfRow(Surfaces, &Surface::Name, surface);
}

int FootPrintsSettings::StepFxIndex(std::optional<std::string_view> surface) const {
  return IndexOfRow(StepFxs, &StepFx::Surface, surface);
}

float FootPrintsSettings::CreatureShapeSizeOf(CreatureFootShape shape) const {
  const auto row = std::ranges::find(CreatureShapeSizes, shape, &CreatureShapeSize::Shape);
  // A shape without a row keeps its size, as 1 is a neutral factor.
  return row == CreatureShapeSizes.end() ? 1 : row->Size;
}

void FootPrintsSettings::Surface::Describe(Fields& f) {
  f("name", Name);
  f("kind", Kind);
  f("length", Length);
  f("width", Width);
  f("depth", Depth);
  f("rim", Rim);
  f("packing", Packing);
  f("breakup", Breakup);
  f("tint", Tint);
  f("opacity", Opacity);
  f("stain", Stain);
  f("lifetime", Lifetime);
}

void FootPrintsSettings::MaterialSurface::Describe(Fields& f) {
  f("material", Material);
  f("surface", Surface);
}

void FootPrintsSettings::StepFx::Describe(Fields& f) {
  f("surface", Surface);
  f("prefab", Prefab);
  f("amount", Amount);
}

void FootPrintsSettings::CreatureShapeSize::Describe(Fields& f) {
  f("shape", Shape);
  f("size", Size);
}

void FootPrintsSettings::Describe(Fields& f) {
  // The one required entry: FootPrintStamps copies this material for each system that it creates.
  f("material", Material, Fill::Required);
  f("pit", Pit);
  f("stain", Stain);
  f("scuff", Scuff);
  f("crater", Crater);
  f("mud", Mud);
  f("mudSpread", MudSpread);
  f("mudDepthBias", MudDepthBias);
  f("maskDepth", MaskDepth);
  f("surfaces", Surfaces);
  f("materialSurfaces", MaterialSurfaces);
  // The key lacks the final s of the field, and the data must spell it this way.
  f("stepFx", StepFxs);
  f("pushSize", PushSize);
  f("pushDepth", PushDepth);
  f("pushRim", PushRim);
  f("rollEndSize", RollEndSize);
  f("rollEndDepth", RollEndDepth);
  f("rollEndRim", RollEndRim);
  f("landDepth", LandDepth);
  f("impactSize", ImpactSize);
  f("impactDepth", ImpactDepth);
  f("impactRim", ImpactRim);
  f("creaturePit", CreaturePit);
  f("creatureStain", CreatureStain);
  f("creatureMud", CreatureMud);
  f("creaturePitCap", CreaturePitCap);
  f("creatureStainCap", CreatureStainCap);
  f("creatureMudCap", CreatureMudCap);
  f("creatureShapeSizes", CreatureShapeSizes);
  f("creatureLifetime", CreatureLifetime);
  f("creatureMaxDistance", CreatureMaxDistance);
}
