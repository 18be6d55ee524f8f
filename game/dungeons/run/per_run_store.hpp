// What the rooms of a dungeon remember while a stage is played. A room is unloaded behind the hero and loaded again when
// he comes back, so its pieces can't hold that themselves. None of it is saved.
//
//   PerRunStore<std::set<Guid>> firedPlates;  // a static variable
//   if (!firedPlates->insert(guid).second) return;
#pragma once
#include <utility>

#include "engine/core/event.hpp"

class PerRunStores {
 public:
  // For whoever leads the run: before the first room of a stage is set up, and when the run has ended. The start of the
  // run is too late, since the first rooms have filled their stores by then.
  static void EmptyAll();
  static inline Event<> Emptied;

 protected:
  PerRunStores() : _next(std::exchange(_first, this)) {}
  ~PerRunStores() = default;

 private:
  virtual void Empty() = 0;

  static inline constinit PerRunStores* _first = nullptr;
  PerRunStores* const _next;  // stores live as long as the program
};

// What a room's piece goes on using after the run's end belongs into a std::shared_ptr.
template <class T> class PerRunStore final : PerRunStores {
 public:
  T& operator*() { return _value; }
  T* operator->() { return &_value; }

 private:
  void Empty() override { _value = T(); }
  T _value{};
};
