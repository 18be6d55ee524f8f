/*
 * Enters enabled renderers in one of two lists, answers whether one can be seen, and manages the
 * values that override those of its materials. Overrides are kept per slot, with -1 for the whole
 * renderer. Each change runs Combine, which prepares the merged sets, so that OverridesFor only
 * has to look one up while drawing.
 */
#include "engine/render/renderer.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/render/frustum.hpp"
#include "engine/render/renderer_list.hpp"

REGISTER_TYPE(Renderer);

static std::vector<Renderer*>& Flat() {
  static auto& all = *new std::vector<Renderer*>;
  return all;
}
const std::vector<Renderer*>& Renderer::OnOverlays() { return Flat(); }

void Renderer::OnEnabled() {
  // The answer is stored because OnDisabled must take the renderer out of the same list, even if
  // the object has moved to another parent meanwhile.
  _isOnOverlay = LiesOnOverlay && LiesOnOverlay(Tf());
  if (_isOnOverlay)
    Flat().push_back(this);
  else
    RendererList::Add(*this);
}
void Renderer::OnDisabled() {
  if (_isOnOverlay)
    std::erase(Flat(), this);
  else
    RendererList::Remove(*this);
}

Bounds Renderer::WorldBounds() const { return Tf().ToWorldMatrix() * LocalBounds(); }

bool Renderer::IsVisible() const {
  if (!Running() || IsKeptOut) return false;
  if (_isOnOverlay || Camera::All().empty()) return true;
  // Found once for all cameras. The layer is tested first, as it is cheaper than building a
  // frustum.
  Bounds bounds = WorldBounds();
  for (const Camera* camera : Camera::All())
    if (camera->CullingMask.Has(Object().Layer()) &&
        Frustum::Of(camera->ProjectionMatrix() * camera->ViewMatrix()).Sees(bounds))
      return true;
  return false;
}

void Renderer::Override(const PropertySet& values, int slot) {
  // An empty set counts as none, so the slot falls back to the values of the whole renderer.
  if (values.IsEmpty()) {
    ClearOverride(slot);
    return;
  }
  auto found = std::ranges::find(_overrides, slot, &Slot::Index);
  if (found == _overrides.end()) found = _overrides.insert(found, Slot{slot, {}, {}});
  found->Values = values;
  Combine();
}

void Renderer::ClearOverride(int slot) {
  std::erase_if(_overrides, [&](auto& set) { return set.Index == slot; });
  Combine();
}

const PropertySet* Renderer::Overrides(int slot) const {
  auto found = std::ranges::find(_overrides, slot, &Slot::Index);
  return found == _overrides.end() ? nullptr : &found->Values;
}

void Renderer::Combine() {
  const PropertySet* whole = Overrides();
  for (auto& slot : _overrides) {
    slot.Together.Clear();
    // The order matters: the slot's own values come second and win. If the whole renderer sets A =
    // 1 and B = 2, and slot 1 sets B = 3, slot 1 ends up with A = 1 and B = 3.
    if (whole) slot.Together = *whole;  // reuses the memory that it has
    for (auto& [name, value] : slot.Values.All()) slot.Together.Set(name, value);
  }
}

const PropertySet* Renderer::OverridesFor(int slot) const {
  const PropertySet* whole = nullptr;
  for (auto& set : _overrides) {
    if (set.Index == slot) return &set.Together;
    // Only remembered, not returned at once, because an entry for the slot itself may still
    // follow. A slot without one gets these values, or null if there are none.
    if (set.Index == -1) whole = &set.Values;
  }
  return whole;
}

void Renderer::Describe(Fields& f) {
  f("materials", _materials);
  f("shadows", Shadows);
  f("receivesShadows", ReceivesShadows);
  f("lightProbes", LightProbes);
  f("reflectionProbes", ReflectionProbes);
  f("occlusionCulled", OcclusionCulled);
  f("renderingLayers", RenderingLayers);
  f("sortingOrder", SortingOrder);
  f("lightmapIndex", LightmapIndex);
}
