#include "game/app/streaming/world_streamer.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/streaming/content_pack_streaming_gate.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// Keeps a scene loaded while its activator is active and its hider isn't.
struct SceneSwitches : Entity {
  explicit SceneSwitches(AssetReferenceScene scene) : Scene(std::move(scene)) {}
  AssetReferenceScene Scene;
  ActivationStack Activator{this, &SceneSwitches::UpdateSceneActivation};
  ActivationStack Hider{this, &SceneSwitches::UpdateSceneActivation};
  bool Holds = false;

  void UpdateSceneActivation(bool) {
    const bool wanted = Activator.IsActive() && !Hider.IsActive();
    if (std::exchange(Holds, wanted) == wanted) return;  // a second release would take away what others have acquired
    (wanted ? WorldStreamer::Acquire(Scene) : WorldStreamer::Release(Scene)).Detach();
  }
};

// The keys of all tables are addresses of scenes.
struct Streaming : Entity {
  Table<std::string, std::unique_ptr<SceneSwitches>> Switches;
  Table<std::string, int> UseCounts;
  Table<std::string, AssetHandle<Scene>> Loads;  // from the start of a load until its unload begins
  Table<std::string, CancelSource> PendingUnloads;
  int Resets = 0;

  Task<> ChangeCount(std::string key, int by, double unloadingDelay) {
    int& count = UseCounts[key];
    count = std::max(count + by, 0);
    co_await (count > 0 ? Load(key) : Unload(key, unloadingDelay));
  }

  Task<> Load(std::string key) {
    if (auto* pending = PendingUnloads.Find(key)) pending->Cancel();
    PendingUnloads.Remove(key);
    // The handle is invalid if the scene was acquired right after a reset, and then unloaded with the old world.
    if (auto* kept = Loads.Find(key); kept && kept->IsValid()) co_return;
    auto reacquire = [key](Streaming& self) { self.AcquireAfterDownload(key); };
    if (!ContentPackStreamingGate::World().Allows(key, {this, reacquire})) co_return;

    const AssetHandle<Scene> load = Loads[key] = Assets::LoadScene(key, SceneMode::Added);
    try {
      co_await load.Wait();
    } catch (const std::exception&) {
      if (auto* kept = Loads.Find(key); kept && *kept == load) Loads.Remove(key);
      throw;
    }
  }

  void AcquireAfterDownload(const std::string& key) {
    if (auto* count = UseCounts.Find(key); count && *count > 0) Load(key).Detach();
  }

  Task<> Unload(std::string key, double delay) {
    if (!Loads.Has(key) || PendingUnloads.Has(key)) co_return;
    const CancelToken token = PendingUnloads[key] = CancelSource::Linked(this);
    if (!co_await Wait::Seconds(delay, token).Quiet()) co_return;
    PendingUnloads.Remove(key);
    if (!Loads.Has(key)) co_return;
    const AssetHandle<Scene> load = Loads[key];
    Loads.Remove(key);
    co_await Assets::UnloadScene(load);
  }

  bool IsLoading() const {
    for (auto& [key, load] : Loads)
      if (load.IsValid() && !load.IsDone()) return true;
    return false;
  }

  Task<> WaitForLoading() {
    if (IsLoading()) co_await Wait::Until(this, [this] { return !IsLoading(); });
  }

  Task<> Reset() {
    ++Resets;
    Switches.Clear();
    UseCounts.Clear();
    co_await WaitForLoading();
    UseCounts.Clear();  // the hero may have walked into a trigger meanwhile, which would hold its scene for ever
    Loads.Clear();
    for (auto& [key, pending] : PendingUnloads) pending.Cancel();
    PendingUnloads.Clear();
  }

  SceneSwitches& SwitchesOf(const AssetReferenceScene& scene) {
    auto& switches = Switches[scene.Key()];
    if (!switches) switches = std::make_unique<SceneSwitches>(scene);
    return *switches;
  }
};

std::unique_ptr<Streaming> streaming;
START_UP(ResetStatics, [] { streaming = std::make_unique<Streaming>(); });
}  // namespace

Task<> WorldStreamer::Acquire(AssetReferenceScene scene) { return streaming->ChangeCount(scene.Key(), 1, 0); }
Task<> WorldStreamer::Release(AssetReferenceScene scene) { return streaming->ChangeCount(scene.Key(), -1, 0); }
Task<> WorldStreamer::ReleaseDelayed(AssetReferenceScene scene) {
  return streaming->ChangeCount(scene.Key(), -1, UnloadingDelay);
}

Task<Ptr<WorldStreamer::SceneHandler>> WorldStreamer::AcquireHandler(AssetReferenceScene scene) {
  auto handler = Make<SceneHandler>(scene);
  co_await Acquire(scene);
  co_return handler;
}

ActivationStack& WorldStreamer::GetActivator(const AssetReferenceScene& scene) {
  return streaming->SwitchesOf(scene).Activator;
}
ActivationStack& WorldStreamer::GetHider(const AssetReferenceScene& scene) {
  return streaming->SwitchesOf(scene).Hider;
}

std::optional<AssetReferenceScene> WorldStreamer::FindLoaded(Ref<Scene> scene) {
  if (!scene) return std::nullopt;
  for (auto& [key, load] : streaming->Loads)
    if (load.Result().Get() == scene.Get()) return AssetReferenceScene(key);
  return std::nullopt;
}

bool WorldStreamer::IsLoading() { return streaming->IsLoading(); }
bool WorldStreamer::IsStreaming() { return !streaming->PendingUnloads.IsEmpty() || IsLoading(); }
Task<> WorldStreamer::WaitForLoading() { return streaming->WaitForLoading(); }
Task<> WorldStreamer::WaitForCompletionAndClearAsync() {
  if (Facade::Player) Facade::Player->Invulnerability.Activate("leaving");
  return streaming->Reset();
}

Task<> WorldStreamer::LeaveFor(std::string scene) {
  co_await WaitForCompletionAndClearAsync();
  co_await Assets::LoadScene(scene, SceneMode::Alone).Wait();
}

// Handlers

WorldStreamer::SceneHandler::SceneHandler(AssetReferenceScene scene)
    : _acquiredAtReset(streaming->Resets), _sceneReference(std::move(scene)) {}

bool WorldStreamer::SceneHandler::IsValid() const {
  return _sceneReference.IsSet() || std::ranges::any_of(_combinedHandlers, [](auto& one) { return one->IsValid(); });
}

Task<> WorldStreamer::SceneHandler::Release() {
  const auto scene = std::exchange(_sceneReference, AssetReferenceScene());
  const auto combined = std::exchange(_combinedHandlers, {});
  if (scene.IsSet() && _acquiredAtReset == streaming->Resets) co_await WorldStreamer::Release(scene);
  for (auto& handler : combined) co_await handler->Release();
}

void WorldStreamer::SceneHandler::Flatten(const std::vector<Ptr<SceneHandler>>& handlers,
                                          std::vector<Ptr<SceneHandler>>& target) {
  for (auto& handler : handlers) {
    if (!handler) continue;
    if (handler->_sceneReference.IsSet()) AddUnique(target, handler);
    Flatten(handler->_combinedHandlers, target);
  }
}

Ptr<WorldStreamer::SceneHandler> WorldStreamer::SceneHandler::Combine(const std::vector<Ptr<SceneHandler>>& handlers) {
  std::vector<Ptr<SceneHandler>> single;
  Flatten(handlers, single);
  if (single.size() > 1) return Make<SceneHandler>(std::move(single));
  return single.empty() ? nullptr : single[0];
}
