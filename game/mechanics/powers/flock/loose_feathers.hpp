// Feathers that fall and tumble, lie on the ground for a moment and are gone.
#pragma once
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/powers/flock/the_flock.hpp"

class LooseFeathers {
 public:
  LooseFeathers(const Player& hero, const UM_FlockFeathers_TheFlock& power, EffectPool& pool);

  void Drop(SceneObject& feather);                 // straight down
  void Toss(SceneObject& feather, Vec3 velocity);  // out of a body
  void Move();                                     // in every frame

 private:
  static constexpr float Lift = 0.02f;  // over the ground
  struct Loose {
    Ref<SceneObject> Feather;
    Vec3 Velocity, SpinAxis;
    float Spin = 0;  // degrees a second
    float Gravity = 0, AirTime = 0;
    double Since = 0;
    Vec3 Scale;
    std::optional<double> LiesSince;
  };
  void Loosen(SceneObject& feather, Vec3 velocity, float airTime, float gravity);
  bool Advance(Loose& loose, float seconds) const;  // false when the feather has vanished
  bool Lie(const Loose& loose) const;
  bool Fall(Loose& loose, float seconds) const;
  void Settle(Loose& loose, const CastHit& ground) const;
  std::optional<CastHit> TryGround(Vec3 from, Vec3 way) const;

  Ref<const Player> _hero;
  Ref<const UM_FlockFeathers_TheFlock> _power;
  EffectPool& _pool;
  std::vector<Loose> _loose;
};
