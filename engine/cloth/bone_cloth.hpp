// Lets chains of bones hang, swing and lie on things: cloaks, flags, chains.
//
// Each root bone stays where its parent carries it; all below it follow by turning, never by stretching. Cloth is
// simulated after the animations and cameras of a frame, even without a window, and stands still while the game is
// paused.
#pragma once
#include <vector>

#include "engine/cloth/cloth_collider.hpp"
#include "engine/core/event.hpp"

class BoneCloth : public Component {
 public:
  std::vector<Ref<Transform>> Roots;
  std::vector<Ref<ClothCollider>> Colliders;  // may change at any time

  float Radius = 0.02f;  // how near the bones come to colliders
  float Gravity = 1;     // a factor of the world's gravity
  float Damping = 1;     // about a third of its speed is left after 1 / Damping seconds; larger for thick cloth
  float Stiffness = 0;   // 0 hangs like a chain, 1 keeps its shape
  float MostSpeed = 12;  // in metres a second, however hard it is pushed

  bool IsBuilt() const { return !_points.empty(); }
  void Reset(bool keepsPose = false);  // stops all movement, in the original shape or in the present one
  void AddVelocity(Vec3 change);       // to all bones except the roots

  static inline Event<> Stepped;  // after all cloth has moved in a frame

  void Step(float seconds);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Point {
    Ref<Transform> Bone;
    int Parent;      // -1 for roots
    int FirstChild;  // the child that the bone points at; -1 at the tip
    Quat Rest;       // the bone's local rotation at rest
    Vec3 Offset;     // of this bone from its parent, in the parent's space
    float Length;    // of Offset, in the world
    Vec3 Position, Velocity;
  };
  void Build();
  void AddChain(Transform& bone, int parent);
  void FollowRoots();
  void Constrain(const std::vector<ClothBody>& bodies);
  void Pose(float stiffness);
  std::vector<Point> _points;  // parents before their children
};
