// A pool that regenerates once it hasn't been hit for a while.
#pragma once
#include "game/combat/health/health_base.hpp"

class RegeneratingPool : public HealthBase {
 public:
  float RegenPerSecond() const { return _regenPerSecond; }
  virtual void SetRegenPerSecond(float points) { _regenPerSecond = points; }
  float RegenerateDelay() const { return _regenerateDelay; }
  virtual void SetRegenerateDelay(float seconds) { _regenerateDelay = seconds; }

  void DelayRegeneration();  // as a hit does

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 protected:
  RegeneratingPool(float regenPerSecond, float regenerateDelay)
      : _regenPerSecond(regenPerSecond), _regenerateDelay(regenerateDelay) {}
  virtual float CurrentRegenRate() const { return _regenPerSecond; }

 private:
  float _regenPerSecond, _regenerateDelay;
  double _regenerate = 0;  // the part of a point that isn't added yet
  double _lastDamageAt = 0;
};
