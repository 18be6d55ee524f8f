// What the rooms of a dungeon remember while a stage is played. A room is unloaded behind the hero and loaded again
// when he comes back, so its pieces can't hold that themselves. None of it is saved.
//
//   PerRunStore<std::set<Guid>> firedPlates;  // a static variable
//   if (!firedPlates->insert(guid).second) return;
//
// Nobody has to empty it: it is empty when it is first used in another run. So what the first rooms of a stage put in
// while they are set up, before the run has started, is kept.
#pragma once
#include <memory>

struct StagePlan;

// Distinguishes the runs of a stage by their plan, since each run has a plan of its own.
class RunMark {
 public:
  bool IsAnother();  // true for the first call in each run

 private:
  std::weak_ptr<const StagePlan> _plan;
  int _launch = 0;  // of the game, which tests start many times
};

// The value is replaced in the next run: data to which a piece of a room keeps a reference belongs in a
// std::shared_ptr.
template <class T> class PerRunStore {
 public:
  T& operator*() {
    if (_run.IsAnother()) _value = T();
    return _value;
  }
  T* operator->() { return &**this; }

 private:
  RunMark _run;
  T _value{};
};
