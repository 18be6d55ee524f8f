// Keeps scenes of the open world loaded for as long as somebody needs them.
#pragma once
#include <optional>
#include <vector>

#include "game/app/streaming/asset_reference_scene.hpp"

class ActivationStack;

// Each scene has a use count: the first acquisition loads it, the last release unloads it.
class WorldStreamer {
 public:
  static constexpr double UnloadingDelay = 5;  // seconds of game time

  // A handle to acquired scenes. Only Release gives them back; destroying the handle doesn't.
  class SceneHandler : public Shared {
   public:
    explicit SceneHandler(AssetReferenceScene scene);
    explicit SceneHandler(std::vector<Ptr<SceneHandler>> combined) : _combinedHandlers(std::move(combined)) {}

    bool IsValid() const;  // false once it has been released
    Task<> Release();      // does nothing if called again, or if the streamer was reset since
    void Dispose() { Release().Detach(); }

    // Merges the valid handles into one, or returns null if there are none.
    static Ptr<SceneHandler> Combine(const std::vector<Ptr<SceneHandler>>& handlers);

   private:
    static void Flatten(const std::vector<Ptr<SceneHandler>>& handlers, std::vector<Ptr<SceneHandler>>& target);
    int _acquiredAtReset = 0;
    AssetReferenceScene _sceneReference;
    std::vector<Ptr<SceneHandler>> _combinedHandlers;
  };

  // These tasks end when the load or unload that they started has ended, or at once if they started none.
  static Task<> Acquire(AssetReferenceScene scene);
  static Task<> Release(AssetReferenceScene scene);
  static Task<> ReleaseDelayed(AssetReferenceScene scene);  // it stays loaded if it is acquired again in time
  static Task<Ptr<SceneHandler>> AcquireHandler(AssetReferenceScene scene);

  // The scene is kept loaded while its activator is active and its hider isn't. Don't keep these references: a reset
  // destroys the objects.
  static ActivationStack& GetActivator(const AssetReferenceScene& scene);
  static ActivationStack& GetHider(const AssetReferenceScene& scene);

  static std::optional<AssetReferenceScene> FindLoaded(Ref<Scene> scene);  // nullopt if the streamer didn't load it
  static bool IsLoading();
  static bool IsStreaming();  // loading, or waiting to unload
  static Task<> WaitForLoading();

  // Await this before loading a scene that replaces all others. It forgets all use counts at once, and all scenes when
  // their loads have ended, but unloads nothing. It also makes the hero invulnerable: a death while he leaves would
  // cost him his gold.
  static Task<> WaitForCompletionAndClearAsync();
  static void Clear() { WaitForCompletionAndClearAsync().Detach(); }
  static Task<> LeaveFor(std::string scene);  // waits for running loads, then loads `scene` in place of all others
};
