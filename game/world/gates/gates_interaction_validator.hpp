// A lock: what keeps gates, a chest or a fountain from being used until something is done.
#pragma once
#include <vector>

#include "engine/core/core.hpp"

class PlayerInteractor;

enum class GatesValidationState : uint8_t { Locking, Unlocked };

class IGatesInteractionValidator {
 public:
  virtual ~IGatesInteractionValidator() = default;

  Event<> Updated;  // State may have changed; some locks never raise it
  virtual GatesValidationState State() const = 0;
  // Called when the hero tries to use what is locked. A lock that refuses must itself let the player know what to do:
  // its callers show nothing.
  virtual Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) = 0;
};

// The locks of one thing, in the order in which they were added. A destroyed lock counts as open.
class Locks : public Entity {
 public:
  using Entity::Entity;

  Event<> Changed;  // a lock was added, removed or updated
  void Add(Ref<IGatesInteractionValidator> lock);
  void Remove(Ref<IGatesInteractionValidator> lock);

  int Count() const { return int(_all.size()); }
  int CountOpen() const;
  bool AnyLocking() const { return CountOpen() < Count(); }
  Task<bool> Pass(Ref<PlayerInteractor> interactor);  // validates one after the other; false if one refuses

 private:
  void OnUpdated() { Changed.Raise(); }
  std::vector<Ref<IGatesInteractionValidator>> _all;
};

// A thing that can have locks.
class ILockable {
 public:
  virtual ~ILockable() = default;
  virtual Locks& InteractionValidators() = 0;
};
