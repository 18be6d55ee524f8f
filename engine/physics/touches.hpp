// Which colliders touch each other, and who is told when that begins, goes on and ends.
#pragma once
#include <vector>

#include "engine/core/reused_memory.hpp"
#include "engine/physics/contacts.hpp"

struct ColliderInWorld;

class Touches {
 public:
  // Found in this step, in any order.
  void NoteTrigger(ColliderInWorld& a, ColliderInWorld& b) { Note(a, b).IsReal = true; }
  // `isReal`: they don't only come near. `normal` leads from b to a, `velocity` is that of b seen from a.
  void NoteContact(ColliderInWorld& a, ColliderInWorld& b, bool isReal, Vec3 point, Vec3 normal, Vec3 velocity);

  // Compares with the step before. What it returns can be told when the step is over.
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
    bool IsThere() const;  // neither of them has left the world since
    bool Rests() const;
  };
  Touch& Note(ColliderInWorld& a, ColliderInWorld& b);
  static void Tell(const Touch& touch, Hook trigger, Hook collision);
  static bool IsHeard(const Touch& touch, Hook trigger, Hook collision);
  std::vector<Touch> _before, _now, _found;  // the first two are sorted
};

struct Touches::News {
  std::vector<Touch, ReusedAllocator<Touch>> Began, WentOn, Ended;
  void Tell() const;
};
