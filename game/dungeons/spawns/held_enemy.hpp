// An enemy that a room moves by itself: it waits on a ledge, drops from it, or leaps out of the water.
#pragma once
#include "engine/core/name.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class AI;
class CharacterController;
class SkipKillTrigger;

// It neither thinks nor walks until this has gone. Whoever dies meanwhile stays as he fell.
class HeldEnemy {
 public:
  HeldEnemy(AI& held, Name key);  // `key` tells the holders of an enemy apart
  HeldEnemy(HeldEnemy&& other) noexcept;
  ~HeldEnemy() { LetGo(); }

  enum class Water { Kills, SparesIt };
  void Lift(Water water = Water::Kills);  // nothing is in its way until it is set down
  void SetDown(Vec3 home);                // which it defends from then on
  void LetGo();

  Ref<AI> Enemy() const { return _enemy; }
  bool IsAlive() const;

 private:
  void StandOnGround();

  Ref<AI> _enemy;
  Name _key;
  Ref<CharacterController> _lifted;  // only if it had been on
  Ref<SkipKillTrigger> _spared;
};
