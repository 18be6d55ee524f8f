// A lock: what keeps gates, a chest or a fountain from being used until something is done.
#pragma once
#include <vector>

#include "engine/core/core.hpp"

class PlayerInteractor;

enum class GatesValidationState : uint8_t { Locking, Unlocked };

class IGatesInteractionValidator {
 public:
  virtual ~IGatesInteractionValidator() = default;

  Event<> Updated;  // whenever State may have changed
  virtual GatesValidationState State() const = 0;
  // The hero tries it. A lock that refuses tells him why before it answers.
  virtual Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) = 0;
};

// The locks of one thing, in the order in which they came. A lock that is gone holds nothing.
class Locks : public Entity {
 public:
  using Entity::Entity;

  Event<> Changed;  // one came, went or was updated
  void Add(Ref<IGatesInteractionValidator> lock);
  void Remove(Ref<IGatesInteractionValidator> lock);

  int Count() const { return int(_all.size()); }
  int CountOpen() const;
  bool AnyLocking() const { return CountOpen() < Count(); }
  Task<bool> Pass(Ref<PlayerInteractor> interactor);  // asks one after the other, up to the first that refuses

 private:
  void OnUpdated() { Changed.Raise(); }
  std::vector<Ref<IGatesInteractionValidator>> _all;
};

// Whatever can have locks.
class ILockable {
 public:
  virtual ~ILockable() = default;
  virtual Locks& InteractionValidators() = 0;
};
