// What covers the game while named work is pending.
#pragma once
#include <string>
#include <string_view>

#include "engine/assets/asset_handle.hpp"
#include "engine/core/task_groups.hpp"
#include "game/core/activation_stack.hpp"

class UiRect;

// A cycle goes: Begins, FullFaded, Drained (again after more work), Completed, FullHided. The game is visible again
// when IsFullHided and not IsInProcess. A name is also the entry of
// the table "Master" that is shown; an empty one isn't.
class ILoadingScreen {
 public:
  virtual ~ILoadingScreen() = default;

  Event<ILoadingScreen&> Begins, FullFaded, Completed, FullHided;
  Event<ILoadingScreen&> Drained;  // the last moment to Observe more without a second fade
  ActivationStack IndicatorHider;

  virtual UiRect& ProgressHolder() const = 0;  // for bars of those who know how far they are
  virtual bool IsInProcess() const = 0;
  virtual bool IsFullFaded() const = 0;
  virtual bool IsFullHided() const = 0;
  virtual bool IsObserving(std::string_view name) const = 0;  // it is pending
  virtual bool HasObserved(std::string_view name) const = 0;  // in this cycle, or in the last one

  // Comes up at once and stays until the work has ended. What that fails with is logged.
  void Observe(Task<> task, std::string name) { ObserveTask(std::move(task), std::move(name)); }
  template <class T> void Observe(Task<T> task, std::string name) { Observe(WithoutResult(task), std::move(name)); }
  template <class T> void Observe(const AssetHandle<T>& load, std::string name) {
    Observe(load.Wait(), std::move(name));
  }

  // Begins the work when nothing can be seen any more: `Queue({this, &Menu::StartGame}, "starting the game")`.
  virtual void Queue(Callback<Task<>()> creator, std::string name) = 0;

 private:
  virtual void ObserveTask(Task<> task, std::string name) = 0;
};

// A picture of one's own in place of those that the loading screen has.
class ISplashScreen {
 public:
  virtual ~ISplashScreen() = default;
  virtual SceneObject& SetSplashScreen(SceneObject& model) = 0;  // gives the copy that is shown
  virtual void RemoveSplashScreen(SceneObject& model) = 0;
};
