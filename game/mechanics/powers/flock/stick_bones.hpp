// The bones of enemies in which something can stick.
#pragma once
#include "game/enemies/framework/ai.hpp"

class StickBones {
 public:
  Transform& Nearest(AI& enemy, Vec3 point);  // the enemy itself if it has no bones
  static float DistanceToBone(Vec3 point, Vec3 from, Vec3 to);

 private:
  struct Bone {
    Ref<Transform> From, To;  // `To` may be null: the bone is then a point
  };
  static std::vector<Bone> FindBones(AI& enemy);
  const std::vector<Bone>& BonesOf(AI& enemy);

  Table<Ref<AI>, std::vector<Bone>> _known;
};
