// Components that shape the navigation mesh while they are enabled: ground, obstacles, areas, links.
#pragma once
#include "engine/core/name.hpp"
#include "engine/math/matrix.hpp"
#include "engine/navigation/nav_areas.hpp"
#include "engine/navigation/nav_part.hpp"
#include "engine/scene/project_settings.hpp"
#include "engine/scene/scene_object.hpp"

class NavPiece : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  NavPart At(NavPart::Kind kind) const;  // an empty part of this kind
  NavVolume BoxAt(Vec3 center, Vec3 size) const;

 private:
  friend class NavMesh;
  virtual NavPart Capture() const = 0;            // throws if its settings or its place are wrong
  virtual bool Follows() const { return false; }  // whether it is captured again after its object has moved

  std::shared_ptr<const NavPart> _part;
  Mat4 _place;  // of the object when the part was made
  uint32_t _changes = 0;
  bool _isMoving = false;
};

// Turns the static colliders of its scene into ground to walk on, and into obstacles: all that have no body, are no
// triggers and lie on the given layers. It takes them as they are when it is enabled, or earlier, if the mesh is built
// while the scene sleeps: loading a scene does that, and so does Nav::Prepare.
class NavSurface : public NavPiece {
 public:
  LayerMask Layers = ProjectSettings::Ground;
  void Describe(Fields& f) override;

 private:
  NavPart Capture() const override;
};

// Cuts a hole into the ground that is a little wider than the obstacle. It takes effect within a few frames, and
// follows its object once that has come to rest.
class NavObstacle : public NavPiece {
 public:
  Vec3 Center, Size = Vec3::One;
  bool IsRound = false;  // an upright cylinder instead of a box
  void Describe(Fields& f) override;

 private:
  NavPart Capture() const override;
  bool Follows() const override { return true; }
};

// Ground of another kind inside a box.
class NavAreaVolume : public NavPiece {
 public:
  Vec3 Center, Size = Vec3::One;
  Name Area{"Walkable"};
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  NavPart Capture() const override;
};

// Connects two points on the ground between which nobody can walk.
class NavLink : public NavPiece {
 public:
  Vec3 Start, End{0, 0, 1};  // in the space of its object
  float Width = 0;
  bool IsTwoWay = true;
  Name Area{"Walkable"};
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  NavPart Capture() const override;
};
