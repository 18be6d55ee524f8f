// The deck of a ferry. It carries the hero and loose things, and opens towards the bank at which it lies.
#pragma once
#include <array>
#include <vector>

#include "engine/scene/scene_object.hpp"

class BoxCollider;
class HewnCaveFerryWinch;
class Player;

// It is always horizontal. Its sides are numbered clockwise: front, right, back, left.
class HewnCaveRaft : public Component {
 public:
  static constexpr std::array Normals{Vec3::Forward, Vec3::Right, -Vec3::Forward, -Vec3::Right};

  Vec2 HalfSize() const { return _halfSize; }  // across and along it
  float DeckTop() const { return Tf().Position().Y + _deckTop; }
  HewnCaveFerryWinch& Winch() const { return *_winch; }

  bool IsAboard(Vec3 world) const;
  void Carry(Vec3 delta, Ref<Player> hero) const;  // moves loose things, and the hero if he is aboard

  void SetOpen(int side);  // opens one side and closes all others; -1 closes all
  void CloseAll() { SetOpen(-1); }
  void OpenToward(Vec3 world) { SetOpen(SideToward(world)); }
  int SideToward(Vec3 world) const;
  int SideAwayFrom(Vec3 world) const { return (SideToward(world) + 2) % 4; }

  Vec3 SidePoint(int side, float outward, float worldY) const;  // `outward` metres outside the middle of a side
  Vec3 DeckPoint(Vec3 nearWorld, float keepIn) const;           // the nearest, at least `keepIn` metres from the edges

  void Describe(Fields& f) override;

 private:
  void CarryLooseThings(Vec3 delta) const;

  static constexpr float AboardMargin = 0.3f, AboardBelow = 1.2f, AboardAbove = 2.5f;

  Vec2 _halfSize{2, 2};
  float _deckTop = 0.05f;
  std::vector<Ref<BoxCollider>> _rims;   // by side; closed ones stop whoever would step off
  std::vector<Ref<SceneObject>> _rails;  // by side; shown where it is closed
  Ref<HewnCaveFerryWinch> _winch;
};
