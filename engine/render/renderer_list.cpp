/*
 * Keeps a world-space box for each listed renderer and uses it to choose what a camera has to
 * draw. Collect brings each box up to date, tests it against the view and the shadow maps, and
 * lets only the remaining renderers add their items. Each renderer stores its index in the list,
 * which Add and Remove must keep right.
 */
#include "engine/render/renderer_list.hpp"

#include "engine/render/scene_items.hpp"

std::vector<RendererList::Box>& RendererList::Boxes() {
  static auto& all = *new std::vector<Box>;
  return all;
}

void RendererList::Add(Renderer& renderer) {
  renderer._listed = uint32_t(Boxes().size());
  // The box starts with BoundsVersion 0, so the first Follow computes it in any case.
  Boxes().push_back({.Place = &renderer.Tf(), .Owner = &renderer});
}

void RendererList::Remove(Renderer& renderer) {
  if (renderer._listed == ~0u) return;
  auto& all = Boxes();
  // The last entry fills the gap, so removal takes the same time in a list of any length: of
  // three, removing number 0 moves number 2 there. If the renderer is itself the last, it is
  // assigned to itself, which is why its index is reset only at the end.
  all[renderer._listed] = all.back();
  all[renderer._listed].Owner->_listed = renderer._listed;
  all.pop_back();
  renderer._listed = ~0u;
}

// Whether the shadow of a box can fall into the view. Assumes that the ground isn't far below the box.
static bool ShadesView(const Frustum& view, Vec3 center, Vec3 extents, Vec3 light) {
  constexpr float Below = 6, Blur = 0.7f;  // metres
  // Stretches the light's direction until it has dropped by the box's height and Below: 8 metres
  // for a box 2 metres high. The lower limit of 0.05 keeps the way finite when the light is level
  // or points upwards.
  const Vec3 way = light * ((extents.Y * 2 + Below) / std::max(-light.Y, 0.05f));
  return view.Sees(center, extents + Vec3::One * Blur, way);
}

// The shadow maps in which a box casts a shadow that the view can show, one bit for each.
static uint32_t ShadowsInView(const RendererList::Asked& asked, Vec3 center, Vec3 extents, bool isSeen) {
  constexpr uint32_t Near = 1u << int(ShadowMap::Near), Far = 1u << int(ShadowMap::Far),
                     Sky = 1u << int(ShadowMap::Sky);
  uint32_t shadows = 0;
  // Bit i stands for Lights[i], so the lights must be in the order of ShadowMap.
  for (size_t i = 0; i < asked.Lights.size(); ++i) shadows |= uint32_t(asked.Lights[i].Sees(center, extents)) << i;
  // A box that lies wholly within the near map needs no place in the far one.
  if ((shadows & Near) && asked.Lights[size_t(ShadowMap::Near)].Holds(center, extents)) shadows &= ~Far;
  // A box in view keeps all its shadows; the tests below are for those outside it, whose shadow
  // may still reach in.
  if (isSeen || !shadows) return shadows;
  if (!ShadesView(asked.View, center, extents, asked.Sunlight)) shadows &= ~(Near | Far);
  if (!ShadesView(asked.View, center, extents, -Vec3::Up)) shadows &= ~Sky;
  return shadows;
}

void RendererList::Follow(Box& box) {
  const Renderer& renderer = *box.Owner;
  // Version 0 never counts as known. BoundsChanged adds 2 to a start of 1, so that count stays odd
  // and can't reach 0 even when it overflows.
  const bool isKnown = box.BoundsVersion != 0 && box.BoundsVersion == renderer._boundsVersion;
  if (isKnown && box.PlaceVersion == box.Place->Changes()) return;
  const Bounds bounds = renderer.WorldBounds();
  box.Center = bounds.Center();
  box.Extents = bounds.Extents();
  box.PlaceVersion = box.Place->Changes();
  box.BoundsVersion = renderer._boundsVersion;
}

void RendererList::Collect(const Asked& asked, SceneItems& into) {
  for (size_t i = 0; i < Boxes().size(); ++i) {
    Box& box = Boxes()[i];
    Renderer& renderer = *box.Owner;
    Follow(box);
    const bool isSeen = asked.View.Sees(box.Center, box.Extents);
    const uint32_t shadows = ShadowsInView(asked, box.Center, box.Extents, isSeen);
    if ((!isSeen && !shadows) || renderer.IsKeptOut) continue;
    if (!asked.Layers.Has(renderer.Object().Layer())) continue;
    // Extents are half sizes, hence the doubling.
    if (asked.LeavesOut && asked.LeavesOut(renderer, Bounds::Around(box.Center, box.Extents * 2))) continue;
    // The renderer's items take these two values from `into`, so they must be set before its
    // Collect is called. With ShadowCasting::Only, a box in view is passed on for its shadows
    // alone.
    into._isSeen = isSeen && renderer.Shadows != ShadowCasting::Only;
    into._shadows = renderer.Shadows == ShadowCasting::Off ? 0 : shadows;
    if (into._isSeen || into._shadows) Guarded(&renderer, [&] { renderer.Collect(into); });
  }
}
