// The deck of a ferry. It carries whoever stands on it, and opens towards the bank at which it lies.
#pragma once
#include <array>
#include <vector>

#include "engine/scene/scene_object.hpp"

class BoxCollider;
class HewnCaveFerryWinch;
class Player;

// It is level. Its sides are counted from the front to the right.
class HewnCaveRaft : public Component {
 public:
  static constexpr std::array Normals{Vec3::Forward, Vec3::Right, -Vec3::Forward, -Vec3::Right};

  Vec2 HalfSize() const { return _halfSize; }  // across and along it
  float DeckTop() const { return Tf().Position().Y + _deckTop; }
  HewnCaveFerryWinch& Winch() const { return *_winch; }

  bool IsAboard(Vec3 world) const;
  void Carry(Vec3 delta, Ref<Player> hero) const;  // if he is aboard, and all loose things

  void SetOpen(int side);  // and closes all others
  void CloseAll() { SetOpen(-1); }
  void OpenToward(Vec3 world) { SetOpen(SideToward(world)); }
  int SideToward(Vec3 world) const;
  int SideAwayFrom(Vec3 world) const { return (SideToward(world) + 2) % 4; }

  Vec3 SidePoint(int side, float outward, float worldY) const;  // before the middle of a side
  Vec3 DeckPoint(Vec3 nearWorld, float keepIn) const;           // the nearest one, away from the edges

  void Describe(Fields& f) override;

 private:
  void CarryLooseThings(Vec3 delta) const;

  static constexpr float AboardMargin = 0.3f, AboardBelow = 1.2f, AboardAbove = 2.5f;

  Vec2 _halfSize{2, 2};
  float _deckTop = 0.05f;
  std::vector<Ref<BoxCollider>> _rims;   // by side; they stop whoever would step off
  std::vector<Ref<SceneObject>> _rails;  // and these show it
  Ref<HewnCaveFerryWinch> _winch;
};
