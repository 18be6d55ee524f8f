#include "game/ui/kit/windows/window_focus.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/strict.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

using WindowFocus::CanHaveFocus;

namespace {
struct Before {  // the state before the first window opened
  Ref<UiEvents> Events;
  bool Navigated;
  Ref<SceneObject> Selected;
};
std::optional<Before> before;
struct Place {  // where a window's focus was on the screen when the window last had it
  Ref<WindowBase> Window;
  Rect OnScreen;
};
std::vector<Place> places;
Ref<WindowBase> led;       // the topmost window when Lead last ran
Ref<SceneObject> given;    // the last control outside windows that was passed to Give
Ref<SceneObject> awaited;  // a control that was offered the focus, but is still fading in
double awaitedSince = 0;
bool wasUnfocused = false;  // whether nothing had the focus before the keys of this frame
double focusHadPlaceAt = 0;

using Device = InputDeviceChangeHandler::DebugInputType;
bool Uses(Device device) { return InputDeviceChangeHandler::CurrentInputType() == device; }

bool IsClosedTab(const SceneObject& control) {
  const auto tab = control.Find<UiToggle>();
  return tab && tab->Group() && !tab->IsOn();
}

Rect PlaceOf(const SceneObject& control) {
  const UiCanvas* canvas = UiCanvas::DrawnOn(control.Tf());
  return static_cast<UiRect&>(control.Tf()).ScreenRect(canvas ? canvas->ViewCamera() : nullptr);
}

void NotePlace(WindowBase& window, const SceneObject& control) {
  auto place = std::ranges::find(places, Ref<WindowBase>(&window), &Place::Window);
  if (place == places.end()) {
    std::erase_if(places, [](const Place& one) { return !one.Window; });
    place = places.insert(places.end(), {&window, {}});
  }
  place->OnScreen = PlaceOf(control);
}

// Returns whether a UiGroup above the control switches it off, as when a panel covers the page that it is on.
bool IsCovered(const SceneObject& control) {
  const Transform* around = control.Tf().Parent();
  return around && !UiGroup::InteractableAt(*around);
}

bool IsShown(const SceneObject& control) { return IsSeen(control.Tf()) && !IsCovered(control); }

// Returns window.Focus, even if it has been disabled while it had the focus, since the next button would do something
// else. If it isn't shown any more, returns the nearest control, or the first if the window never had the focus.
SceneObject* FocusOf(const WindowBase& window) {
  if (CanHaveFocus(window.Focus)) return window.Focus.Get();
  const auto last = std::ranges::find_if(places, [&](const Place& one) { return one.Window.Get() == &window; });
  if (last != places.end() && window.Focus && window.Focus->ActiveInTree() && IsShown(*window.Focus))
    return window.Focus.Get();
  SceneObject* closeButton = window.CloseButton() ? &window.CloseButton()->Object() : nullptr;
  SceneObject* best = nullptr;
  float least = std::numeric_limits<float>::max();
  window.Object().Walk([&](SceneObject& object) {
    if (&object == closeButton || !CanHaveFocus(&object) || IsClosedTab(object)) return;
    const float distance = last == places.end() ? 0 : Distance(PlaceOf(object).Center(), last->OnScreen.Center());
    if (distance >= least) return;
    best = &object;
    least = distance;
  });
  return best ? best : CanHaveFocus(closeButton) ? closeButton : nullptr;
}

bool LiesAbove(const SceneObject& control, WindowBase& window) {
  auto& shown = UiCanvas::Shown();
  const auto own = std::ranges::find(shown, UiCanvas::DrawnOn(control.Tf()));  // end() if the window hides it
  return own != shown.end() && own > std::ranges::find(shown, &window.Canvas());
}

// Keeps the focus inside the window, or on a control above all windows, such as the console's input line.
void KeepInside(WindowBase& window, UiEvents& events) {
  SceneObject* selected = events.Selected();
  if (selected && selected->Tf().IsUnder(window.Tf()) && (IsShown(*selected) || !events.Navigates)) {
    window.Focus = selected;
    NotePlace(window, *selected);
    return;
  }
  if (selected && !selected->FindAbove<WindowBase>() && LiesAbove(*selected, window)) return;
  const bool isWanted = events.Navigates && events.ShowsFocus() && !Uses(Device::Touch);
  events.Select(isWanted ? FocusOf(window) : nullptr);
}

// Reports a window without any control that can have the focus. With a mouse nobody would notice that.
void CheckThatFocusHasAPlace(const WindowBase& window, const UiEvents& events) {
  constexpr double Patience = 8;  // in seconds, since some windows show their controls little by little
  const double now = Time::Now(Clock::Unscaled);
  if (!events.Navigates || events.Selected() || FocusOf(window)) focusHadPlaceAt = now;
  if (now - focusHadPlaceAt < Patience) return;
  Strict::ReportMissing(&window, "nothing in it takes the focus of a gamepad");
  focusHadPlaceAt = std::numeric_limits<double>::max();  // doesn't report it again in every frame
}

void JoinAwaited(const UiEvents& events) {
  constexpr double LongestFade = 1;  // in seconds; a control that takes longer to become usable isn't just fading in
  if (Time::Now(Clock::Unscaled) - awaitedSince > LongestFade) awaited = nullptr;
  if (events.Navigates && CanHaveFocus(awaited)) WindowFocus::Offer(awaited.Get());
}

void Lead() {
  const Ref<WindowBase> topmost = WindowManager::ActiveWindows.Topmost();
  UiEvents* events = UiEvents::Current();
  const bool isNew = std::exchange(led, topmost) != topmost;  // the key that opened it mustn't press its first button
  wasUnfocused = !topmost && events && !events->Selected();
  if (!topmost || !events || !before) return;
  // An earlier touch or click has hidden the focus, but the gamepad's first press must find it.
  if (isNew && Uses(Device::Gamepad)) events->ShowFocus(true);
  events->Navigates = !isNew && !topmost->InteractionsBlocker().IsActive();
  JoinAwaited(*events);
  KeepInside(*topmost, *events);
  wasUnfocused = !events->Selected();
  if (Strict::IsOn) CheckThatFocusHasAPlace(*topmost, *events);
}

// If nothing has the focus, as after a click beside all controls, the next direction key gives it to the topmost
// control. This moves it on to the control that the window or menu prefers.
void CorrectBeginning() {
  UiEvents* events = UiEvents::Current();
  if (!wasUnfocused || !events || !events->ShowsFocus() || !events->Selected()) return;
  if (!led && CanHaveFocus(given)) events->Select(given.Get());
  if (led && events->Selected()->Tf().IsUnder(led->Tf())) events->Select(FocusOf(*led));
}

const FrameSystem lead{Phase::Input, 9, &Lead};  // just before keys reach the focus
const FrameSystem correctBeginning{Phase::Input, 11, &CorrectBeginning};
}  // namespace

