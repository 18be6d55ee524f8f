// An enemy that is moved by its room instead of its AI: it waits on a ledge, drops from it, or leaps out of the water.
#pragma once
#include "engine/core/name.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class AI;
class CharacterController;
class SkipKillTrigger;

// The enemy neither thinks nor walks until LetGo is called or this is destroyed. If it dies meanwhile, it stays as it
// fell.
class HeldEnemy {
 public:
  HeldEnemy(AI& held, Name key);  // `key` identifies the holder
  HeldEnemy(HeldEnemy&& other) noexcept;
  ~HeldEnemy() { LetGo(); }

  enum class Water { Kills, SparesIt };
  void Lift(Water water = Water::Kills);  // walls and ground don't stop it until it is set down
  void SetDown(Vec3 home);                // its home from then on (see EnemyLeash)
  void LetGo();

  Ref<AI> Enemy() const { return _enemy; }
  bool IsAlive() const;

 private:
  void StandOnGround();

  Ref<AI> _enemy;
  Name _key;
  Ref<CharacterController> _lifted;  // null unless Lift has switched it off
  Ref<SkipKillTrigger> _spared;
};
