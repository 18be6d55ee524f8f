// An edge of a wall from which the hero hangs, to get across what he can't walk over.
#pragma once
#include "game/player/climbing/climbable.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/world/mechanism.hpp"

// The object stands on the floor from which the hero jumps, and faces the wall.
class Ledge : public Mechanism, public ILedge, public INeedsHeroAnimationsNearby {
 public:
  Ledge() : Mechanism({.FromEnd = 1}) {}  // so that a double tap doesn't grab and let go

  Transform& CornerLeft() const { return *_cornerLeft; }
  Transform& CornerRight() const { return *_cornerRight; }

  Transform& Line() const override { return Tf(); }
  float LocalProjectedLeft() const override;
  float LocalProjectedRight() const override;
  float LocalProjectedPosition(Vec3 worldPosition) const override;

  bool CanInteract() const override;
  LocString Name() const override;
  Task<Ptr<Sprite>> IconProvider() override;
  std::string_view HeroAnimationLabel() const override { return "interactions-ledge"; }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;

  Ref<Transform> _cornerLeft, _cornerRight;
  bool _heroHangs = false;
};
