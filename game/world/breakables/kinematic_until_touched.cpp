// Holds a loose prop still until something runs into it or hits it.
#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/player/movement/mover_extensions.hpp"

class KinematicUntilTouched : public Component, public ICharacterControllerCollide {
 public:
  void Release() {
    // The body is checked first, so a call without one doesn't use up the single release. Later
    // touches do nothing.
    if (!_body || std::exchange(_released, true)) return;
    _body->SetKinematic(false);
    // A sleeping body would hang in place until something else woke it.
    _body->Wake();
  }

  void Collide(const ControllerHit&) override { Release(); }
  void OnCollisionEnter(const Collision&) override { Release(); }

  void OnCreated() override {
    _body->SetKinematic(true);
    // Health is optional; without it, only contact or a call to Release frees the prop.
    if (const auto health = Find<HealthBase>()) health->DamageTaken.Add(this, [this](const auto&) { Release(); });
  }

  void Describe(Fields& f) override { f("body", _body, Fill::Self); }

 private:
  Ref<RigidBody> _body;
  bool _released = false;
};
REGISTER_TYPE(KinematicUntilTouched);
