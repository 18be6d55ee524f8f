// Feathers that fly out from one point in all directions and hit the enemies in their way.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/core/ranged_float.hpp"

class Player;

struct BurstFeathers {
  AssetRef<Template> Feather;
  int Count = 12;
  RangedFloat Height{0.7f, 1.7f};  // at which they start, above the ground
  RangedFloat Speed{15, 24};
  float Range = 8;  // distance at which they come down to the ground
  float GravityScale = 0.02f;
  float Jitter = 10;  // in degrees
  float MaxFlight = 2;
  float MaxDrop = 3;
  float ProbeLift = 1;

  Vec3 Velocity(float speed, Vec3 direction, float drop) const;  // of a feather that falls by `drop` on its way
  Vec3 Aim(const Player& hero, Vec3 from, Vec3 direction, float castRadius) const;
  void Describe(Fields& f);
};

class FeatherBurst {
 public:
  explicit FeatherBurst(const BurstFeathers& flight) : _flight(flight) {}
  FeatherBurst(const FeatherBurst&) = delete;
  ~FeatherBurst() { Drop(); }

  void Throw(const Player& hero, const Projectile& model, Vec3 from, FunctionRef<void(Projectile&)> arm);
  void Tick();  // in every frame
  void Drop();  // destroys the feathers that still fly

 private:
  static bool Flies(const Ref<Projectile>& feather) { return feather && !feather->HasLanded(); }

  const BurstFeathers& _flight;
  std::vector<Ref<Projectile>> _flying;
};
