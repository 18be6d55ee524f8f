// What has a share in the navigation mesh while it is enabled: ground, obstacles, areas, links.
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
  NavPart At(NavPart::Kind kind) const;  // a part without content
  NavVolume BoxAt(Vec3 center, Vec3 size) const;

 private:
  friend class NavMesh;
  virtual NavPart Capture() const = 0;            // throws for what can't be
  virtual bool Follows() const { return false; }  // its object when that moves while it is enabled

  std::shared_ptr<const NavPart> _part;
  Mat4 _place;  // of the object when the part was made
  uint32_t _changes = 0;
  bool _isMoving = false;
};

// Makes the static colliders of its scene ground to walk on, and what stands on it: all that have no body, are no
// triggers and lie on the right layers. It takes them as they are when it is enabled.
class NavSurface : public NavPiece {
 public:
  LayerMask Layers = ProjectSettings::Ground;
  void Describe(Fields& f) override;

 private:
  NavPart Capture() const override;
};

// Cuts a hole into the ground, as wide as it is and a little more. It takes effect within a few frames, and follows its
// object when that has come to rest.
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

// A way between two points on the ground where there is none to walk on.
class NavLink : public NavPiece {
 public:
  Vec3 Start, End{0, 0, 1};  // seen from its object
  float Width = 0;
  bool IsTwoWay = true;
  Name Area{"Walkable"};
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  NavPart Capture() const override;
};
