// What scares a bird, and what kills it.
#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/world/birds/ambient_bird.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"

// On a trigger of the hero. The flocks stay near the trigger's object.
class PlayerScareBirdsTrigger : public Component {
 public:
  void OnEnabled() override { AmbientBirdController::SetSharedTrackTarget(&Tf()); }
  void OnTriggerEnter(Collider& other) override {
    if (const auto bird = other.Find<AmbientBird>()) bird->Flee();
  }
};
REGISTER_TYPE(PlayerScareBirdsTrigger);

// On a trigger around a crow.
class AmbientCrowProximity : public Component {
 public:
  void OnTriggerEnter(Collider& other) override {
    if (const auto bird = other.Find<AmbientBird>()) bird->CrowIsClose();
  }
};
REGISTER_TYPE(AmbientCrowProximity);

class BirdHealth : public Component {
 public:
  void OnCreated() override {
    _health->Death.Add(this, [this](const DamageTakenEventArgs&) { _bird->KillBird(); });
    _bird->Revived.Add(this, [this] { _health->Restore(); });
  }
  void Describe(Fields& f) override {
    f("bird", _bird, Fill::Self);
    f("health", _health, Fill::Self);
  }

 private:
  Ref<AmbientBird> _bird;
  Ref<Health> _health;
};
REGISTER_TYPE(BirdHealth);
