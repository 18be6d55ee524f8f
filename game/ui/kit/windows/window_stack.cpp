/*
 * Adds windows to the stack and removes them; a call that changes nothing raises no event, and
 * listeners already see the updated list.
 */
#include "game/ui/kit/windows/window_stack.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/ui/kit/windows/window_base.hpp"

void WindowStack::Add(WindowBase& window) {
  if (!AddUnique(_windows, Ref<WindowBase>(&window))) return;
  Added.Raise(window);
  Changed.Raise(*this);
}

bool WindowStack::Remove(WindowBase& window) {
  if (std::erase(_windows, Ref<WindowBase>(&window)) == 0) return false;
  Removed.Raise(window);
  Changed.Raise(*this);
  return true;
}
