// The loading screen, which covers the game while work is running.
#pragma once
#include <string>
#include <string_view>

#include "engine/assets/asset_handle.hpp"
#include "engine/core/task_groups.hpp"
#include "game/core/activation_stack.hpp"

class UiRect;

// The events, in order: Begins, FullFaded, Drained (again after more work), Completed, FullHided. The game is visible
// again when IsFullHided is true and IsInProcess is false. The name of each piece of work is also the key of the text
// that is shown for it, in the table "Master". An empty name shows no text.
class ILoadingScreen {
 public:
  virtual ~ILoadingScreen() = default;

  Event<ILoadingScreen&> Begins, FullFaded, Completed, FullHided;
  Event<ILoadingScreen&> Drained;  // the last moment to add work with Observe without a second fade
  ActivationStack IndicatorHider;

  virtual UiRect& ProgressHolder() const = 0;  // the parent for progress bars
  virtual bool IsInProcess() const = 0;
  virtual bool IsFullFaded() const = 0;
  virtual bool IsFullHided() const = 0;
  virtual bool IsObserving(std::string_view name) const = 0;  // whether work with this name is running
  virtual bool HasObserved(std::string_view name) const = 0;  // whether it was added since Begins was last raised

  // Shows the loading screen at once, until the work has ended. If the work fails, the error is logged.
  void Observe(Task<> task, std::string name) { ObserveTask(std::move(task), std::move(name)); }
  template <class T> void Observe(Task<T> task, std::string name) { Observe(WithoutResult(task), std::move(name)); }
  template <class T> void Observe(const AssetHandle<T>& load, std::string name) {
    Observe(load.Wait(), std::move(name));
  }

  // Begins the work when the game is fully covered: `Queue(&PreloadGameplayWindowsAsync, "preloading windows")`.
  virtual void Queue(Callback<Task<>()> creator, std::string name) = 0;

 private:
  virtual void ObserveTask(Task<> task, std::string name) = 0;
};

// Lets other code replace the loading screen's pictures by one of its own.
class ISplashScreen {
 public:
  virtual ~ISplashScreen() = default;
  virtual SceneObject& SetSplashScreen(SceneObject& model) = 0;  // returns the copy that is shown
  virtual void RemoveSplashScreen(SceneObject& model) = 0;
};
