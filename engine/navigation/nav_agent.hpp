// Finds its way over the navigation mesh, and follows it if it has a speed.
//
// Without a speed, or stopped, it only plans. The code that moves the body then steers for SteeringTarget, and calls
// Move to take the agent along, which keeps it on the mesh. The path always begins at the agent's position.
#pragma once
#include <memory>

#include "engine/navigation/nav_areas.hpp"
#include "engine/scene/scene_object.hpp"

struct LinkOnPath {  // a link on an agent's path, in the direction of the path
  bool IsValid = false;
  Vec3 Start, End;
};

class NavAgent : public Component {
 public:
  NavAgent();
  ~NavAgent() override;

  float Speed = 3.5f, Acceleration = 8;  // in m/s and m/s²
  float AngularSpeed = 120;              // in degrees a second
  float StoppingDistance = 0;            // from the destination
  float Radius = 0.5f;
  AreaMask Areas;
  bool CrossesLinks = true;  // by itself; if false, it waits at their start for CompleteLink
  bool IsStopped = false;
  Vec3 Velocity;

  bool IsOnMesh() const;  // enabled, and with ground near enough
  bool HasPath() const;
  Vec3 SteeringTarget() const;  // the next corner of the path; the agent's own position if it has no path
  float RemainingDistance() const;

  // Plans a path at once, to the ground nearest to the target, or as near as can be reached. Returns false if there is
  // no ground there, or the agent isn't on the mesh. The agent keeps its destination while it is disabled or off the
  // mesh, until ResetPath or Warp.
  bool SetDestination(Vec3 target);
  Vec3 Destination() const;  // its own position if it has none
  void ResetPath();
  bool Warp(Vec3 to);  // returns false, and the agent stays, if it is disabled or there is no ground

  void Move(Vec3 offset);  // moves the agent if it is on the mesh, but not beyond the edge

  LinkOnPath CurrentLink() const;  // the link that the agent is on
  LinkOnPath NextLink() const;     // the next link ahead on the path
  void CompleteLink();             // moves the agent to the end of the current link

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
