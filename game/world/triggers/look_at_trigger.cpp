// Makes a character look at the hero while he is in a trigger.
#include "engine/animation/pose_constraint.hpp"
#include "engine/data/types.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

class LookAtTrigger : public Component {
 public:
  void OnFrame() override {
    const bool isNear = _trigger->Activator.IsActive() && Facade::Player;
    _aimIk->Weight = Clamp01(MoveTowards(_aimIk->Weight, isNear ? 1.f : 0.f, float(Time::Delta()) * _moveSpeed));
    if (isNear) _lookTarget->SetPosition(Facade::Player->Equipment().HelmetHolder()->Position());
  }

  void Describe(Fields& f) override {
    f("trigger", _trigger, Fill::Child);
    f("lookTarget", _lookTarget, Fill::Required);
    f("aimIk", _aimIk, Fill::Child);
    f("moveSpeed", _moveSpeed);
  }

 private:
  Ref<GenericPlayerTrigger> _trigger;
  Ref<Transform> _lookTarget;
  Ref<PoseConstraint> _aimIk;
  float _moveSpeed = 1;  // change of the weight per second
};
REGISTER_TYPE(LookAtTrigger);
