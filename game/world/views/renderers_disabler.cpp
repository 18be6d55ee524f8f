#include "game/world/views/renderers_disabler.hpp"

#include "engine/render/renderer.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/world/plants/grass_area.hpp"

REGISTER_TYPE(RenderersDisabler);

void RenderersDisabler::OnCreated() {
  Deactivator.StateChanged.Add(this, &RenderersDisabler::Hide);
  for (auto spawner : _spawnersToAddRenderers)
    if (spawner) AddSpawner(spawner).Detach();
}

void RenderersDisabler::Hide(bool isHidden) {
  for (auto renderer : _renderers)
    if (renderer) renderer->SetEnabled(!isHidden);
  for (auto grass : _grassAreas)
    if (grass) grass->SetEnabled(!isHidden);
}

Task<> RenderersDisabler::AddSpawner(Ref<AsyncObjectSpawner> spawner) {
  const Ref<SceneObject> instance = co_await spawner->WhenCompleted();
  if (!Alive() || !instance) co_return;
  for (auto renderer : instance->FindAllBelow<Renderer>()) {
    renderer->SetEnabled(!Deactivator.IsActive());
    _renderers.push_back(renderer);
  }
}

void RenderersDisabler::Describe(Fields& f) {
  f("renderers", _renderers);
  f("grassAreas", _grassAreas);
  f("spawnersToAddRenderers", _spawnersToAddRenderers);
}
