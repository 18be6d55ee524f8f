// The game's only loading screen, made from the template "LoadingScreen".
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"

class IScreenFader;
class UILocalizedLabel;

// A line that shows the name of one piece of work.
class LoadingLabel : public Component {
 public:
  void Show(std::string_view name);
  void Describe(Fields& f) override { f("label", _label, Fill::Child); }

 private:
  Ref<UILocalizedLabel> _label;
};

// Keeps the state of a loading cycle and the objects that show it. Work moves from _taskCreators
// to _tasks when it starts, and its label is in _names while it runs.
class LoadingScreen : public Component, public ILoadingScreen, public ISplashScreen {
 public:
  UiRect& ProgressHolder() const override { return *_progressHolder; }
  bool IsInProcess() const override { return _isInProcess; }
  bool IsFullFaded() const override { return _isFullFaded; }
  bool IsFullHided() const override { return _isFullHided; }
  // Looks at the labels, so the answer changes when the label is removed, up to a frame after the
  // work ends. Work with an empty name is never found.
  bool IsObserving(std::string_view name) const override { return _names.Has(name); }
  bool HasObserved(std::string_view name) const override;
  void Queue(Callback<Task<>()> creator, std::string name) override;

  SceneObject& SetSplashScreen(SceneObject& model) override;
  void RemoveSplashScreen(SceneObject& model) override;

  void OnCreated() override { Initialize(); }
  void Describe(Fields& f) override;

 private:
  struct Observed {
    Task<> Work;
    std::string Name;
    bool HasLeft = false;  // its label was removed
  };
  // Holds a function and not a task, since the work must not start before the game is covered.
  struct Queued {
    Callback<Task<>()> Creator;
    std::string Name;
  };

  void ObserveTask(Task<> task, std::string name) override;
  void Initialize();
  void Show();
  void Hide();
  void OnFadedIn();
  void OnFadedOut();
  Task<> WaitForOperationsCompletedRoutine();
  void ObserveQueued();
  bool AnyPending() const;
  void LogFailureOf(const Task<>& task) const;
  void AddName(const std::string& name);
  void RemoveName(const std::string& name);
  void RemoveCompletedNames();
  void DarkenSky(bool dark);

  Ref<SceneObject> _indicator;
  Ref<Transform> _splashScreenHolder, _namesHolder;
  Ref<LoadingLabel> _namePrefab;
  Ref<UiRect> _progressHolder;

  // In process, faded and hidden go from 0, 0, 1 when idle to 1, 0, 0 while fading in, 1, 1, 0
  // under full cover, 0, 0, 0 while fading out, and back to 0, 0, 1.
  bool _isInProcess = false, _isFullFaded = false, _isFullHided = true, _isInitialized = false;
  Ref<IScreenFader> _fader;
  Ref<Camera> _darkened;  // the camera whose sky is hidden now
  Table<std::string, Ref<LoadingLabel>> _names;
  // Keeps a name after its work has ended, until the next cycle begins.
  std::vector<std::string> _namesThisCycle;
  Table<Ref<SceneObject>, Ref<SceneObject>> _splashScreensInstances;  // keyed by the objects that they were cloned from
  // In the order in which they were set. When one is removed, the last of the others is shown.
  std::vector<Ref<SceneObject>> _splashScreens;
  // Ended tasks stay until no work is pending, and then their failures are logged together.
  std::vector<Observed> _tasks;
  std::vector<Queued> _taskCreators;
};
