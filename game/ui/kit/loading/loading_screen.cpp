/*
 * Covers the game while work runs, in one cycle from Show to OnFadedOut. Show starts the fade,
 * OnFadedIn starts the routine that waits for the work, and the routine calls Hide when nothing is
 * pending. Observed tasks are already running and join the list at once, while queued work starts
 * only under full cover. New work during a cycle joins it, and work that arrives after Hide begins
 * another. The splash screens are a separate stack of clones that replace the usual pictures.
 */
#include "game/ui/kit/loading/loading_screen.hpp"

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/spare_memory.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/ui/kit/loading/screen_fader.hpp"

REGISTER_TYPE(ILoadingScreen);
REGISTER_TYPE(LoadingLabel);
REGISTER_TYPE(LoadingScreen);

void LoadingLabel::Show(std::string_view name) {
  _label->Subscribe(LocString("Master", Name(name)));
  Object().SetActive(true);
}

void LoadingScreen::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Required);
  f("splashScreenHolder", _splashScreenHolder, Fill::Required);
  f("namesHolder", _namesHolder, Fill::Required);
  f("namePrefab", _namePrefab, Fill::Required);
  f("progressHolder", _progressHolder, Fill::Required);
}

void LoadingScreen::Initialize() {
  // Both OnCreated and Show come here, as work may arrive before the component is created. A
  // second run would destroy the labels and deactivate the screen.
  if (std::exchange(_isInitialized, true)) return;
  TransformExtensions::DestroyAllChild(*_namesHolder);
  _fader = Find<IScreenFader>();
  _fader->Initialize();
  Object().SetActive(false);
  IndicatorHider.StateChanged.Add(this, [this](bool hidden) { _indicator->SetActive(!hidden); });
  IndicatorHider.Activate(this);
}

bool LoadingScreen::HasObserved(std::string_view name) const { return Contains(_namesThisCycle, name); }

void LoadingScreen::ObserveTask(Task<> task, std::string name) {
  // Work that has already ended doesn't bring up the screen, but its failure is still logged.
  if (task.State() != TaskState::Running) {
    LogFailureOf(task);
    return;
  }
  _tasks.push_back({task, name});
  Show();
  // Must follow Show, which clears the names of the last cycle and, on first use, destroys
  // everything under the names holder.
  AddName(name);
}

void LoadingScreen::Queue(Callback<Task<>()> creator, std::string name) {
  _taskCreators.push_back({std::move(creator), std::move(name)});
  Show();
}

void LoadingScreen::Show() {
  Initialize();
  // During a cycle the waiting routine picks up the new work by itself, so there is no second
  // fade.
  if (std::exchange(_isInProcess, true)) return;
  _namesThisCycle.clear();
  Object().SetActive(true);
  _isFullHided = false;
  DarkenSky(true);
  _fader->Show().On(Clock::Unscaled).OnDone(this, &LoadingScreen::OnFadedIn);
  Begins.RaiseGuarded(*this);
}

// Replaces the sky by a colour, or shows it again: the world may be gone before the loading screen covers it, and a
// bright sky would flash.
void LoadingScreen::DarkenSky(bool dark) {
  // The previous camera gets its sky back first, so at most one camera is changed at a time. A
  // camera that didn't show the sky is left alone.
  if (_darkened) _darkened->Clear = CameraClear::Sky;
  const Ref<Camera> camera = dark ? Camera::Main() : nullptr;
  _darkened = camera && camera->Clear == CameraClear::Sky ? camera : nullptr;
  if (_darkened) _darkened->Clear = CameraClear::Color;
}

void LoadingScreen::OnFadedIn() {
  if (!std::exchange(_isFullFaded, true)) FullFaded.RaiseGuarded(*this);
  _fader->Disable();
  IndicatorHider.TryDeactivate(this);
  WaitForOperationsCompletedRoutine().Detach();
}

