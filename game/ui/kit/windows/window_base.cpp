/*
 * Moves a window through its states and raises two events on entering each state except Pending:
 * first a prefire event, then the public one. Opening and closing take two Enter calls each.
 * InternalOpen and InternalClose make both at once, while an override may wait between the halves.
 * WindowManager listens to PreOpening and PreClosed, so the stack of active windows is already up
 * to date when handlers of Opening and Closed run.
 */
#include "game/ui/kit/windows/window_base.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/windows/back_step.hpp"

REGISTER_TYPE(WindowBase);

void WindowBase::Describe(Fields& f) {
  f("canvas", _canvas, Fill::Self);
  f("closeButton", _closeButton);
  f("focus", Focus);
  f("autoOpenOnStart", AutoOpenOnStart);
  f("closeBehaviour", CloseBehaviour);
}

void WindowBase::OnCreated() {
  if (!_canvas) _canvas = Find<UiCanvas>();
  _canvasScaler = Find<UiScaler>();
  // CallOnOpening takes an empty _sortingOrder as the sign that an override skipped this function.
  _sortingOrder.emplace(Object());
  if (_closeButton) _closeButton->Clicked.Add(this, &WindowBase::Close);
}

void WindowBase::OnFirstFrame() {
  if (AutoOpenOnStart) InternalOpen();
}

void WindowBase::OnDestroyed() {
  constexpr bool guarded = true;
  // The three checks follow on from each other, so a window destroyed while Opening still passes
  // through Opened, Closing and Closed, and WindowManager takes it off the stack. After a normal
  // close with Destroy the state is Closed, and nothing is raised twice.
  if (_state == WindowState::Opening) Enter(WindowState::Opened, guarded);
  if (_state == WindowState::Opened) Enter(WindowState::Closing, guarded);
  if (_state == WindowState::Closing) Enter(WindowState::Closed, guarded);
  _sortingOrder.reset();
}

void WindowBase::Back() {
  if (_interactionsBlocker.IsActive()) return;
  const auto steps = FindAllBelow<IBackStep>();
  // The search ends at the first step that returns true, so one press undoes one step at most.
  if (std::ranges::none_of(steps, [](auto step) { return step->StepBack(); })) InternalBack();
}

void WindowBase::InternalOpen() {
  if (_state != WindowState::Pending) return;
  Object().SetActive(true);
  CallOnOpening();
  CallOnOpened();
}

void WindowBase::InternalClose() {
  if (_state != WindowState::Opened) return;
  CallOnClosing();
  CallOnClosed();
}

void WindowBase::InternalBack() {
  BackButtonValidationArgs args;
  BackButtonValidation.Raise(args);
  if (!args.Handled) InternalClose();
}

void WindowBase::CallOnOpening() {
  if (!_sortingOrder) throw std::logic_error("the window's OnCreated doesn't call that of its base class");
  _openedAt = Time::Now(Clock::Unscaled);
  Enter(WindowState::Opening);
}

void WindowBase::CallOnOpened() {
  // During a wait between the halves, OnDestroyed may have taken the window to Closed. This check
  // keeps a late call from reviving it.
  if (_state == WindowState::Opening) Enter(WindowState::Opened);
}

void WindowBase::CallOnClosing() { Enter(WindowState::Closing); }

void WindowBase::CallOnClosed() {
  if (_state != WindowState::Closing) return;
  Enter(WindowState::Closed);
  if (CloseBehaviour == CloseBehaviors::Destroy) {
    Object().Destroy();
    return;
  }
  if (CloseBehaviour == CloseBehaviors::Deactivate) Object().SetActive(false);
  // Set directly, since Pending has no event. InternalOpen accepts the window again from here on.
  _state = WindowState::Pending;
}

void WindowBase::Enter(WindowState state, bool guarded) {
  auto raise = [&](const Event<WindowBase&>& prefire, const Event<WindowBase&>& event) {
    for (auto* each : {&prefire, &event}) {
      if (guarded)
        each->RaiseGuarded(*this);
      else
        each->Raise(*this);
    }
  };
  switch (_state = state) {
    case WindowState::Opening: raise(_eventsPrefire.PreOpening, Opening); return;
    case WindowState::Opened: raise(_eventsPrefire.PreOpened, Opened); return;
    case WindowState::Closing: raise(_eventsPrefire.PreClosing, Closing); return;
    case WindowState::Closed: raise(_eventsPrefire.PreClosed, Closed); return;
    case WindowState::Pending: return;
  }
}

Task<> WindowBase::WaitForClosed() {
  // A window that was deactivated on closing is Pending, not Closed, so a wait that begins then
  // lasts until its next closing.
  if (!Alive() || _state == WindowState::Closed) co_return;
  const CompletionSource<> closed(this);
  const Subscription listening = Closed.Subscribe(this, [closed](WindowBase&) { closed.TrySet(); });
  co_await closed.Task();
}

UiImage& WindowBase::RaycastBlocker() {
  if (_raycastBlocker) return *_raycastBlocker;
  SceneObject& object = Object().InScene()->Create<UiRect>("RaycastBlocker", &Tf());
  object.Add<UiLayoutElement>().SetIgnored(true);
  UiImage& image = object.Add<UiImage>();
  image.SetEnabled(false);
  image.SetTint(Color::Clear);
  image.Area().Fill();
  _raycastBlocker = &image;
  return image;
}

void WindowBase::BlockPointers(bool block) {
  // Unblocking a window that was never blocked mustn't create the image just to disable it.
  if (Alive() && (block || _raycastBlocker)) RaycastBlocker().SetEnabled(block);
}
