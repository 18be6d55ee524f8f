#include "game/app/streaming/content_pack_gates.hpp"

#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/content/content_packs.hpp"
#include "game/services/facade.hpp"

Task<bool> ContentPackGates::StartAsync(Vec3 position) {
  co_await Facade::ContentPacks->InitializeAsync();
  for (auto trigger : WorldStreamingTrigger::AllTriggers()) {
    if (!trigger->Contains(position)) continue;
    for (auto& scene : trigger->Scenes())
      if (!Facade::ContentPacks->CanLoad(scene.Key())) co_return false;
  }
  co_return true;
}
