// How a capsule gets through the world: it stops in front of things, slides along them and climbs steps.
#pragma once
#include <vector>

#include "engine/physics/character_controller.hpp"
#include "engine/physics/in_world.hpp"

class Walk {
 public:
  struct Body {
    float Gap;          // how near it comes to things
    float StepOffset;   // the highest step that it climbs
    float LowestFloor;  // Y of the normal of the steepest ground that it can stand on
  };
  struct Contact {
    Ref<Collider> With;
    Vec3 Point, Normal;
    Vec3 Direction;  // of the part of the move that was stopped
    float Length;
  };

  // The displacement is given here, so that the world is searched only once for what may be in the way.
  Walk(const ColliderInWorld& who, const Body& body, Vec3 displacement);

  void PushOut();  // of what has come too near
  void Go();
  bool FindGround();
  bool IsWedged() const { return _isWedged; }  // between things that are too steep to stand on

  Vec3 Moved() const { return _capsule.At.Position; }
  MoveFlags Met() const { return _met; }
  void ListContacts(std::vector<Contact>& all) const;  // to be called before another walk begins

 private:
  struct Obstacle {
    Solid Is;
    Bounds Box;
    const ColliderInWorld* Of;
    Vec3 Front;  // of a triangle, which only stops what comes from its front

    bool Stops(Vec3 direction) const { return Is.Is != Solid::Kind::Triangle || Dot(Front, direction) < 0; }
  };
  struct Hit : SurfaceHit {
    const Obstacle* With = nullptr;
    explicit operator bool() const { return With; }
  };
  std::optional<Penetration> WayOutOf(const Solid& thing) const;
  Hit Sweep(Vec3 direction, float length) const;
  float FreeBefore(const Hit& hit, Vec3 direction, float length) const;
  bool IsFloor(const Hit& hit) const;
  bool IsWayOut(const Hit& hit) const;
  void Meet(const Hit& hit, Vec3 direction, float length, MoveFlags where);

  void GiveWay(Vec3 out);
  void Up(float height);
  void Sideways(Vec3 way);
  void Down(float height);
  bool Slide(Vec3 way, bool isLevel);
  bool StepOver(Vec3 from, Vec3 way, bool mustClimb);

  const ColliderInWorld& _who;
  const Body _body;
  const Vec3 _displacement;
  Solid _capsule;  // its position is relative to the start of the walk
  MoveFlags _met = MoveFlags::None;
  bool _isWedged = false, _isGivingWay = false;
  struct Noted {
    Hit At;
    Vec3 Direction;
    float Length;
  };
  static inline std::vector<Noted> _contacts;  // all walks share _contacts and _obstacles, to reuse memory
  static inline std::vector<Obstacle> _obstacles;
};
