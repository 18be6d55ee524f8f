// The life of a window: five states, and the events between them.
#pragma once
#include <optional>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/ui/kit/windows/sorting_order.hpp"
#include "game/ui/kit/windows/window_handler.hpp"

class UiButton;
class UiCanvas;
class UiImage;
class UiScaler;

// Stands on the root of the window's tree, beside its canvas. Whoever overrides OnCreated, OnFirstFrame, OnDestroyed or
// Describe calls the base's.
class WindowBase : public Component {
 public:
  enum class WindowState { Pending, Opening, Opened, Closing, Closed };
  enum class CloseBehaviors {
    Destroy,     // and it stays Closed
    Deactivate,  // and it is Pending again
    None,        // the same, but it stays visible
  };
  struct BackButtonValidationArgs {
    bool Handled = false;  // set it to keep the window open
  };

  // What a handler throws ends the step. A window that is destroyed on its way still raises all that is left.
  Event<WindowBase&> Opening, Opened, Closing, Closed;
  Event<BackButtonValidationArgs&> BackButtonValidation;

  bool AutoOpenOnStart = true;
  CloseBehaviors CloseBehaviour = CloseBehaviors::Destroy;
  Ref<SceneObject> Focus;  // where keys and gamepads begin, and later where they last were; none: the first control

  WindowState State() const { return _state; }
  double OpenedAt() const { return _openedAt; }  // on the unscaled clock
  bool IsClosingOrClosed() const { return _state == WindowState::Closing || _state == WindowState::Closed; }
  const std::optional<IWindowHandler>& Handler() const { return _handler; }  // none unless the manager made it

  void Open() { InternalOpen(); }    // of a Pending window
  void Close() { InternalClose(); }  // of an Opened one
  void Back();                       // closes it, unless it is blocked or a handler objects

  Task<> WaitForClosed();
  // `window.WhenClosed(this, [this](Window_Book& book) { … })`. Gives the window back.
  template <class W, class O, class F> W& WhenClosed(this W& self, O* owner, F closed) {
    self.Closed.Add(owner, [closed](WindowBase& window) { closed(static_cast<W&>(window)); });
    return self;
  }

  ActivationStack& InteractionsBlocker() { return _interactionsBlocker; }  // swallows pointers, keys and Back
  UiImage& RaycastBlocker();

  UiCanvas& Canvas() const { return *_canvas; }  // SetCatchesHits lets pointers through
  Ref<UiScaler> CanvasScaler() const { return _canvasScaler; }
  Ref<UiButton> CloseButton() const { return _closeButton; }
  ::SortingOrder& SortingOrder() { return _sortingOrder.value(); }  // from its waking to its end

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 protected:
  virtual void InternalOpen();
  virtual void InternalClose();
  virtual void InternalBack();

  // The halves of the two steps, for windows that wait between them. A second half does nothing without its first.
  void CallOnOpening();
  void CallOnOpened();
  void CallOnClosing();
  void CallOnClosed();

 private:
  friend class WindowManager;
  struct EventsPrefire {  // each just before the public one
    Event<WindowBase&> PreOpening, PreOpened, PreClosing, PreClosed;
  };
  void Enter(WindowState state, bool guarded = false);
  void BlockPointers(bool block);

  Ref<UiCanvas> _canvas;
  Ref<UiScaler> _canvasScaler;
  Ref<UiButton> _closeButton;

  WindowState _state = WindowState::Pending;
  double _openedAt = 0;
  std::optional<::SortingOrder> _sortingOrder;
  std::optional<IWindowHandler> _handler;
  Ref<UiImage> _raycastBlocker;
  ActivationStack _interactionsBlocker{this, &WindowBase::BlockPointers};
  EventsPrefire _eventsPrefire;
};
