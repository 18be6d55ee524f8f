/*
 * Loads window templates, makes windows from them and tracks which are open. An asynchronous
 * request without a singleton goes from CreateAsync through MakeAsync and LoadWindowAsync to
 * InstantiateWindow, which attaches Join and Leave to the new window. From then on the window's
 * own state changes put it on ActiveWindows and take it off. Singletons and preloaded templates
 * are kept by path in State().
 */
#include "game/ui/kit/windows/window_manager.hpp"

#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/ui/kit/overlays/busy_overlay.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"

WindowStack WindowManager::ActiveWindows;
Callback<Ref<WindowBase>(WindowBase&)> WindowManager::Creator;

struct WindowManager::Loaded {
  AssetHandle<Template> Hold;
  Ref<WindowBase> Model;
};

namespace {
struct Kept {
  Table<Name, Task<Ref<WindowBase>>> Singletons;  // some may have failed or be destroyed: use SingletonOf
  Table<Name, AssetHandle<Template>> Templates;
  bool HearsQuitting = false, IsQuitting = false;
};
Kept& State() {
  // Never deleted, so no destructor of the kept tasks and handles runs during the exit of the
  // program.
  static auto& state = *new Kept;
  return state;
}

void GiveUpIfQuitting() {
  // The exchange returns true from the second call on, so the handler is added just once.
  if (!std::exchange(State().HearsQuitting, true)) Application::Quitting.Add([] { State().IsQuitting = true; });
  if (State().IsQuitting) throw Cancelled{};
}

// Returns the singleton window of the path, or an empty task if there is none, if it failed or if it was destroyed.
Task<Ref<WindowBase>> SingletonOf(Name path) {
  auto* known = State().Singletons.Find(path);
  // A task that is still running counts as good, so requests made during prewarming wait for that
  // window instead of making another. A finished task whose window has been destroyed has a null
  // result and doesn't count.
  const bool isGood = known && (!known->Done() || (known->State() == TaskState::Succeeded && known->Result()));
  return isGood ? *known : Task<Ref<WindowBase>>();
}

AssetHandle<Template> StartLoading(const IWindowHandler& handler) {
  if (handler.PathType != WindowPathType::AddressedAssets)
    throw std::runtime_error("Not supported yet. Install AddressedAssets and use WindowPathType.AddressedAssets");
  return Assets::Load<Template>(handler.Path.Text());
}

Ref<WindowBase> WindowIn(const Ptr<Template>& asset, const TypeInfo* wanted) {
  Ref<WindowBase> window = asset ? asset->Get<WindowBase>() : nullptr;
  // If the class isn't registered, wanted is null and any WindowBase will do.
  if (window && (!wanted || wanted->Cast(window.Get()))) return window;
  throw std::logic_error(fmt::format("There are no {} component on loaded asset, which considered as Window",
                                     wanted ? wanted->Name : "WindowBase"));
}

int NextSortingOrder() {
  const auto topmost = WindowManager::ActiveWindows.Topmost();
  // With the default values the first window gets 100. If its upper order is 103, the next one
  // gets 203.
  return topmost ? topmost->SortingOrder().UpperSortingOrder() + WindowManager::SortingOrderSpacing
                 : WindowManager::DefaultSortingOrder;
}
}  // namespace

START_UP(ResetStatics, [] {
  State() = {};
  WindowManager::ActiveWindows = {};
  WindowManager::Creator = nullptr;
});

// Cast may return another address than that of the WindowBase, so the result pairs the cast
// address with the window's id. Typed reinterprets it bit by bit as a Ref<T>, which therefore must
// have the same layout as AnyRef.
AnyRef WindowManager::ViewedAs(Ref<WindowBase> window, const TypeInfo* type) {
  void* address = window && type ? type->Cast(window.Get()) : nullptr;
  return address ? AnyRef{uintptr_t(address), window.Id()} : AnyRef();
}

Task<WindowManager::Loaded> WindowManager::LoadWindowAsync(Request request) {
  auto hold = StartLoading(request.Handler);
  const Ptr<Template> asset = co_await hold.Wait();
  co_return Loaded{hold, WindowIn(asset, request.Class)};
}

WindowBase& WindowManager::InstantiateWindow(Loaded loaded, const IWindowHandler& handler) {
  SceneObject& model = loaded.Model->Object();
  // The model is switched off while it is copied, so that the new window starts inactive and can
  // be set up before it opens. The template is shared, so its old state returns even if the
  // copying throws.
  const Finally restore{[&, wasActive = model.ActiveSelf()] { model.SetActive(wasActive); }};
  model.SetActive(false);
  WindowBase& window = Creator ? *Creator(*loaded.Model) : Clone(*loaded.Model);
  loaded.Hold.ReleaseWith(window.Object());
  window._handler = handler;
  window._eventsPrefire.PreOpening.Add(&Join);
  window._eventsPrefire.PreClosed.Add(&Leave);
  return window;
}

void WindowManager::Join(WindowBase& window) {
  // The window isn't on the stack yet, so its order is reckoned from the windows below it. Its
  // state is Opening, so BringToFront leaves the stack alone and the Add below is the only one.
  BringToFront(window);
  WindowFocus::Take();
  ActiveWindows.Add(window);
}

void WindowManager::Leave(WindowBase& window) {
  if (ActiveWindows.Remove(window) && ActiveWindows.IsEmpty()) WindowFocus::GiveBack();
}

Task<Ref<WindowBase>> WindowManager::CreateAsync(Request request) {
  // If the player opens a window while no other is open, he expects it and may press its controls at once. A window
  // that opens over another one may ask or cost something, so he has to read it first.
  const auto asking = ActiveWindows.IsEmpty() ? UiEvents::PressNow() : std::nullopt;
  // The press and the empty stack were read before this wait, because both may have changed by the
  // time the template is loaded.
  const Ref<WindowBase> window = co_await MakeAsync(request);
  UiEvents* events = UiEvents::Current();
  if (asking && events && window && !window.As<IAsksPlayer>()) events->Expect(*window->Find<UiCanvas>(), *asking);
  co_return window;
}

