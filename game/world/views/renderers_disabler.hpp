// Hides a group of renderers and grass while its Deactivator is active.
#pragma once
#include "game/world/triggers/object_toggles.hpp"

class AsyncObjectSpawner;
class GrassArea;
class Renderer;

class RenderersDisabler : public Component, public IDisabler {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Hide(bool isHidden);
  Task<> AddSpawner(Ref<AsyncObjectSpawner> spawner);

  std::vector<Ref<Renderer>> _renderers;
  std::vector<Ref<GrassArea>> _grassAreas;
  std::vector<Ref<AsyncObjectSpawner>> _spawnersToAddRenderers;  // the renderers of what they spawn join the group
};
