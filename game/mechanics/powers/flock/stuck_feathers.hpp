// Feathers that stick in enemies and move with their bodies, for as long as the quiver counts any there.
#pragma once
#include "game/mechanics/powers/flock/loose_feathers.hpp"
#include "game/mechanics/powers/flock/quiver.hpp"

class StuckFeathers {
 public:
  StuckFeathers(const UM_FlockFeathers_TheFlock& power, Quiver& quiver, EffectPool& pool, LooseFeathers& loose)
      : _power(&power), _quiver(quiver), _pool(pool), _loose(loose) {}

  void Stick(AI& enemy, SceneObject& feather, Transform& bone, Vec3 at, Vec3 flight);
  void TearOut(AI& enemy);  // they fly back the way they came
  void DropFallenOut();     // in every frame: those that nothing holds any more
  void FollowBones();       // in every late frame

 private:
  struct Stuck {
    Ref<AI> Enemy;
    Ref<SceneObject> Feather;
    Vec3 Back;                // where it came from, in its own space
    Ref<Transform> Followed;  // a bone that is switched off, and so can't carry it
    Vec3 Local;               // its place on that one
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
