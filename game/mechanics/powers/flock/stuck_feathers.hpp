// Feathers that stick in enemies and move with their bodies. They fall out once the quiver counts none in that enemy.
#pragma once
#include "game/mechanics/powers/flock/loose_feathers.hpp"
#include "game/mechanics/powers/flock/quiver.hpp"

class StuckFeathers {
 public:
  StuckFeathers(const UM_FlockFeathers_TheFlock& power, Quiver& quiver, EffectPool& pool, LooseFeathers& loose)
      : _power(&power), _quiver(quiver), _pool(pool), _loose(loose) {}

  void Stick(AI& enemy, SceneObject& feather, Transform& bone, Vec3 at, Vec3 flight);
  void TearOut(AI& enemy);  // tosses the enemy's feathers out on the side that they came from
  void DropFallenOut();     // in every frame: feathers that the quiver no longer counts
  void FollowBones();       // in every late frame

 private:
  struct Stuck {
    Ref<AI> Enemy;
    Ref<SceneObject> Feather;
    Vec3 Back;                // the direction it came from, in the feather's own space
    Ref<Transform> Followed;  // the bone, if it is inactive and so can't be the feather's parent; otherwise null
    Vec3 Local;               // the feather's position in the space of the bone
    Quat Turn;
  };
  void LetGo(const Stuck& stuck) const;
  Vec3 TossOf(const Stuck& stuck) const;

  Ref<const UM_FlockFeathers_TheFlock> _power;
  Quiver& _quiver;
  EffectPool& _pool;
  LooseFeathers& _loose;
  std::vector<Stuck> _stuck;
};
