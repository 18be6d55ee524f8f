// All bones of a figure, and its legs and chains besides the limbs that BodyRig finds by name. Every figure has a
// BodyPlan.
#pragma once
#include <vector>

#include "engine/core/name.hpp"
#include "engine/scene/component.hpp"

class Transform;

class BodyPlan : public Component {
 public:
  struct Leg {
    int First = 0;  // index of the upper bone; the lower bone and the foot follow
    int Group = 0;  // 0 or 1: the two groups step in turn
    void Describe(Fields& f);
  };
  struct Chain {
    Name Id;
    int First = 0, Links = 0;  // index of the first link, and number of links; the tip follows them
    void Describe(Fields& f);
  };
  std::vector<Ref<Transform>> Bones;  // all bones of the figure
  std::vector<Leg> Legs;
  std::vector<Chain> Chains;

  void Describe(Fields& f) override;
};
