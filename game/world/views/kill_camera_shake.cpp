// On a character: shakes the camera when it dies.
#include "engine/camera/impulse.hpp"
#include "game/combat/health/health.hpp"

class KillCameraShake : public Component {
 public:
  void OnCreated() override {
    _health->Death.Add(this, [this](const DamageTakenEventArgs&) { _impulseSource->Fire(); });
  }
  void Describe(Fields& f) override {
    f("health", _health, Fill::Self);
    f("impulseSource", _impulseSource, Fill::Self);
  }

 private:
  Ref<Health> _health;
  Ref<ImpulseSource> _impulseSource;
};
REGISTER_TYPE(KillCameraShake);