Task<Ref<WindowBase>> WindowManager::MakeAsync(Request request) {
  if (auto singleton = SingletonOf(request.Handler.Path)) co_return co_await singleton;
  GiveUpIfQuitting();
  Loaded loaded = co_await LoadWindowAsync(request);
  // Checked again because the game may have begun to quit during the load, and no window should be
  // made then.
  GiveUpIfQuitting();
  co_return &InstantiateWindow(loaded, request.Handler);
}

Ref<WindowBase> WindowManager::Create(const Request& request) {
  // This function can't wait for a singleton that is still being made, so it then makes a separate
  // window with the same path.
  if (auto singleton = SingletonOf(request.Handler.Path); singleton.Done()) return singleton.Result();
  GiveUpIfQuitting();
  auto hold = StartLoading(request.Handler);
  return &InstantiateWindow({hold, WindowIn(hold.WaitNow(), request.Class)}, request.Handler);
}

Task<Ref<WindowBase>> WindowManager::OpenAsync(Request request) {
  const Ref<WindowBase> window = co_await CreateAsync(request);
  window->Open();
  co_return window;
}

Ref<WindowBase> WindowManager::Open(const Request& request) {
  const Ref<WindowBase> window = Create(request);
  window->Open();
  return window;
}

Task<Ref<WindowBase>> WindowManager::OpenOrBringToFrontAsync(Request request) {
  const Ref<WindowBase> window = FindOpen(request.Handler);
  if (!window) co_return co_await OpenAsync(request);
  BringToFront(*window);
  co_return window;
}

Task<Ref<WindowBase>> WindowManager::PreloadAsync(Request request) {
  const Loaded loaded = co_await LoadWindowAsync(request);  // requests at the same time share one load
  State().Templates[request.Handler.Path] = loaded.Hold;
  co_return loaded.Model;
}

Task<Ref<WindowBase>> WindowManager::PrewarmAsync(Request request, bool dontDestroyOnLoad) {
  auto singleton = SingletonOf(request.Handler.Path);
  // The task is stored before the window is finished, so a second call in the meantime gets the
  // same task.
  if (!singleton) State().Singletons[request.Handler.Path] = singleton = MakeSingletonAsync(request, dontDestroyOnLoad);
  return singleton;
}

// Activates the window invisibly for one frame, so that its first opening is as quick as all later ones.
static Task<> WakeUnseen(WindowBase& window) {
  // With the canvas off, the player doesn't see the window during its active frame.
  window.Canvas().SetEnabled(false);
  window.Object().SetActive(true);
  co_await Wait::NextFrame(&window);
  window.Object().SetActive(false);
  window.Canvas().SetEnabled(true);
}

Task<Ref<WindowBase>> WindowManager::MakeSingletonAsync(Request request, bool dontDestroyOnLoad) {
  Loaded loaded = co_await LoadWindowAsync(request);
  WindowBase& window = InstantiateWindow(loaded, request.Handler);
  // Must precede WakeUnseen, whose active frame would otherwise let OnFirstFrame open the window.
  window.AutoOpenOnStart = false;
  // Destroy would end the singleton at its first closing. Deactivate makes it Pending, ready to be
  // opened again.
  window.CloseBehaviour = WindowBase::CloseBehaviors::Deactivate;
  if (dontDestroyOnLoad) window.Object().SurviveSceneLoads();
  co_await WakeUnseen(window);
  co_return &window;
}

Ref<WindowBase> WindowManager::FindOpen(const IWindowHandler& handler) {
  // Windows are listed from PreOpening to PreClosed, so one that is still playing its closing
  // animation is found too.
  for (auto window : ActiveWindows.Windows())
    if (window->Handler() == handler) return window;
  return nullptr;
}

void WindowManager::HandleBack() {
  if (BusyOverlay::IsHeld()) return;
  const auto topmost = ActiveWindows.Topmost();
  if (!topmost) return;
  // The later moment counts: a window opened at 10.0 but seen only since 10.4 is judged from 10.4.
  // A press that came too soon after that is dropped, as it was hardly meant for this window.
  const double shownSince = std::max(topmost->OpenedAt(), UiGroup::SeenSince(topmost->Tf()));
  if (!PressJudge::HasJustCome(shownSince)) topmost->Back();
}

void WindowManager::BringToFront(WindowBase& window) {
  window.SortingOrder().UpdateSortingOrder(NextSortingOrder());
  if (window.State() != WindowBase::WindowState::Opened) return;
  // Goes straight to the stack instead of through Leave and Join, so the focus isn't given back
  // when this is the only window.
  ActiveWindows.Remove(window);
  ActiveWindows.Add(window);
}

void WindowManager::BringToFront(UiCanvas& canvas) { canvas.SetOrder(NextSortingOrder()); }

void WindowManager::CloseAllWindows() {
  // Iterates over a copy, since closing a window can remove it from the list at once. The check
  // covers windows that are destroyed along the way.
  for (auto window : std::vector(ActiveWindows.Windows()))
    if (window) window->Close();
}

void WindowManager::Setup(UiCanvas& canvas) {
  const Ref<Camera> camera = Camera::Main();
  // With a near plane at 0.3 the canvas lies at 1.3. Anything nearer than the plane would be
  // clipped.
  canvas.ShowIn(camera, camera->NearPlane + 1);
  canvas.SetSortingLayer("UI");
  canvas.SetMode(CanvasMode::Camera);
}