START_UP(ResetStatics, [] {
  before.reset();
  places.clear();
  awaited = nullptr;
  focusHadPlaceAt = 0;
});

bool WindowFocus::CanHaveFocus(const Ref<SceneObject>& object) {
  const auto control = object ? object->Find<UiSelectable>() : nullptr;
  return control && control->Running() && control->Interactable() && IsSeen(control->Tf());
}

void WindowFocus::Take() {
  if (before) return;
  UiEvents* events = UiEvents::Current();
  before = Before{events, events && events->Navigates, events ? events->Selected() : nullptr};
}

void WindowFocus::GiveBack() {
  const auto was = std::exchange(before, std::nullopt);
  UiEvents* events = UiEvents::Current();
  if (!was || !events) return;
  events->Navigates = was->Navigated;
  // If the HUD isn't operated by keys, nothing is selected: a clicked button would keep a ring that no key can move.
  events->Select(was->Navigated && CanHaveFocus(was->Selected) ? was->Selected.Get() : nullptr);
}

void WindowFocus::Give(SceneObject* control) {
  const bool isBelowWindows = control && !control->FindAbove<WindowBase>();
  if (isBelowWindows) given = control;
  if (isBelowWindows && before)
    before->Selected = control;
  else if (auto* events = Uses(Device::Touch) ? nullptr : UiEvents::Current())
    events->Select(control);
}

void WindowFocus::Renew(const Ref<SceneObject>& control) {
  UiEvents* events = UiEvents::Current();
  if (const auto selectable = events && control ? control->Find<UiSelectable>() : nullptr) events->Renew(*selectable);
}

// Returns the open window that contains the control: the outer one if a page is a window inside another window.
static Ref<WindowBase> WindowAround(const SceneObject& control) {
  for (auto window : WindowManager::ActiveWindows.Windows())
    if (window && control.Tf().IsUnder(window->Tf())) return window;
  return control.FindAbove<WindowBase>(true);  // a window that is about to open
}

void WindowFocus::Offer(SceneObject* control) {
  const Ref<WindowBase> window = control ? WindowAround(*control) : nullptr;
  if (!window) return;
  window->Focus = control;
  awaited = CanHaveFocus(control) ? nullptr : control;
  awaitedSince = Time::Now(Clock::Unscaled);
  if (WindowManager::ActiveWindows.Topmost() == window) Give(control);
}
