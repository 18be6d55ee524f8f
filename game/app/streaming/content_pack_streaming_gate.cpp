#include "game/app/streaming/content_pack_streaming_gate.hpp"

#include "engine/core/start_up.hpp"
#include "game/content/content_packs.hpp"
#include "game/services/facade.hpp"

static std::unique_ptr<ContentPackStreamingGate> world;
START_UP(ResetStatics, [] { world.reset(); });

ContentPackStreamingGate::ContentPackStreamingGate(Ref<IContentPacks> packs) : _packs(packs) {
  _packs->StatusChanged.Add(this, &ContentPackStreamingGate::OnStatusChanged);
}

ContentPackStreamingGate& ContentPackStreamingGate::World() {
  if (!world) world = std::make_unique<ContentPackStreamingGate>(Facade::ContentPacks);
  return *world;
}

bool ContentPackStreamingGate::Allows(const std::string& sceneKey, Callback<void()> reacquire) {
  const bool canLoad = _packs->CanLoad(sceneKey);
  if (canLoad)
    _waiting.Remove(sceneKey);
  else
    _waiting[sceneKey] = std::move(reacquire);
  return canLoad;
}

void ContentPackStreamingGate::OnStatusChanged(const ContentPackStatus& status) {
  if (!status.IsReady()) return;
  for (auto& [key, reacquire] : _waiting) {
    if (!_packs->CanLoad(key)) continue;
    _waiting.Remove(key);  // the table keeps the entry until this loop ends
    Guarded(reacquire);
  }
}
