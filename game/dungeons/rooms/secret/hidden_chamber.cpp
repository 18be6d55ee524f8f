/*
 * Switches off renderers and lights below a root and remembers exactly those it changed, so that
 * Show brings back these and no others. Hiding can be repeated with other roots or tests before
 * Show, since the lists only grow until then.
 */
#include "game/dungeons/rooms/secret/hidden_chamber.hpp"

#include "engine/render/light.hpp"
#include "engine/render/renderer.hpp"

void HiddenChamber::HideAll(SceneObject& root) {
  HideThose(root, [](const Component&, const Bounds&) { return true; });
}

void HiddenChamber::HideThose(SceneObject& root, Test isInside) {
  constexpr bool AlsoInactive = true;
  for (const auto& renderer : root.FindAllBelow<Renderer>(AlsoInactive)) {
    // A renderer that is kept out already isn't recorded, so Show won't reveal what something else
    // has hidden.
    if (renderer->IsKeptOut || !isInside(*renderer, renderer->WorldBounds())) continue;
    renderer->IsKeptOut = true;
    _renderers.push_back(renderer);
  }
  for (const auto& light : root.FindAllBelow<Light>(AlsoInactive)) {
    // A light is tested by its position alone, however far it shines.
    if (!light->Enabled() || !isInside(*light, Bounds::Around(light->Tf().Position(), {}))) continue;
    light->SetEnabled(false);
    _lights.push_back(light);
  }
}

void HiddenChamber::Show() {
  for (const auto& renderer : _renderers)
    if (renderer) renderer->IsKeptOut = false;
  for (const auto& light : _lights)
    if (light) light->SetEnabled(true);
  _renderers.clear();
  _lights.clear();
}
