// A pillar or beam that holds up loose pieces of the ceiling. Only the hero can break it.
#pragma once
#include "game/combat/health/health_base.hpp"

class AudioEffect;
class DungeonRoofFall;
class Health;

class DungeonRoofProp : public Component {
 public:
  const std::vector<Ref<DungeonRoofFall>>& Sections() const { return _sections; }
  int Hits() const { return _hits; }
  void Drop();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnDamage(DamageValidationEventArgs& hit);

  Ref<Health> _health;
  std::vector<Ref<DungeonRoofFall>> _sections;  // the pieces that it drops
  int _hits = 3;                                // blows of the hero until it breaks
  bool _projectileBreaks = true;                // one projectile of the hero breaks it
  Ptr<AudioEffect> _groanSfx;
  uint64_t _lastHitFrame = 0;
};
