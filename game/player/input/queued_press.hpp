// Holds back one press of an action that can't start yet.
#pragma once
#include "engine/core/event.hpp"

// A member of the component that takes the press: `QueuedPress _queued{this};`
class QueuedPress : public Entity {
 public:
  using Entity::Entity;

  bool IsWaiting = false;

  // Calls `start` if `turn` returns true. A press that comes while another waits is dropped.
  void Wait(Task<bool> turn, Callback<void()> start);

 private:
  Task<> Run(Task<bool> turn, Callback<void()> start);
};
