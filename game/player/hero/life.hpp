// The hero's death, and the ways back: a revive on the spot, and waking in a scene that was loaded anew.
#pragma once
#include <vector>

#include "game/player/hero/hero_achievements.hpp"
#include "game/player/hero/nav_mesh_history.hpp"
#include "game/player/player.hpp"

class Player::Life : public Entity {
 public:
  explicit Life(Player& player);

  NavMeshHistory Places;

  Task<> Revive();
  Task<> Respawn(bool onFountain);

 private:
  Task<> Die(DamageTakenEventArgs death);
  void Collapse(const DamageTakenEventArgs& death);
  void Restore();
  void RestoreBody();
  void SetInControl(bool isInControl) const;
  void GatherBones() const;
  Task<> BeInvulnerable();
  void Hush(float seconds) const;
  void EndHush(float seconds) const;

  Player& _player;
  HeroAchievements _achievements;
  std::vector<Vec3> _restingBones;  // local positions, restored at a revive: a ragdoll's joints drift apart
  bool _deathHandled = false;
  CancelSource _dying;  // cancelled by an early revive, which skips the rest of the death
};
