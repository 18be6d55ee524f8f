// Keeps scenes of the open world loaded for as long as somebody needs them.
#pragma once
#include <optional>
#include <vector>

#include "game/app/streaming/asset_reference_scene.hpp"

class ActivationStack;

// Each scene has a use count: the first acquisition loads it beside the others, the last release unloads it.
class WorldStreamer {
 public:
  static constexpr double UnloadingDelay = 5;  // seconds of the game

  // A handle to acquired scenes. Only Release gives them back; destroying the handle doesn't.
  class SceneHandler : public Shared {
   public:
    explicit SceneHandler(AssetReferenceScene scene);
    explicit SceneHandler(std::vector<Ptr<SceneHandler>> combined) : _combinedHandlers(std::move(combined)) {}

    bool IsValid() const;  // it hasn't been released
    Task<> Release();      // once; nothing if the streamer was reset since
    void Dispose() { Release().Detach(); }

    // Merges the valid handles into one; none if none of them is valid.
    static Ptr<SceneHandler> Combine(const std::vector<Ptr<SceneHandler>>& handlers);

   private:
    static void Flatten(const std::vector<Ptr<SceneHandler>>& handlers, std::vector<Ptr<SceneHandler>>& target);
    int _acquiredAtReset = 0;
    AssetReferenceScene _sceneReference;
    std::vector<Ptr<SceneHandler>> _combinedHandlers;
  };

  // These end when the load or unload that they started has, and at once if they started none.
  static Task<> Acquire(AssetReferenceScene scene);
  static Task<> Release(AssetReferenceScene scene);
  static Task<> ReleaseDelayed(AssetReferenceScene scene);  // it stays loaded if it is acquired again in time
  static Task<Ptr<SceneHandler>> AcquireHandler(AssetReferenceScene scene);

  // The scene is acquired once while its activator is on and its hider off. Ask anew each time: a reset drops them.
  static ActivationStack& GetActivator(const AssetReferenceScene& scene);
  static ActivationStack& GetHider(const AssetReferenceScene& scene);

  static std::optional<AssetReferenceScene> FindLoaded(Ref<Scene> scene);  // none if it wasn't streamed
  static bool IsLoading();
  static bool IsStreaming();  // loading, or waiting to unload
  static Task<> WaitForLoading();

  // Before a scene is loaded alone: forgets all counts at once, and all scenes when their loads are over. It unloads
  // nothing. Nobody can hurt the hero any more while he leaves: a death would cost him gold in a place that is gone.
  static Task<> WaitForCompletionAndClearAsync();
  static void Clear() { WaitForCompletionAndClearAsync().Detach(); }
  static Task<> LeaveFor(std::string scene);  // loads it alone, and no area that was on its way arrives there
};
