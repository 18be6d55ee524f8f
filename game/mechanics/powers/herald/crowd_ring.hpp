// The winged herald: a ring on the ground round the hero, which glows while enough enemies stand inside.
#pragma once
#include <string>

#include "engine/math/color.hpp"
#include "engine/render/material.hpp"

class Fields;
class GroundRing;
class Player;

struct CrowdRingLook {
  Ptr<::Material> Material;  // null: there is no ring
  Color Near{1, 0.95f, 0.85f, 0.18f}, Active{1, 0.95f, 0.85f, 0.3f};
  float Width = 0.22f, Fade = 0.25f;  // metres and seconds
  float ShowWithin = 4.f / 3;         // times the radius: an enemy this near makes the ring appear

  Color ColorOf(float shown, float glow) const;
  void Describe(Fields& f);
};

namespace WingedHeraldCrowd {
bool Holds(const Player& player, float radius, int count);  // whether he lives and `count` enemies are within `radius`
}  // namespace WingedHeraldCrowd

class CrowdRing {
 public:
  explicit CrowdRing(std::string name) : _name(std::move(name)) {}
  CrowdRing(const CrowdRing&) = delete;
  ~CrowdRing();

  // Called in every frame. The ring shows while `isActive`, and while `isInHand` and an enemy is near.
  void Tick(const Player& player, const CrowdRingLook& look, float radius, bool isInHand, bool isActive);
  float Shown() const { return _shown; }
  float Glow() const { return _glow; }

 private:
  static bool IsLive(const Player& player);  // false during a pause and while a window is open
  void Hide();
  void Follow(const Player& player, float radius);

  std::string _name;
  Ref<GroundRing> _ring;
  Vec3 _at, _plantedAt;
  double _plantedTime = 0;
  float _plantedRadius = 0;
  float _shown = 0, _glow = 0;
};
