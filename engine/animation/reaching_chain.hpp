// Lays a chain of bones on a smooth curve that ends exactly at its goal, however far away that is: a neck that bites.
#pragma once
#include <vector>

#include "engine/animation/pose_constraint.hpp"
#include "engine/scene/transform.hpp"

// The root bone stays where it is, and the curve leads from it through `Middle`. The links share the whole curve in
// proportion to their lengths at rest, so the chain stretches as needed. Each bone points along its z axis at the next;
// the last one takes the goal's rotation, and the twist that this needs is spread over the chain.
class ReachingChain : public PoseConstraint {
 public:
  Ref<Transform> Root, Tip;  // both belong to the chain
  Ref<Transform> Middle, Goal;

  void Bend() override;
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Link {
    Ref<Transform> Bone;
    float Share;  // of the chain's length, up to this bone
    Vec3 At;
    Quat Turn;
  };
  void SpreadAlong(Vec3 start, Vec3 middle, Vec3 end);
  void TurnLinks();

  std::vector<Link> _links;  // the root first
};
