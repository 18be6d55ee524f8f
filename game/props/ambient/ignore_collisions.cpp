// Lets two sets of colliders pass through each other.
#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"

class IgnoreCollisions : public Component {
 public:
  // Pairs each collider of one list with each of the other, so lists of 2 and 3 give 6 pairs.
  // Empty references are skipped, and pairs within one list aren't touched.
  void OnEnabled() override {
    for (const auto one : _colliders)
      for (const auto other : _otherColliders)
        if (one && other) Physics::IgnorePair(*one, *other);
  }

  void Describe(Fields& f) override {
    f("colliders", _colliders);
    f("otherColliders", _otherColliders);
  }

 private:
  std::vector<Ref<Collider>> _colliders, _otherColliders;
};
REGISTER_TYPE(IgnoreCollisions);
