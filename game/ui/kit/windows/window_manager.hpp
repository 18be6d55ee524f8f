// Makes windows from their templates, opens them and keeps them in order.
//
//   auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::ExitToMenuConfirmation);
//   if (co_await question->WaitForResult()) …
#pragma once
#include <bit>

#include "engine/core/event.hpp"
#include "engine/data/value_ops.hpp"
#include "game/ui/kit/windows/window_handler.hpp"
#include "game/ui/kit/windows/window_stack.hpp"

class UiCanvas;

// A window can be opened without including its class. If the class isn't registered, because it isn't written yet, the
// window of the template is created all the same, but the functions return null.
class WindowManager {
 public:
  static WindowStack ActiveWindows;
  static Callback<Ref<WindowBase>(WindowBase& model)> Creator;  // if set, replaces Clone; the model is inactive
  static inline int DefaultSortingOrder = 100, SortingOrderSpacing = 100;

  // Creates an inactive window in the state Pending, to be set up and then opened.
  template <class T> static Task<Ref<T>> CreateWindowAsync(TWindowHandler<T> window) {
    return Typed<T>(CreateAsync(RequestOf(window)));
  }
  // The task ends when the window has begun to open.
  template <class T> static Task<Ref<T>> OpenWindowAsync(TWindowHandler<T> window) {
    return Typed<T>(OpenAsync(RequestOf(window)));
  }
  template <class T> static Task<Ref<T>> OpenOrBringToFrontWindowAsync(TWindowHandler<T> window) {
    return Typed<T>(OpenOrBringToFrontAsync(RequestOf(window)));
  }
  // Keeps the template loaded until the game ends, and returns the template's window.
  template <class T> static Task<Ref<T>> PreloadWindowResourcesAsync(TWindowHandler<T> handler) {
    return Typed<T>(PreloadAsync(RequestOf(handler)));
  }
  // Creates a singleton: until it is destroyed, requests for this path return it. Closing only deactivates it.
  template <class T>
  static Task<Ref<T>> PrewarmSingletonWindowAsync(TWindowHandler<T> window, bool dontDestroyOnLoad = true) {
    return Typed<T>(PrewarmAsync(RequestOf(window), dontDestroyOnLoad));
  }

  // These two functions block until the template is loaded.
  template <class T> static Ref<T> CreateWindow(TWindowHandler<T> window) {
    return Typed<T>(Create(RequestOf(window)));
  }
  template <class T> static Ref<T> OpenWindow(TWindowHandler<T> window) { return Typed<T>(Open(RequestOf(window))); }

  static Ref<WindowBase> FindOpen(const IWindowHandler& handler);  // the lowest open window with this path, or null
  static void HandleBack();                                        // calls Back on the top window unless it just opened
  static void BringToFront(WindowBase& window);
  static void BringToFront(UiCanvas& canvas);
  static void CloseAllWindows();        // windows with a closing animation are still open when it returns
  static void Setup(UiCanvas& canvas);  // draws the canvas just in front of the main camera

 private:
  struct Request {
    IWindowHandler Handler;
    const TypeInfo* Class;
  };
  struct Loaded;

  template <class T> static Request RequestOf(const TWindowHandler<T>& handler) { return {handler, RegisteredType<T>}; }
  template <class T> static Ref<T> Typed(Ref<WindowBase> window) {
    return std::bit_cast<Ref<T>>(ViewedAs(window, RegisteredType<T>));
  }
  template <class T> static Task<Ref<T>> Typed(Task<Ref<WindowBase>> window) { co_return Typed<T>(co_await window); }
  static AnyRef ViewedAs(Ref<WindowBase> window, const TypeInfo* type);

  static Task<Ref<WindowBase>> CreateAsync(Request request);
  static Task<Ref<WindowBase>> MakeAsync(Request request);
  static Task<Ref<WindowBase>> OpenAsync(Request request);
  static Task<Ref<WindowBase>> OpenOrBringToFrontAsync(Request request);
  static Task<Ref<WindowBase>> PreloadAsync(Request request);
  static Task<Ref<WindowBase>> PrewarmAsync(Request request, bool dontDestroyOnLoad);
  static Task<Ref<WindowBase>> MakeSingletonAsync(Request request, bool dontDestroyOnLoad);
  static Ref<WindowBase> Create(const Request& request);
  static Ref<WindowBase> Open(const Request& request);

  static Task<Loaded> LoadWindowAsync(Request request);
  static WindowBase& InstantiateWindow(Loaded loaded, const IWindowHandler& handler);
  static void Join(WindowBase& window);
  static void Leave(WindowBase& window);
};
