#include "game/ui/kit/windows/window_focus.hpp"

#include "engine/core/start_up.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

using WindowFocus::CanHaveFocus;

namespace {
struct Before {  // the first window
  Ref<UiEvents> Events;
  bool Navigated;
  Ref<SceneObject> Selected;
};
std::optional<Before> before;
Ref<WindowBase> led;        // the topmost of the last frame
bool wasUnfocused = false;  // before this frame's keys

bool UsesFingers() {
  return InputDeviceChangeHandler::CurrentInputType() == InputDeviceChangeHandler::DebugInputType::Touch;
}

bool IsClosedTab(const SceneObject& control) {
  const auto tab = control.Find<UiToggle>();
  return tab && tab->Group() && !tab->IsOn();
}

SceneObject* FirstFocusOf(const WindowBase& window) {
  if (CanHaveFocus(window.Focus)) return window.Focus.Get();
  SceneObject* closeButton = window.CloseButton() ? &window.CloseButton()->Object() : nullptr;
  SceneObject* first = nullptr;
  window.Object().Walk([&](SceneObject& object) {
    if (!first && &object != closeButton && CanHaveFocus(&object) && !IsClosedTab(object)) first = &object;
  });
  return first ? first : CanHaveFocus(closeButton) ? closeButton : nullptr;
}

// What has the focus and belongs to no window, as the console's line does, is left alone.
void KeepInside(WindowBase& window, UiEvents& events) {
  SceneObject* selected = events.Selected();
  if (selected && selected->Tf().IsUnder(window.Tf())) {
    window.Focus = selected;
    return;
  }
  if (selected && selected != before->Selected.Get() && !selected->FindAbove<WindowBase>()) return;
  const bool isWanted = events.Navigates && events.ShowsFocus() && !UsesFingers();
  events.Select(isWanted ? FirstFocusOf(window) : nullptr);
}

void Lead() {
  const Ref<WindowBase> topmost = WindowManager::ActiveWindows.Topmost();
  UiEvents* events = UiEvents::Current();
  const bool isNew = std::exchange(led, topmost) != topmost;  // the key that opened it mustn't press its first button
  wasUnfocused = false;
  if (!topmost || !events || !before) return;
  events->Navigates = !isNew && !topmost->InteractionsBlocker().IsActive();
  KeepInside(*topmost, *events);
  wasUnfocused = !events->Selected();
}

// The first direction after a click wakes the focus at whatever lies topmost; the window knows a better beginning.
void CorrectBeginning() {
  UiEvents* events = UiEvents::Current();
  if (!wasUnfocused || !led || !events || !events->ShowsFocus() || !events->Selected()) return;
  if (events->Selected()->Tf().IsUnder(led->Tf())) events->Select(FirstFocusOf(*led));
}

const FrameSystem lead{Phase::Input, 9, &Lead};  // just before keys reach the focus
const FrameSystem correctBeginning{Phase::Input, 11, &CorrectBeginning};
}  // namespace

START_UP(ResetStatics, [] { before.reset(); });

bool WindowFocus::CanHaveFocus(const Ref<SceneObject>& object) {
  const auto control = object ? object->Find<UiSelectable>() : nullptr;
  return control && control->Running() && control->Interactable();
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
  // A button of the HUD that was clicked would keep a ring which no key can move.
  events->Select(was->Navigated && CanHaveFocus(was->Selected) ? was->Selected.Get() : nullptr);
}

void WindowFocus::Give(SceneObject* control) {
  if (auto* events = UsesFingers() ? nullptr : UiEvents::Current()) events->Select(control);
}

void WindowFocus::Offer(WindowBase& window, SceneObject* control) {
  window.Focus = control;
  if (WindowManager::ActiveWindows.Topmost().Get() == &window) Give(control);
}
