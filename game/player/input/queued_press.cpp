#include "game/player/input/queued_press.hpp"

void QueuedPress::Wait(Task<bool> turn, Callback<void()> start) {
  if (!IsWaiting) Run(std::move(turn), std::move(start)).Detach();
}

Task<> QueuedPress::Run(Task<bool> turn, Callback<void()> start) {
  bool hasCome = false;
  {
    IsWaiting = true;
    Finally over{[&] { IsWaiting = false; }};  // before the start, which may queue the next press
    hasCome = co_await turn;
  }
  if (hasCome) start();
}
