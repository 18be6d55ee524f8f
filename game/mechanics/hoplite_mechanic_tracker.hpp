// The tracker of powers of armour, shields and sets: all assets of one kind share it.
#pragma once
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"

//   void UM_Nettle::Initialize(SceneObject& owner) { HopliteMechanicTracker::Acquire<Thorns>(owner, this); }
//   void UM_Nettle::Dispose(SceneObject& owner) { HopliteMechanicTracker::Release<Thorns>(owner); }
class HopliteMechanicTracker : public MechanicTracker {
 public:
  template <class T> static void Acquire(SceneObject& owner, Ptr<UniqueMechanic> mechanic) {
    const auto hero = owner.Find<::Player>();
    if (!hero) return;
    const Ref<T> running = FindRunning<T>(owner);
    HopliteMechanicTracker& tracker = running ? *running : owner.Add<T>();
    if (tracker.Join(std::move(mechanic), *hero)) Guarded(&tracker, [&] { tracker.Begin(); });
  }
  template <class T> static void Release(SceneObject& owner) {
    if (const Ref<T> running = FindRunning<T>(owner)) running->Leave();
  }

 protected:
  virtual void Begin() = 0;  // for the first user
};

template <class M> class HopliteMechanicTrackerOf : public HopliteMechanicTracker {
 public:
  M& Data() const { return static_cast<M&>(Mechanic()); }
};
