// The base of all windows, with their five states and the events between them.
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

// This component belongs on the root object of the window, which also has the canvas. Overrides of OnCreated,
// OnFirstFrame, OnDestroyed and Describe must call the function of the base class.
class WindowBase : public Component {
 public:
  enum class WindowState { Pending, Opening, Opened, Closing, Closed };
  enum class CloseBehaviors {
    Destroy,     // destroys the window, which stays Closed
    Deactivate,  // deactivates the window, which is Pending again
    None,        // leaves the window active; it is Pending again
  };
  struct BackButtonValidationArgs {
    bool Handled = false;  // set it to keep the window open
  };

  // If a handler throws, the window stays in the state that it has just entered. A window that is destroyed while open
  // still raises the remaining events.
  Event<WindowBase&> Opening, Opened, Closing, Closed;
  Event<BackButtonValidationArgs&> BackButtonValidation;

  bool AutoOpenOnStart = true;
  CloseBehaviors CloseBehaviour = CloseBehaviors::Destroy;
  Ref<SceneObject> Focus;  // the control with which the focus begins, later the last one that had it; null: the first

  WindowState State() const { return _state; }
  double OpenedAt() const { return _openedAt; }  // in seconds of the unscaled clock
  bool IsClosingOrClosed() const { return _state == WindowState::Closing || _state == WindowState::Closed; }
  const std::optional<IWindowHandler>& Handler() const { return _handler; }  // nullopt unless made by WindowManager

  void Open() { InternalOpen(); }    // does nothing unless the window is Pending
  void Close() { InternalClose(); }  // does nothing unless the window is Opened
  void Back();                       // closes the window unless it is blocked, or an IBackStep or a handler handles it

  Task<> WaitForClosed();
  // `window.WhenClosed(this, [this](Window_Book& book) { … })`. Returns the window.
  template <class W, class O, class F> W& WhenClosed(this W& self, O* owner, F closed) {
    self.Closed.Add(owner, [closed](WindowBase& window) { closed(static_cast<W&>(window)); });
    return self;
  }

  ActivationStack& InteractionsBlocker() { return _interactionsBlocker; }  // blocks pointers, keys and Back
  UiImage& RaycastBlocker();

  UiCanvas& Canvas() const { return *_canvas; }  // SetCatchesHits(false) lets pointers through
  Ref<UiScaler> CanvasScaler() const { return _canvasScaler; }
  Ref<UiButton> CloseButton() const { return _closeButton; }
  ::SortingOrder& SortingOrder() { return _sortingOrder.value(); }  // valid from OnCreated to OnDestroyed

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 protected:
  virtual void InternalOpen();
  virtual void InternalClose();
  virtual void InternalBack();

  // Opening and closing in two halves, for windows that wait in between. A second half does nothing without its first.
  void CallOnOpening();
  void CallOnOpened();
  void CallOnClosing();
  void CallOnClosed();

 private:
  friend class WindowManager;
  struct EventsPrefire {  // each is raised just before the public event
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
