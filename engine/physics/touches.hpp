// Which colliders touch each other, and the callbacks when that begins, goes on and ends.
#pragma once
#include <vector>

#include "engine/core/reused_memory.hpp"
#include "engine/physics/contacts.hpp"

struct ColliderInWorld;

class Touches {
 public:
  // These note a touch that was found in this step. Their order doesn't matter.
  void NoteTrigger(ColliderInWorld& a, ColliderInWorld& b) { Note(a, b).IsReal = true; }
  // `isReal` is false if the two are only near each other. `normal` leads from b to a, `velocity` is that of b relative
  // to a.
  void NoteContact(ColliderInWorld& a, ColliderInWorld& b, bool isReal, Vec3 point, Vec3 normal, Vec3 velocity);

  // Compares with the step before. Tell() of the result runs the callbacks, which must wait until the step is over.
  struct News;
  News Compare();
  void Forget() {
    _before.clear();
    _found.clear();
  }

 private:
  struct Touch {
    uint64_t NumberOfA, NumberOfB;  // the lower one first
    Ref<Collider> A, B;
    bool IsContact = false, IsReal = false;
    Vec3 Point, Normal, Velocity;

    auto Key() const { return std::tuple(NumberOfA, NumberOfB, IsContact); }
    bool IsThere() const;  // whether neither collider has left the world since
    bool Rests() const;
  };
  Touch& Note(ColliderInWorld& a, ColliderInWorld& b);
  static void Tell(const Touch& touch, Hook trigger, Hook collision);
  static bool IsHeard(const Touch& touch, Hook trigger, Hook collision);
  std::vector<Touch> _before, _now, _found;  // _before and _now are sorted
};

struct Touches::News {
  std::vector<Touch, ReusedAllocator<Touch>> Began, WentOn, Ended;
  void Tell() const;
};
