// The hit points of the hero, of enemies and of whatever breaks.
#pragma once
#include "game/combat/health/regenerating_pool.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class TargetHealthBar;

class Health : public RegeneratingPool, public ISpawnedInitializer {
 public:
  Health() : RegeneratingPool(0, 5) {}

  static inline Event<const DamageTakenEventArgs&> S_DamageTaken, S_Death;  // raised for every Health

  void SetRegenPerSecond(float points) override { RegeneratingPool::SetRegenPerSecond(std::max(points, 0.f)); }
  void SetRegenerateDelay(float seconds) override { RegeneratingPool::SetRegenerateDelay(std::max(seconds, 0.f)); }
  bool ShowDamagePopups() const { return _showDamagePopups; }
  void SetShowDamagePopups(bool show) { _showDamagePopups = show; }

  void AutoKill(float killDelay);  // after `killDelay` seconds, unless the object is destroyed before
  void Initialize(const SpawnOverrides& overrides) override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  float CurrentRegenRate() const override { return IsAlive() ? std::max(RegenPerSecond(), 0.f) : 0; }
  Task<> ShowHpBar();

  bool _showDamagePopups = true, _showHpBarOnDamage = false;
  Ref<TargetHealthBar> _hpBar;
};
