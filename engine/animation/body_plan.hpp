// What a body has besides the bones that BodyRig knows by their names. A figure writes it for itself.
#pragma once
#include <vector>

#include "engine/core/name.hpp"
#include "engine/scene/component.hpp"

class Transform;

class BodyPlan : public Component {
 public:
  struct Leg {
    int First = 0;  // of the bones; knee and foot follow
    int Group = 0;  // 0 or 1: the two step in turn
    void Describe(Fields& f);
  };
  struct Chain {
    Name Id;
    int First = 0, Links = 0;  // the tip follows the last link
    void Describe(Fields& f);
  };
  std::vector<Ref<Transform>> Bones;  // all of them
  std::vector<Leg> Legs;
  std::vector<Chain> Chains;

  void Describe(Fields& f) override;
};
