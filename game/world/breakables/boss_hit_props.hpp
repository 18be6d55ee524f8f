// Props that only a boss can break.
#pragma once
#include "game/combat/health/health.hpp"

struct BossHitTag {};  // on the attacks of a boss, also where he isn't their owner

// No hit but a boss's takes anything from its pool.
class BossHitDestructible : public Component {
 public:
  ::Health& Health() const { return *_health; }

  void OnCreated() override;
  void Describe(Fields& f) override { f("health", _health, Fill::Self); }

 private:
  Ref<::Health> _health;
};

// A boss breaks it by running into it.
class BossHitFragile : public Component {
 public:
  void Break() { _health->Kill(); }

  void Describe(Fields& f) override { f("health", _health, Fill::Self); }

 private:
  Ref<Health> _health;
};
