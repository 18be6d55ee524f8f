// Holds back one press of an action that can't start yet.
#pragma once
#include "engine/core/event.hpp"

// A part of whoever is pressed: `QueuedPress _queued{this};`
class QueuedPress : public Entity {
 public:
  using Entity::Entity;

  bool IsWaiting = false;

  // Calls `start` if the turn gives true. A press that comes while another waits is dropped.
  void Wait(Task<bool> turn, Callback<void()> start);

 private:
  Task<> Run(Task<bool> turn, Callback<void()> start);
};
