// Lets chains of bones hang, swing and lie on things: cloaks, flags, chains. Animators leave these bones alone.
//
// Each root bone stays where its parent carries it; all below it follow by turning, never by stretching. It runs after
// all other movement of a frame, without a window too, and stands still with the game's time.
#pragma once
#include <vector>

#include "engine/cloth/cloth_collider.hpp"
#include "engine/core/event.hpp"

class BoneCloth : public Component {
 public:
  std::vector<Ref<Transform>> Roots;
  std::vector<Ref<ClothCollider>> Colliders;  // may change at any time

  float Radius = 0.02f;  // how near the bones come to colliders
  float Gravity = 1;     // how much of the world's it feels
  float Damping = 1;     // the share of its speed that is lost in a second, above 1 for thick cloth
  float Stiffness = 0;   // 0 hangs like a chain, 1 keeps its shape
  float MostSpeed = 12;  // in metres a second, however hard it is pushed

  bool IsBuilt() const { return !_points.empty(); }
  void Reset(bool keepsPose = false);  // it hangs still, in the shape in which it was made or in its present one
  void AddVelocity(Vec3 change);       // to all but the roots

  static inline Event<> Stepped;  // after all cloth has moved in a frame

  void Step(float seconds);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Point {
    Ref<Transform> Bone;
    int Parent;      // none of roots
    int FirstChild;  // that the bone looks at; -1 at the tip
    Quat Rest;       // of the bone, as seen from its parent
    Vec3 Offset;     // of this bone from its parent, in the parent's space
    float Length;    // the same in the world
    Vec3 Position, Velocity;
  };
  void Build();
  void AddChain(Transform& bone, int parent);
  void FollowRoots();
  void Constrain(const std::vector<ClothBody>& bodies);
  void Pose(float stiffness);
  std::vector<Point> _points;  // parents before their children
};
