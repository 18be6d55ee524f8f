// Props that a boss breaks, by his hits or by running into them.
#pragma once
#include "game/combat/health/health.hpp"

struct BossHitTag {};  // marks an attack as a boss's, even if the boss isn't its owner

// A prop that only the hits of a boss damage.
class BossHitDestructible : public Component {
 public:
  ::Health& Health() const { return *_health; }

  void OnCreated() override;
  void Describe(Fields& f) override { f("health", _health, Fill::Self); }

 private:
  Ref<::Health> _health;
};

// A prop that breaks when the minotaur runs into it.
class BossHitFragile : public Component {
 public:
  void Break() { _health->Kill(); }

  void Describe(Fields& f) override { f("health", _health, Fill::Self); }

 private:
  Ref<Health> _health;
};