Task<> LoadingScreen::WaitForOperationsCompletedRoutine() {
  while (!Object().ActiveInTree()) co_await Wait::NextFrame(this);
  do {
    // Comes before the first check of AnyPending, which looks only at started tasks and would miss
    // the queued ones.
    ObserveQueued();
    while (AnyPending()) {
      RemoveCompletedNames();
      co_await Wait::NextFrame(this);
      ObserveQueued();
    }
    RemoveCompletedNames();
    for (const Observed& observed : std::exchange(_tasks, {})) LogFailureOf(observed.Work);
    // The screen is still covering the game here. If a listener observes new work that is still
    // running, the loop goes round again.
    Drained.RaiseGuarded(*this);
  } while (AnyPending());
  Assets::UnloadUnused().Detach();
  SpareMemory::GiveBack();
  SpareMemory::Prepare();
  Hide();
}

// Starts the queued work. That may queue further work, which is started too.
void LoadingScreen::ObserveQueued() {
  // The queue is emptied before the creators run, so one that calls Queue adds to a new list and
  // not to the one being walked. The outer loop then takes that list.
  while (!_taskCreators.empty())
    for (const Queued& queued : std::exchange(_taskCreators, {}))
      Guarded(this, [&] { ObserveTask(queued.Creator(), queued.Name); });
}

bool LoadingScreen::AnyPending() const {
  return std::ranges::any_of(_tasks, [](const Observed& observed) { return !observed.Work.Done(); });
}

void LoadingScreen::LogFailureOf(const Task<>& task) const {
  // Asking a failed task for its result raises its error again, and Guarded catches it.
  if (task.State() == TaskState::Failed) Guarded(this, [&] { task.Result(); });
}

void LoadingScreen::Hide() {
  // From here on the cycle is over, although the screen is still visible. Completed marks the
  // start of the fade-out and FullHided its end.
  if (!std::exchange(_isInProcess, false)) return;
  _isFullFaded = false;
  IndicatorHider.Activate(this);
  DarkenSky(false);  // while the loading screen still covers the sky
  _fader->Hide().On(Clock::Unscaled).OnDone(this, &LoadingScreen::OnFadedOut);
  Completed.RaiseGuarded(*this);
}

void LoadingScreen::OnFadedOut() {
  _fader->Disable();
  Object().SetActive(false);
  if (!std::exchange(_isFullHided, true)) FullHided.RaiseGuarded(*this);
}

void LoadingScreen::AddName(const std::string& name) {
  if (name.empty()) return;
  // A name has one label at most. Without this, a repeated name would replace the entry in the
  // table and leave the old label on the screen.
  RemoveName(name);
  AddUnique(_namesThisCycle, name);
  LoadingLabel& label = Clone(*_namePrefab, Place::Under(*_namesHolder));
  _names[name] = &label;
  label.Show(name);
}

void LoadingScreen::RemoveName(const std::string& name) {
  auto* label = _names.Find(name);
  if (!label) return;
  if (*label) (*label)->Object().Destroy();
  _names.Remove(name);
}

void LoadingScreen::RemoveCompletedNames() {
  // Finished tasks stay in the list until the round ends. Without the flag, each frame would
  // remove the label again, even one that newer work with the same name has added.
  for (Observed& observed : _tasks)
    if (observed.Work.Done() && !std::exchange(observed.HasLeft, true)) RemoveName(observed.Name);
}

SceneObject& LoadingScreen::SetSplashScreen(SceneObject& model) {
  for (Transform* child : _splashScreenHolder->Children()) child->Object().SetActive(false);
  SceneObject& instance = Clone(model, Place::Under(*_splashScreenHolder));
  _splashScreens.push_back(&instance);
  _splashScreensInstances[&model] = &instance;
  instance.SetActive(true);
  return instance;
}

void LoadingScreen::RemoveSplashScreen(SceneObject& model) {
  auto* known = _splashScreensInstances.Find(&model);
  if (!known) return;
  // Copied, because removing the entry below makes `known` invalid.
  const Ref<SceneObject> instance = *known;
  _splashScreensInstances.Remove(&model);
  std::erase(_splashScreens, instance);
  // Destroyed at once, so that the loop at the end can't activate it again along with the usual
  // pictures.
  instance->DestroyNow();
  if (!_splashScreens.empty()) {
    // The most recently added of the remaining splash screens takes over.
    _splashScreens.back()->SetActive(true);
    return;
  }
  for (Transform* child : _splashScreenHolder->Children()) child->Object().SetActive(true);
}
