// Finds its way over the navigation mesh, and goes it if it is given a speed.
//
// Stopped or without speed it only plans: whoever moves the body takes the agent along with Move, which keeps it on the
// mesh, and steers for SteeringTarget. The path follows: it is always the way from here to the destination.
#pragma once
#include <memory>

#include "engine/navigation/nav_areas.hpp"
#include "engine/scene/scene_object.hpp"

struct LinkOnPath {  // a link on an agent's path, from where he comes
  bool IsValid = false;
  Vec3 Start, End;
};

class NavAgent : public Component {
 public:
  NavAgent();
  ~NavAgent() override;

  float Speed = 3.5f, Acceleration = 8;  // in metres a second
  float AngularSpeed = 120;              // in degrees a second
  float StoppingDistance = 0;            // from the destination
  float Radius = 0.5f;
  AreaMask Areas;
  bool CrossesLinks = true;  // by itself; else it waits at their start for CompleteLink
  bool IsStopped = false;
  Vec3 Velocity;

  bool IsOnMesh() const;  // enabled, and with ground near enough
  bool HasPath() const;
  Vec3 SteeringTarget() const;  // the next corner of the path; its own position without one
  float RemainingDistance() const;

  // Plans at once, to the nearest ground at the target or as near as one gets. False if there is none, or the agent
  // isn't on the mesh. It keeps its destination while it is disabled or beside the mesh, until ResetPath or Warp.
  bool SetDestination(Vec3 target);
  Vec3 Destination() const;  // its own position if it has none
  void ResetPath();
  bool Warp(Vec3 to);  // false, and it stays, if there is no ground

  void Move(Vec3 offset);  // as far as the mesh goes

  LinkOnPath CurrentLink() const;  // that it stands on
  LinkOnPath NextLink() const;     // ahead on its path
  void CompleteLink();             // puts it at the end of the current one

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

  static void StepAll(float seconds);

 private:
  struct Route;
  Route& Now() const;
  void Step(float seconds);
  void GoTo(Vec3 position);
  std::unique_ptr<Route> _route;
};
