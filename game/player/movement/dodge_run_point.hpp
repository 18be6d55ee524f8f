// The moment in a dodge from which a skill that the player has pressed during the dodge may start.
#pragma once
#include <optional>

#include "engine/core/completion_source.hpp"

class DodgeRunPoint : public Entity {
 public:
  using Entity::Entity;

  bool IsPending() const { return _pending.has_value(); }
  void Begin(Task<bool> runPoint);                   // an earlier run point that is still pending ends with false
  std::optional<Task<bool>> TryGetRunPoint() const;  // nullopt unless one is pending

 private:
  Task<> Follow(Task<bool> runPoint, CompletionSource<bool> source);
  std::optional<CompletionSource<bool>> _pending;
};
