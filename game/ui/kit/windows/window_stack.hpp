// The open windows, the lowest first.
#pragma once
#include <vector>

#include "engine/core/event.hpp"

class WindowBase;

class WindowStack {
 public:
  Event<WindowBase&> Added, Removed;
  Event<const WindowStack&> Changed;  // raised after Added and after Removed

  // This is the live list, not a copy. A loop over it breaks if its body opens or closes a window.
  const std::vector<Ref<WindowBase>>& Windows() const { return _windows; }
  Ref<WindowBase> Topmost() const { return _windows.empty() ? nullptr : _windows.back(); }
  bool Any() const { return !_windows.empty(); }
  bool IsEmpty() const { return _windows.empty(); }

 private:
  friend class WindowManager;
  void Add(WindowBase& window);
  // Returns false if the window isn't in the stack; then neither Removed nor Changed is raised.
  bool Remove(WindowBase& window);
  std::vector<Ref<WindowBase>> _windows;
};
