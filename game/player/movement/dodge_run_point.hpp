// The moment of a dodge from which an action that was pressed meanwhile may start.
#pragma once
#include <optional>

#include "engine/core/completion_source.hpp"

class DodgeRunPoint : public Entity {
 public:
  using Entity::Entity;

  bool IsPending() const { return _pending.has_value(); }
  void Begin(Task<bool> runPoint);                   // one that is still pending gives false
  std::optional<Task<bool>> TryGetRunPoint() const;  // none while no dodge is under way

 private:
  Task<> Follow(Task<bool> runPoint, CompletionSource<bool> source);
  std::optional<CompletionSource<bool>> _pending;
};
